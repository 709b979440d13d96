using Kelvar.Data;

namespace Kelvar;

/// <summary>A localization key inside content that the server schedules.</summary>
public sealed class LocalizationAssetReference
{
    [Refers(To.Text)] public string? LocalizationKey { get; set; }

    /// <summary>The reference's key, or else the fallback. It is a key in either case, never a text.</summary>
    public static string GetValueWithFallback(LocalizationAssetReference? reference, string? fallback) =>
        !string.IsNullOrEmpty(reference?.LocalizationKey) ? reference.LocalizationKey
        : !string.IsNullOrEmpty(fallback) ? fallback
        : "undefined_localization";
}
