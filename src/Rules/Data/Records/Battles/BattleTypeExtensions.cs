namespace Kelvar.Data;

/// <summary>Tests on the kind of a battle.</summary>
public static class BattleTypeExtensions
{
    /// <summary>Whether the battle is fought on the map; the alpha at the end of a region is.</summary>
    public static bool IsExploration(this BattleType type) => type is BattleType.Exploration or BattleType.Alpha;
}
