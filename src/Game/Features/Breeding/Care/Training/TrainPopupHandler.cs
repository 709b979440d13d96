using Kelvar.Data;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows what its next training makes of a dragon and what it takes, and asks whether to begin.</summary>
public sealed class TrainPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public PlayerDragonData CurrentDragonData { get; set; } = new();

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        NurturingUtils.OfferTraining(PopupView, CurrentDragonData, Confirm);
        base.OnShow();
    }

    /// <summary>The player is asked before copies go that fight in a team, defend in the arena or have learned something, and one defender has to stay.</summary>
    public void Confirm()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var defenders = player.ArenaData.Private?.DefensiveTeam ?? [];
        var (costs, count) = RankUpInfo.Of(CurrentDragonData);
        var copies = TrainingCopies.Choose(CurrentDragonData, count, player.Dragons.AllDragons, player.GetTeams(), defenders);

        // Without scales nobody goes, but coins and fish can be bought on the way.
        if (copies.Count < count || costs.Any(cost => cost.Key.IsScale() && player.GetResourceAmount(cost.Key) < cost.Value))
        {
            copies.Clear();
        }

        var leaving = copies.FindAll(static dragon => dragon.IsInDefenseTeam);
        if (leaving.Count > 0 && leaving.Count == defenders.Count)
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("global_arena_release_last_defense_dragon"));
            return;
        }

        var chain = new ConfirmationChain(ProceedWithRankUp);
        if (copies.Find(static dragon => dragon.IsInTeam) is { } member)
        {
            chain.Add(() => DragonInfoPanel.AskAboutTeamMember(member));
        }
        else if (copies.Find(static dragon => dragon.Level > 1 && !dragon.IsInDefenseTeam) is { } grown)
        {
            chain.Add(() => DragonInfoPanel.AskToLetGo(grown, "nur_train_copy"));
        }

        if (leaving.Count > 0)
        {
            chain.Add(() => DefenseTeamReleasePopupHandler.Show(leaving));
        }

        chain.Run();
    }

    private void ProceedWithRankUp()
    {
        if (Close() != null)
        {
            ApplicationFacade.GetEventBus<NurturingEventBus>().RankUpDragon.Invoke(CurrentDragonData.Uid, new());
        }
    }
}
