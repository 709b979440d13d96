/*
 * Lists popups about levels, buildings and missing resources, each opened over a freshly set up
 * sample home. Page is the common wrapper that puts the home in place before the popup opens;
 * LevelUp, Upgrade, Summary and Check build on it and differ in how they ask for their popup.
 * Check goes through the upsell event bus, the others call a static helper or the navigation.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The popups of the village and those about what is missing, with the real content behind them.</summary>
internal static class VillagePopupPages
{
    /// <summary>
    /// Amounts that depend on the player or on the data are worked out inside the lambdas, when the
    /// page opens. The egg page asks for room for as many eggs as the whole capacity, and the
    /// scales page takes the first resource type that counts as a scale.
    /// </summary>
    public static readonly GalleryPage[] All =
    [
        LevelUp("level-up", newLevel: 5, oldLevel: 4),
        LevelUp("level-up-first", newLevel: 2, oldLevel: 1),
        LevelUp("level-up-gifts", newLevel: 13, oldLevel: 12),
        Upgrade("building-upgrade", BuildingType.Meadery),
        Upgrade("building-upgrade-hatchery", BuildingType.Hatchery),
        Upgrade("building-upgrade-too-early", BuildingType.Missions),
        Summary("building-summary", BuildingType.Fishery),
        Summary("building-summary-breedery", BuildingType.Breedery),
        Summary("building-summary-hatchery", BuildingType.Hatchery),
        Summary("building-summary-missions", BuildingType.Missions),
        Page("building-locked", static _ => BuildingLockedPopupHandler.Show(BuildingType.Breedery, 5)),
        Page("feature-closed", static _ => BuildingLockedPopupHandler.Show(Feature.Guild_WorldAlpha, 0)),
        Page("speed-up", static _ => SpeedUpUtil.ShowSpeedUpPopup("popup_upgrade_active_title", "popup_upgrade_active_content", 42, null)),
        Check("upsell-coins", static checks => checks.CheckHasEnoughResources.Invoke(ResourceType.Coin, 25_800, null, null)),
        Check("upsell-runes", static checks => checks.CheckHasEnoughResources.Invoke(ResourceType.Rune, 500, null, null)),
        Check("upsell-confirmation", static checks => checks.CheckHasEnoughResources.Invoke(ResourceType.Rune, 300, null, null)),
        Check("upsell-scales", static checks => checks.CheckHasEnoughResources.Invoke(Enum.GetValues<ResourceType>().First(static type => type.IsScale()), 5, null, null)),
        Check("upsell-eggs", static checks => checks.CheckHasEnoughCapacity.Invoke("egg", ApplicationFacade.GetModel<PlayerModel>().GetEggCapacity(), null, null)),
        Check("upsell-roster", static checks => checks.ForceCapacityUpsell.Invoke("roster", null, null)),
        Check("upsell-storage", static checks => checks.CheckHasEnoughStorageCapacity.Invoke(ResourceType.Fish, 15_000, null, null)),
        Page("upsell-buttons", static navigation =>
        {
            navigation.ShowPopup<SamplePopupHandler>(out var popup);
            // The handler is given a function that fills its view, since the view's buttons are
            // not reached from here directly.
            popup.Fill = static view => view.UpsellableButtonBlock.ShowButtons(new(null, "global_collect_btn"), new(null, null, "<sprite=1>20"), "x2");
        }),
    ];

    private static PopupPage Page(string name, Action<KelvarNavigationManager> open) => new(name, navigation =>
    {
        // Runs on every opening, also when the button behind the popup is clicked, so each popup
        // starts from a new home.
        HomePages.Grown(new SampleHome()).Arrive();
        open(navigation);
    });

    /// <summary>
    /// The payload is computed inside the lambda, after the home has been set up.
    /// </summary>
    private static PopupPage LevelUp(string name, int newLevel, int oldLevel) =>
        Page(name, _ => PlayerLevelUpPopupHandler.ShowPopup(PlayerLevelUpPopupHandler.GetLevelUpPayload(newLevel, oldLevel), null, fromBattle: false));

    private static PopupPage Upgrade(string name, BuildingType building) => Page(name, _ => BuildingUtil.ShowUpgradePopup(building, null));

    private static PopupPage Summary(string name, BuildingType building) => Page(name, navigation =>
    {
        navigation.ShowPopup<BuildingUpgradeSummaryPopupHandler>(out var popup);
        // Set once ShowPopup has returned the handler, so it is not yet known to anything that
        // ShowPopup runs itself.
        popup.BuildingType = building;
    });

    private static PopupPage Check(string name, Action<UpsellEventBus> ask) => Page(name, _ =>
    {
        // The controller lives for this one request and is disposed when the lambda returns, so
        // the request has to be invoked within the call to ask.
        using var upsell = new UpsellController();
        ask(ApplicationFacade.GetEventBus<UpsellEventBus>());
    });
}
