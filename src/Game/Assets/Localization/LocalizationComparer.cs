/*
 * Compares and hashes references by key, ordinally, so that case counts.
 */
namespace Kelvar;

/// <summary>References are equal when their keys are.</summary>
public sealed class LocalizationComparer : IEqualityComparer<LocalizationAssetReference>
{
    public bool Equals(LocalizationAssetReference? x, LocalizationAssetReference? y) =>
        x is null || y is null ? x is null && y is null : string.Equals(x.LocalizationKey, y.LocalizationKey, StringComparison.Ordinal);

    /// <summary>
    /// A null key converts to an empty span, so it hashes without an exception.
    /// </summary>
    public int GetHashCode(LocalizationAssetReference obj) => string.GetHashCode(obj.LocalizationKey, StringComparison.Ordinal);
}
