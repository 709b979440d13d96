/*
 * Splits the bytes allocated per turn into three shares by playing the same seeds twice and
 * comparing allocation counters with heap sizes. Play runs the battles and hands back the turn
 * count, while RecordedBattle puts each action into a shared list instead of showing it. Measure
 * then empties that list to see how much of the live memory was held by the steps alone.
 */
using Kelvar.Battle;

namespace Kelvar.Benchmarks;

/// <summary>Tells where the memory of a turn goes: to the steps that would show it, to the battle itself, or to waste.</summary>
internal static class BattleMemory
{
    private const int Battles = 1000;

    public static string Measure(BattleSimulator simulator)
    {
        // A first round, whose results are dropped, keeps one-time allocations out of the figures.
        Play(simulator, [], []);
        // Room for 100,000 steps is reserved before the counters are read, so the list's own array
        // isn't charged to the turns.
        var steps = new List<BattleAction>(Battles * 100);
        var battles = new List<BattleManager>(Battles);
        var keptBefore = GC.GetTotalMemory(forceFullCollection: true);
        var allocated = -GC.GetAllocatedBytesForCurrentThread();
        var turns = Play(simulator, battles, steps);
        allocated += GC.GetAllocatedBytesForCurrentThread();
        var kept = GC.GetTotalMemory(forceFullCollection: true) - keptBefore;
        // The battles stay reachable while the steps go, so the drop in live memory is the steps'
        // share. With 5,000 bytes allocated, 3,000 kept and 1,000 left after clearing, 2,000 are
        // steps, 1,000 state and 2,000 waste.
        steps.Clear();
        var state = GC.GetTotalMemory(forceFullCollection: true) - keptBefore;
        // Without this the collector could free the battles before the last measurement.
        GC.KeepAlive(battles);
        return $"// A turn allocates {allocated / turns} bytes: {(kept - state) / turns} for its steps, "
            + $"{state / turns} that the battle keeps, {(allocated - kept) / turns} of waste.";
    }

    private static int Play(BattleSimulator simulator, List<BattleManager> battles, List<BattleAction> steps)
    {
        var turns = 0;
        for (var seed = 0; seed < Battles; seed++)
        {
            var battle = new RecordedBattle(simulator.CreateModel(), seed, steps);
            battle.StartBattle();
            battle.StartSimulation();
            battles.Add(battle);
            turns += battle.BattleSystem.CurrentTurn;
        }

        return turns;
    }

    private sealed class RecordedBattle(BattleModel model, int seed, List<BattleAction> steps) : SimulatorBattleManager(model, seed)
    {
        public override void PlayAction(BattleAction action) => steps.Add(action);

        protected override void PlayPlayerAbilityAction(BattleAction action, bool locksInteractions) => steps.Add(action);
    }
}
