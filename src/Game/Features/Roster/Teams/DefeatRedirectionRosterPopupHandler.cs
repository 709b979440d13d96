using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>After a defeat: shows the player's best dragons, and tells why he lost and what makes them better.</summary>
public sealed class DefeatRedirectionRosterPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public IReadOnlyList<string> BestDragonsUids { get; set; } = [];

    /// <summary>Whether those dragons are the team with which the player tries again, and not simply his strongest.</summary>
    public bool ShowsNextTeam { get; set; }

    public LostBattle Lost { get; set; } = new([]);

    /// <summary>What would win the battle next time, where that is known.</summary>
    internal VictoryPlan? Plan { get; set; }

    /// <summary>What would help most. None when there is nothing in particular.</summary>
    public WayToGrow? Way { get; set; }

    /// <summary>Leads to the team screen of the same battle.</summary>
    public Action? TryAgain { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        // A newcomer may have nothing to raise anybody with, and beside guests there may be nobody to choose from. Then he can only try again.
        var canGrow = Way != null || (BestDragonsUids.Count > 1 && BestDragonsUids.Any(static uid => new GrowthMeans().Raise(ApplicationFacade.GetModel<PlayerModel>().Dragons[uid], []) != null));
        PopupView.Title.ShowWithLocalization("popup_post_battle_defeat_tip_title");
        if (BestDragonsUids.Count > 1)
        {
            PopupView.InfoBox.Title.ShowWithLocalization(ShowsNextTeam ? "defeat_next_team" : "defeat_strongest");
        }

        PopupView.InfoBox.DefeatRedirectionRoster.Show(BestDragonsUids);
        PopupView.InfoBox.InfoText.Show(Lost.HasMoreToTell || Way != null
            ? DefeatAdvice.Describe(Lost.Lesson, Plan?.Headline ?? $"{Lost.Verdict} {Way?.Text ?? (Lost is { CanBeWon: true, Lesson: null } ? Localization.Get("popup_post_battle_defeat_no_growth") : "")}".Trim())
            : DefeatAdvice.Encourage(Lost, canGrow ? "popup_post_battle_defeat_level_dragons" : "popup_post_battle_defeat_no_growth"));
        PopupView.InfoBox.Show();
        if (Plan != null)
        {
            ShowSteps(Plan);
        }
        else
        {
            DefeatAdvice.ShowButtons(
                PopupView,
                Way is { PlaceKey: { } place } ? new(() => Go(Way), place) : new(GoToRoster, "popup_goto_roster_btn"),
                new(FightAgain, "popup_post_battle_defeat_again"),
                leadsToBattle: !canGrow || Lost.CanBeWon);
        }

        PopupView.Close.Show();
        base.OnShow();
    }

    private void ShowSteps(VictoryPlan plan) => PopupView.MultiVerticalButtons.ShowButtons(
    [
        .. plan.Steps.Select(step => new ButtonsComponentBlock.ButtonDefinition(() => Go(step), null, step.Text, Swatches.Buttons.GetConfirmActive())),
        new(FightAgain, "popup_post_battle_defeat_again", ButtonColor: Swatches.Buttons.GetDefault()),
    ]);

    private void FightAgain()
    {
        Close();
        TryAgain?.Invoke();
    }

    /// <summary>Whoever trains for a battle comes back to it, where the next step is named.</summary>
    private void Go(WayToGrow way)
    {
        Close();
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (way.Dragon == null || TryAgain == null || !IsBattleOpen(navigation.Model.CurrentView))
        {
            way.Go();
            return;
        }

        TryAgain();
        navigation.AddView<BattleInfoView>()?.AddFulfilled(_ => way.Go());
    }

    /// <summary>A quest may have ended since.</summary>
    private static bool IsBattleOpen(NavigationView? place) => place is RootExplorationView
        || (place is TieredQuestView && ApplicationFacade.GetModel<TieredQuestsModel>() is { ChosenLine: { } line } quests && quests.GetTimeLeft(line) > 0);

    /// <summary>To the very dragon that the advice speaks of.</summary>
    private void GoToRoster()
    {
        if (Way is { PlaceKey: null })
        {
            Go(Way);
            return;
        }

        Close();
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<BookOfDragonsView>(removeLoadScreen: true);
    }
}
