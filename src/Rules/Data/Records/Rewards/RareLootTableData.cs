/*
 * Lists rare rewards by id with weight and quantity, and passes the game content to its entries so
 * they can look those ids up.
 */
namespace Kelvar.Data;

/// <summary>The rewards that can drop as rare loot.</summary>
[Record]
public partial class RareLootTableData : IComponent, IContentReader, ISelfValidating
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<RareLootTableDataEntry>? Entries { get; set; }

    GameContent? IContentReader.Content
    {
        set => Entries?.ForEach(entry => entry.Content = value);
    }

    /// <summary>
    /// Needs the content set beforehand, or any entry fails.
    /// </summary>
    public bool IsValid(string? fallbackName) => !string.IsNullOrEmpty(Guid) && (Entries ?? []).TrueForAll(entry => entry.IsValid(fallbackName));
}
