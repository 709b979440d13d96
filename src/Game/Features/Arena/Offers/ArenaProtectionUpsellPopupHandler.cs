using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Offers some hours in which nobody can attack the player.</summary>
public sealed class ArenaProtectionUpsellPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public Action? ButtonCallback { get; set; }

    public bool BeenAttacked { get; set; }

    public override bool CanBackOut => true;

    public static void Offer(bool beenAttacked)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ArenaProtectionUpsellPopupHandler>(out var popup);
        popup.BeenAttacked = beenAttacked;
        popup.ButtonCallback = static () => ApplicationFacade.GetEventBus<UpsellEventBus>().CheckHasEnoughResources
            .Invoke(ResourceType.Rune, ArenaModel.GetProtectionUpsellCost(), ApplicationFacade.GetEventBus<ArenaEventBus>().UpsellProtection.Invoke, null);
    }

    public override void OnShow()
    {
        var (arena, now) = (ApplicationFacade.GetModel<ArenaModel>(), ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp);
        var hours = OrvaneConfig.LoadedConfig?.ArenaMatchmakingConfig?.ProtectionDurationUpsell ?? 0;
        PopupView.Title.ShowWithLocalization(BeenAttacked ? "global_arena_protection_upsell_attacked_title" : "global_arena_protection_upsell_title");
        PopupView.CardContainer.ShowProtectionCard();
        PopupView.InfoBox.InfoText.Show(now + (hours * TimeModel.HoursToMsLong) > arena.SeasonData.SeasonEnd
            ? Localization.Format("global_arena_protection_upsell_warning_description", TimeModel.GetFormattedMillisecondsTime(arena.GameDowntime - now))
            : Localization.Format("global_arena_protection_upsell_description", hours));
        PopupView.InfoBox.Show();
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, null, Localization.Format("global_arena_protection_purchase_btn", ArenaModel.GetProtectionUpsellCost())));
        PopupView.Close.Show();
        base.OnShow();
    }

    public void OnConfirm()
    {
        if (Close() != null)
        {
            ButtonCallback?.Invoke();
        }
    }
}
