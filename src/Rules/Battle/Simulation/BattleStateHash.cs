/*
 * Folds the board, both generators, the dragons, the turn and the state into one running number,
 * which a replay must reach again to count as the same battle. Every overload ends in the one for
 * an int, and each step builds on the last, so changing the order changes the result.
 */
using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>A number that sums up the state of a battle, the same on every machine.</summary>
public static class BattleStateHash
{
    public const ulong Empty = 14695981039346656037;

    private const ulong Prime = 1099511628211;

    public static ulong Of(BattleManager battle)
    {
        var hash = Empty;
        foreach (var tile in battle.Board.TileGrid.Cells)
        {
            // An empty cell adds -1 twice, which keeps it apart from type 0.
            hash = Add(hash, tile?.TypeIndex ?? -1);
            hash = Add(hash, tile?.SpecialTypeIndex ?? -1);
        }

        hash = Add(hash, battle.Board.Random);
        hash = Add(hash, battle.Rng);
        hash = Add(hash, battle.BattleSystem.AllPlayerDragons);
        hash = Add(hash, battle.BattleSystem.AllEnemyDragons);
        hash = Add(hash, battle.BattleSystem.CurrentTurn);
        return Add(hash, (int)battle.InstanceData.CurrentState);
    }

    /// <summary>
    /// Low half first: 0x100000002 mixes in 2, then 1.
    /// </summary>
    public static ulong Add(ulong hash, ulong value) => Add(Add(hash, (int)value), (int)(value >> 32));

    /// <summary>
    /// FNV-1a's constants, but taking 32 bits a step instead of a byte; the product must wrap.
    /// </summary>
    private static ulong Add(ulong hash, int value) => (hash ^ (uint)value) * Prime;

    private static ulong Add(ulong hash, Random random)
    {
        hash = Add(hash, random.Inext);
        foreach (var value in random.SeedArray)
        {
            hash = Add(hash, value);
        }

        return hash;
    }

    private static ulong Add(ulong hash, List<BattleDragonModel> dragons)
    {
        foreach (var dragon in dragons)
        {
            hash = Add(hash, dragon.Stamina);
            hash = Add(hash, dragon.Shield);
            hash = Add(hash, dragon.Spirit);
            hash = Add(hash, dragon.CurrentAttackCountdown);
            // Only how many effects there are counts, not which.
            hash = Add(hash, dragon.ActiveEffects.Count);
        }

        return hash;
    }
}
