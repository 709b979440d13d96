using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Offers to keep a streak that a defeat would end. Either answer lets the arena's screen go on with the battle's result.</summary>
public sealed class ArenaWinStreakUpsellPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public ArenaWinStreakUpsellComponentBlock.Payload Payload { get; set; }

    public override bool CanBackOut => false;

    private static ArenaEventBus ArenaEvents => ApplicationFacade.GetEventBus<ArenaEventBus>();

    public static void Offer(int streak)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ArenaWinStreakUpsellPopupHandler>(out var popup);
        popup.Payload = new(streak, OrvaneConfig.GetMedalBonusForWinStreak(streak), OrvaneConfig.GetTrophyBonusForWinStreak(streak), OrvaneConfig.GetMaxWinStreak());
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
    }

    public void OnBuyWinStreakUpsell() => Decide(static () => ArenaEvents.KeepWinStreak.Invoke(ArenaEvents.ArenaMoveEndSequence.Invoke));

    public void OnNoButtonPressed() => Decide(ArenaEvents.ArenaMoveEndSequence.Invoke);

    private void Decide(Action answer)
    {
        if (!IsDismissed)
        {
            Close();
            answer();
        }
    }
}
