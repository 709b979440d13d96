using Kelvar;
using OmbrelNet.Localization;

namespace Social;

/// <summary>The texts of the social features. A key that is missing comes back in square brackets.</summary>
public static class Localization
{
    public static string Get(string key) => LocalizationManager.GetLocalizedValue(key);

    /// <summary>The text with the values in the places of {0}, {1} and so on.</summary>
    public static string Format(string key, params ReadOnlySpan<object?> values) => Numbers.Fill(Get(key), values);
}
