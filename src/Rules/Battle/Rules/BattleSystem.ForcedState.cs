/*
 * Overwrites the states of one side's dragons with a given list, matched by position, and then
 * brings that side's list of standing dragons in line with the result.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Takes the dragons' states from the server.</content>
public sealed partial class BattleSystem
{
    public BattleAction? ForcePlayerDragonStates(List<DragonState> states) => ForceDragonStates(states, AllPlayerDragons, ActivePlayerDragons);

    public BattleAction? ForceEnemyDragonStates(List<DragonState> states) => ForceDragonStates(states, AllEnemyDragons, ActiveEnemyDragons);

    /// <summary>States of another wave fit nobody here and change nothing. Who stands follows from the new numbers.</summary>
    private static BattleAction? ForceDragonStates(
        List<DragonState> states, List<BattleDragonModel> dragons, List<BattleDragonModel> activeDragons)
    {
        // States are matched to dragons by index alone, so unequal counts return null before any
        // dragon is touched.
        if (states.Count != dragons.Count)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        for (var i = 0; i < states.Count; i++)
        {
            actions.AddStep(dragons[i].ForceDragonState(states[i]));
        }

        activeDragons.RemoveAll(static dragon => dragon.Exhausted);
        // Dragons that kept standing hold their place, and others join at the end in team order:
        // with A and C active, if C falls and B stands up, the list becomes A, B. ToList completes
        // the filter before the list it reads starts to grow.
        activeDragons.AddRange(dragons.Where(dragon => !dragon.Exhausted && !activeDragons.Contains(dragon)).ToList());
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }
}
