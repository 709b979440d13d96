using System.Globalization;
using OmbrelNet.Framework;
using Social;

namespace Kelvar;

/// <summary>Reads the loosely typed values of a mail. What is missing or of no use reads as none.</summary>
internal static class MailContent
{
    public static string? Text(this Map content, string key) =>
        content.GetValueOrDefault(key) is { } value ? Convert.ToString(value, CultureInfo.InvariantCulture) : null;

    public static long? Number(this Map content, string key) => long.TryParse(content.Text(key), CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>The text of a key that may be missing.</summary>
    public static string Localize(string? key, string fallbackKey) => Localization.Get(string.IsNullOrEmpty(key) ? fallbackKey : key);
}
