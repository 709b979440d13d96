/*
 * Holds weighted multipliers for random loot.
 */
namespace Kelvar.Data;

/// <summary>Multipliers that vary the amount of random loot.</summary>
[Record]
public partial class NoiseTableData : IComponent, ISelfValidating
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<NoiseTableDataEntry>? Entries { get; set; }

    /// <summary>
    /// Fails without a guid or with one bad entry; a missing or empty list passes.
    /// </summary>
    public bool IsValid(string? fallbackName) => !string.IsNullOrEmpty(Guid) && (Entries ?? []).TrueForAll(entry => entry.IsValid(fallbackName));
}
