/*
 * Holds one enemy's loot items beside a separate rare loot id, empty by default.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What one enemy drops.</summary>
public sealed class DragonLootList
{
    [SfcParameter("loots")] public List<LootItem> Loots { get; set; } = [];
    [SfcParameter("rareLootId")] public string RareLootId { get; set; } = "";
}
