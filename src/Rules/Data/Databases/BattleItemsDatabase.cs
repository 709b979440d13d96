namespace Kelvar.Data;

/// <summary>Items for battles.</summary>
[EcsDatabase("BattleItems", "BIN_BATTLEITEMS")]
public sealed class BattleItemsDatabase : EcsDatabase<BattleItemsDatabase>;
