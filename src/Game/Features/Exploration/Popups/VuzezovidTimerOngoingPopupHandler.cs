/*
 * Opens a popup that counts down to the opening time in the exploration state and offers the way
 * to the quests meanwhile. Show works out the seconds that are left and hands them to the handler,
 * and OnShow gives them to the timer together with the call that closes the popup.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells how long the next region of the second mode is still closed.</summary>
public sealed class VuzezovidTimerOngoingPopupHandler : PopupHandlerBase<GenericPopupView>
{
    /// <summary>Seconds.</summary>
    public double TimerDuration { get; set; }

    public override bool CanBackOut => true;

    public static void Show()
    {
        var opens = ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState?.VuzezovidStartTimestamp ?? 0;
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<VuzezovidTimerOngoingPopupHandler>(out var popup);
        // Measured by the server's time, not the device's clock. Both values are in milliseconds:
        // 90000 between them gives 90 seconds.
        popup.TimerDuration = TimeSpan.FromMilliseconds(opens - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp).TotalSeconds;
    }

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_vuzezovid_unavailable_title");
        PopupView.Illustration.ShowWithImage(Sprites.Get("home/folk/dragon_asleep"), null);
        PopupView.Message.ShowWithLocalization("popup_vuzezovid_unavailable_content");
        // The placeholder is added behind the translated words, so translations mustn't bring
        // their own.
        PopupView.Timer.Show(TimerDuration, () => Close(), LocalizationManager.GetLocalizedValue("popup_vuzezovid_available_in") + " {0}");
        PopupView.ConfirmationButton.ShowButton(new(GoToQuests, "popup_goto_quests"));
        PopupView.Close.Show();
        base.OnShow();
    }

    private void GoToQuests()
    {
        Close();
        TieredQuestView.TryOpen();
    }
}
