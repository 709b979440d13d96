using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Offers to keep a streak that a defeat would end. Either answer lets the arena's screen go on with the battle's result.</summary>
public sealed class ArenaWinStreakUpsellPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public ArenaWinStreakUpsellComponentBlock.Payload Payload { get; set; }

    public override bool CanBackOut => false;

    private static ArenaEventBus ArenaEvents => ApplicationFacade.GetEventBus<ArenaEventBus>();

    public static void Offer(int streak)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ArenaWinStreakUpsellPopupHandler>(out var popup);
        popup.Payload = new(streak, OrvaneConfig.GetMedalBonusForWinStreak(streak), OrvaneConfig.GetTrophyBonusForWinStreak(streak), OrvaneConfig.GetMaxWinStreak());
        ApplicationFacade.GetModel<ArenaModel>().StreakOffer = popup.Question;
    }

    public override void OnShow()
    {
        var price = OrvaneConfig.GetRuneCostForWinStreakUpsell(ArenaModel.Own.WinStreakUpsellCount);
        PopupView.Title.ShowWithLocalization("global_arena_defeat_popup_streak_title");
        PopupView.ArenaWinStreak.Show(Payload);
        PopupView.InfoBox.InfoText.ShowWithLocalization("global_arena_defeat_popup_streak_description");
        PopupView.InfoBox.Show();
        PopupView.YesNoButtons.ShowButtons(
            new(OnBuyWinStreakUpsell, null, Localization.Format("global_arena_defeat_popup_streak_btn", price), Swatches.Buttons.GetConfirmActive()),
            new(OnNoButtonPressed, "global_arena_defeat_popup_streak_no", null, Swatches.Buttons.GetDefault()));
        base.OnShow();
        TakeBackWhen(static () => ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() != ArenaSeasonState.Active, Decide);
    }

    /// <summary>
    /// Only "No" gives the streak up. Who lacks the runes and doesn't get them is asked again: at once when he comes back without them, and
    /// on his next visit to the arena when he has gone elsewhere or closed the game.
    /// </summary>
    public void OnBuyWinStreakUpsell() => Answer(() => ArenaEvents.KeepWinStreak.Invoke(new Question().Then(Decide).Otherwise(why =>
    {
        if (why == Hindrance.Declined)
        {
            Offer(Payload.CurrentStreak);
        }
        else
        {
            Question.End(why);
            ArenaEvents.ArenaMoveEndSequence.Invoke();
        }
    })));

    public void OnNoButtonPressed() => Answer(Decide);

    private void Decide()
    {
        Question.Agree();
        ArenaModel.OweResult("");
        ArenaEvents.ArenaMoveEndSequence.Invoke();
    }
}
