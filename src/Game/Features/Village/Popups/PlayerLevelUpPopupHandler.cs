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

    public bool FromBattle { get; set; }

    public override bool CanBackOut => true;

    /// <summary>After a battle the counters need their time first.</summary>
    public static void ShowPopupDelayed(Payload payload, Action? onContinue, bool fromBattle) =>
        RuntimeHook.StartRoutine(DelayPopup(
            payload, onContinue, fromBattle, ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadTopBar>()?.LevelUpPopupDelay ?? 0));

    public static void ShowPopup(Payload payload, Action? onContinue, bool fromBattle) =>
        RuntimeHook.StartRoutine(DelayPopup(payload, onContinue, fromBattle, 0));

    public override void OnShow()
    {
        var level = LevelUpPayload.Level;
        if (OpensAt(Feature.Subscription))
        {
            ApplicationFacade.GetEventBus<ShopEventBus>().RefreshRunePromos.Invoke();
        }

        PopupView.PlayerLevelUpTitle.Show(LevelUpPayload);
        PopupView.PlayerLevelUpTitle.Celebrate(FromBattle);
        PopupView.PlayerMainFeature.Show(
            LevelUpPayload, main: true, OpensAt(Feature.Guild), OpensAt(Feature.Subscription), OpensAt(Feature.Arena));
        PopupView.PlayerMinorFeature.Show(LevelUpPayload, main: false, guildUnlock: false, vipUnlock: false, arenaUnlock: false);
        PopupView.ConfirmationButton.ShowButton(new(OnConfirmPopup, ButtonLocalizationKey: "global_ok"));
        PopupView.ConfirmationButton.Interactable = true;
        RebuildLayout();
        base.OnShow();

        bool OpensAt(Feature feature) =>
            ApplicationFacade.GetModel<PlayerModel>().IsFeatureAvailable(feature) && PlayerModel.GetUnlockLevelForFeature(feature) == level;
    }

    public void OnConfirmPopup() => Close();

    /// <summary>What waits behind the popup goes on however it is closed, also by the back key.</summary>
    public override void OnClose() => OnContinue?.Invoke();

    private static IEnumerator DelayPopup(Payload payload, Action? onContinue, bool fromBattle, float delay)
    {
        yield return delay > 0 ? new WaitForSeconds(delay) : null;
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.MessageCenter);
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().PlayerLevelUp.Invoke();
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<PlayerLevelUpPopupHandler>(out var popup);
        (popup.LevelUpPayload, popup.OnContinue, popup.FromBattle) = (payload, onContinue, fromBattle);
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetPlayerLevelUpPopup());
    }
}
