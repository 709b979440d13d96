using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>What only the game knows about a battle, from the models of the features that start one.</summary>
public static class BattleDetails
{
    extension(BattleUtil)
    {
        /// <summary>The player's saved teams, with a dragon or nobody in each place.</summary>
        public static List<List<PlayerDragonData?>> GetBattleTeamsFromPlayerTeamData(IReadOnlyList<PlayerTeamData> playerTeams) =>
            BattleUtil.GetBattleTeamsFromPlayerTeamData(
                playerTeams, uid => ApplicationFacade.GetModel<PlayerModel>().Dragons.TryGetValue(uid, out var dragon) ? dragon : null);
    }

    public static bool BattleCanDropRareLoot(this BattleModel model) =>
        model.SetupInfo.Type.IsBattleRandomLootCompatible() && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    /// <summary>Leaves a battle that was lost with the last dragon or the last turn, unless a continue is being bought. A second press finds it gone.</summary>
    public static void GiveUp()
    {
        if (!ApplicationFacade.TryGetEventBus<Battle4EventBus>(out var eventBus) || ApplicationFacade.GetModel<BattleModel>().Ordered.IsHeld)
        {
            return;
        }

        var analytics = ApplicationFacade.GetEventBus<AnalyticsEventBus>();
        (IsTeamExhausted() ? analytics.BattleLost : analytics.BattleOutOfTurn).Invoke();
        eventBus.OnLeaveBattle.Invoke(false);
        ApplicationFacade.GetEventBus<BattleEventBus>().TeardownBattle.Invoke();
    }

    public static bool IsTeamExhausted() => ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.BattleSystem.ActivePlayerDragons.Count == 0;
}
