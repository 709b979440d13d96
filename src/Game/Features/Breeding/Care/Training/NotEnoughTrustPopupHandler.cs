/*
 * Shows a dragon's trust points in a popup whose button leads to where more can be won. The static
 * Show opens it, fills its properties from GetSource and ties the confirmation to the matching
 * action. OnShow reads those properties, so they must be set before it runs.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>Tells where the rest of a dragon's trust is won, and leads there.</summary>
public sealed class NotEnoughTrustPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public string DragonId { get; set; } = "";

    public int TrustPoints { get; set; }

    /// <summary>
    /// A key, not a text; OnShow translates it.
    /// </summary>
    public string InfoBoxLocalizationKey { get; set; } = "";

    public string ConfirmButtonLocalizationKey { get; set; } = "";

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public static void Show(PlayerDragonData dragon)
    {
        Navigation.ShowPopup<NotEnoughTrustPopupHandler>(out var popup);
        (popup.DragonId, popup.TrustPoints) = (dragon.Id, dragon.TrustPoints);
        (popup.InfoBoxLocalizationKey, popup.ConfirmButtonLocalizationKey, var goThere) = GetSource(dragon.Data!);
        // GetSource only hands back the action. Nothing is opened until the player confirms.
        popup.Question.Then(goThere);
    }

    public override void OnShow()
    {
        PopupView.Title.Show(GetLocalizedValue("popup_dragon_trust"));
        var box = PopupView.InfoBox;
        box.SingleCard.Show(DragonId, TrustPoints);
        box.InfoText.Show(GetLocalizedValue(InfoBoxLocalizationKey));
        box.WarningBanner.Show(GetLocalizedValue("popup_not_enough_trust"));
        box.Show();
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ConfirmButtonLocalizationKey));
        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>
    /// The first matching arm wins, so the order decides for a dragon that fits several: a VIP that
    /// is also a map dragon leads to exploration, a VIP that is also a guild dragon to the duties.
    /// Whatever matches none goes to the quests.
    /// </summary>
    private static (string Info, string Button, Action Go) GetSource(DragonData kind) => kind switch
    {
        _ when DragonUtils.IsMapDragon(kind) => ("popup_trust_exploration", "popup_trust_exploration_button", ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke),
        { IsVip: true } => ("popup_trust_duties", "popup_trust_duties_button", MissionsView.TryOpen),
        _ when DragonUtils.IsGuildDragon(kind) => ("popup_trust_guild", "popup_trust_guild_button", Navigation.TryGoToFeature<GuildView>),
        _ when DragonUtils.IsArenaDragon(kind) => ("popup_trust_arena", "popup_trust_arena_button", Navigation.TryGoToFeature<ArenaView>),
        _ => ("popup_gain_trust", "popup_goto_quests", TieredQuestView.TryOpen),
    };
}
