/*
 * Maps differences in power to drop chances, one entry for each step.
 */
namespace Kelvar.Data;

/// <summary>Drop chances by the difference in power.</summary>
[Record]
public partial class ConditionalDropChanceTableData : IComponent, ISelfValidating
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<ConditionalDropChanceTableDataEntry>? Entries { get; set; }

    /// <summary>
    /// One bad entry rejects the whole table, while a missing or empty list passes.
    /// </summary>
    public bool IsValid(string? fallbackName) => !string.IsNullOrEmpty(Guid) && (Entries ?? []).TrueForAll(entry => entry.IsValid(fallbackName));
}
