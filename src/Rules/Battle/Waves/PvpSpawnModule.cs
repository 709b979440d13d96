/*
 * Fights an arena battle as one wave, with a queue behind three slots. CreateInitialWave makes the
 * whole team, puts the first three into slots and queues the rest; CheckActiveEnemies then refills
 * the field from the queue, or wins once both are empty. The slots and the queue also change
 * between those calls, because the Exhausted and Revived events free a slot, reserve one and queue
 * the revived dragon again.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Lets three dragons of the opposing team fight at a time. The others come as places get free.</summary>
public sealed class PvpSpawnModule(BattleManager battle) : BattleSpawnModule(battle)
{
    private const int MaxActiveDragons = 3;
    /// <summary>
    /// Equals what Array.IndexOf returns when it finds nothing, so its results can be compared with
    /// this directly.
    /// </summary>
    private const int NoSlot = -1;

    private readonly List<BattleDragonModel> _enemyDragonsPool = [];
    /// <summary>
    /// Indexed by PvpSlot; null means free. A slot can also belong to a revived dragon that is
    /// still in the pool.
    /// </summary>
    private readonly BattleDragonModel?[] _occupiedSlots = new BattleDragonModel?[MaxActiveDragons];

    /// <summary>The places on the field, the middle one first.</summary>
    private enum PvpSlot
    {
        Slot1 = 0,
        Slot2 = 1,
        Slot3 = 2,
    }

    public override BattleAction CreateInitialWave()
    {
        var mayAttackAtOnce = Battle.Content.ArenaConfig.AllowEnemyAttackOnFirstTurn;
        foreach (var data in Battle.Model.GetWaveData(0).Dragons)
        {
            // Relies on an empty enemy list at the start, as the count also serves as the slot
            // number: a team of five fills slots 0 to 2 and leaves two waiting.
            var isFirst = Rules.AllEnemyDragons.Count == 0;
            var dragon = CreateDragon(data, mayAttackAtOnce && isFirst);
            if (Rules.AllEnemyDragons.Count < MaxActiveDragons)
            {
                OccupySlot(dragon, Rules.AllEnemyDragons.Count);
                Rules.AddEnemy(dragon);
            }
            else
            {
                _enemyDragonsPool.Add(dragon);
            }
        }

        return new SpawnWaveBattleAction(0, [.. Rules.AllEnemyDragons]);
    }

    public override BattleAction? CheckActiveEnemies(out bool hasChanged, out bool breaksFlow)
    {
        hasChanged = breaksFlow = !HasEnemiesLeft();
        if (breaksFlow)
        {
            return Win();
        }

        hasChanged = Rules.ActiveEnemyDragons.Count < MaxActiveDragons && _enemyDragonsPool.Count > 0;
        if (!hasChanged)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        while (Rules.ActiveEnemyDragons.Count < MaxActiveDragons && _enemyDragonsPool.Count > 0)
        {
            actions.Add(Reinforce());
        }

        // Registered once per refill, however many dragons come in.
        Rules.TrackedDataStats.RegisterArenaEnemyDefeated(Rules.CurrentTurn);
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// The pool counts too, so a revived dragon that still waits holds off the victory.
    /// </summary>
    public override bool HasEnemiesLeft() => Rules.ActiveEnemyDragons.Count > 0 || _enemyDragonsPool.Count > 0;

    public override int GetAvailableSpotsCount() => _occupiedSlots.Count(static dragon => dragon is null);

    private BattleDragonModel CreateDragon(BattleDragonData data, bool attacksAtOnce)
    {
        // A dragon that attacks at once gets 1 without a draw; the others draw 2 to 4. Initial
        // damage in the data is not used here.
        var dragon = new BattleDragonModel(data, isPlayer: false, Battle, initialDamage: 0, attacksAtOnce ? 1 : Battle.Rng.Next(2, 5));
        Rules.ConnectEnemy(dragon);
        dragon.EventBus.Exhausted.Connect(OnDragonExhausted);
        dragon.EventBus.Revived.Connect(OnDragonRevived);
        return dragon;
    }

    /// <summary>
    /// Needs a waiting dragon that can get a slot: either a slot is free, or a dragon in the pool
    /// has one reserved.
    /// </summary>
    private BattleAction Reinforce()
    {
        // With no place free, the next in line waits for the revived one that holds a place.
        var dragon = _enemyDragonsPool.Find(waiting => GetFirstAvailableSlot(waiting) != NoSlot)!;
        _enemyDragonsPool.Remove(dragon);
        OccupySlot(dragon, GetFirstAvailableSlot(dragon));
        Rules.AddEnemy(dragon);
        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(new DelayBattleAction(Battle.Timings.DragonSpawnDelay));
        chain.Add(new SpawnDragonBattleAction(dragon));
        return chain;
    }

    private void OccupySlot(BattleDragonModel dragon, int slot)
    {
        _occupiedSlots[slot] = dragon;
        (dragon.Data.Row, dragon.Data.Column) = GetPositionForSlot((PvpSlot)slot, dragon.Data.Size);
    }

    private static (BattleRow Row, float Column) GetPositionForSlot(PvpSlot slot, float size)
    {
        // Columns are given for size 2, and the shift keeps the centre in place: size 3 in Slot1
        // gives 2.5 - 0.5 = 2, and 2 + 1.5 is the same centre as 2.5 + 1.
        var shift = (size - 2f) * 0.5f;
        return slot switch
        {
            PvpSlot.Slot1 => (BattleRow.Middle, 2.5f - shift),
            PvpSlot.Slot2 => (BattleRow.Bottom, 0.5f - shift),
            _ => (BattleRow.Bottom, 4.5f - shift),
        };
    }

    /// <summary>The slot that the dragon has reserved, otherwise the first free one.</summary>
    private int GetFirstAvailableSlot(BattleDragonModel? dragon)
    {
        var reserved = dragon is null ? NoSlot : Array.IndexOf(_occupiedSlots, dragon);
        return reserved != NoSlot ? reserved : Array.IndexOf(_occupiedSlots, null);
    }

    private void OnDragonExhausted(BattleDragonModel dragon)
    {
        var slot = Array.IndexOf(_occupiedSlots, dragon);
        if (slot != NoSlot)
        {
            _occupiedSlots[slot] = null;
        }
    }

    /// <summary>A revived dragon leaves the field, and comes back into the place that it reserves now.</summary>
    private void OnDragonRevived(BattleDragonModel dragon)
    {
        // Passing null asks for a free slot only. If there is none, the dragon is queued without a
        // reservation.
        var slot = GetFirstAvailableSlot(null);
        if (slot != NoSlot)
        {
            _occupiedSlots[slot] = dragon;
        }

        // It joins at the end, yet may return first: if it took the last free slot, Reinforce
        // passes over those ahead of it that have none.
        _enemyDragonsPool.Add(dragon);
    }
}
