using System.Collections;
using AudioSystem;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Celebrates a new level of the player, with all that it opens.</summary>
public sealed partial class PlayerLevelUpPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public Action? OnContinue { get; set; }

    public Payload LevelUpPayload { get; set; } = new(1);

    public override bool CanBackOut => true;

    /// <summary>After a battle the counters need their time first.</summary>
    public static void ShowPopupDelayed(Payload payload, Action? onContinue) =>
        RuntimeHook.StartRoutine(DelayPopup(
            payload, onContinue, ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadTopBar>()?.LevelUpPopupDelay ?? 0));

    public static void ShowPopup(Payload payload, Action? onContinue) => RuntimeHook.StartRoutine(DelayPopup(payload, onContinue, 0));

    public override void OnShow()
    {
        var level = LevelUpPayload.Level;
        PopupView.PlayerLevelUpTitle.Show(LevelUpPayload);
        PopupView.PlayerMainFeature.Show(
            LevelUpPayload, main: true, OpensAt(Feature.Guild), OpensAt(Feature.Subscription), OpensAt(Feature.Arena));
        PopupView.PlayerMinorFeature.Show(LevelUpPayload, main: false, guildUnlock: false, vipUnlock: false, arenaUnlock: false);
        PopupView.ConfirmationButton.ShowButton(new(OnConfirmPopup, ButtonLocalizationKey: "global_ok"));
        PopupView.ConfirmationButton.Interactable = true;
        RebuildLayout();
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetPlayerLevelUpPopup());
        base.OnShow();

        bool OpensAt(Feature feature) =>
            ApplicationFacade.GetModel<PlayerModel>().IsFeatureAvailable(feature) && PlayerModel.GetUnlockLevelForFeature(feature) == level;
    }

    public void OnConfirmPopup()
    {
        Close();
        OnContinue?.Invoke();
    }

    private static IEnumerator DelayPopup(Payload payload, Action? onContinue, float delay)
    {
        yield return delay > 0 ? new WaitForSeconds(delay) : null;
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().PlayerLevelUp.Invoke();
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<PlayerLevelUpPopupHandler>(out var popup);
        (popup.LevelUpPayload, popup.OnContinue) = (payload, onContinue);
    }
}
