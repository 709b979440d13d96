/*
 * Lists the home pages as data: each entry names a page, the view it opens and a function that
 * turns a fresh SampleHome into the player's state. Many start from Grown and change a detail or
 * two. Bars makes the pages that open the home view and then send commands to its bars through the
 * navigation event bus.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The home screen, the screens of its buildings and the bars, one page for each state worth seeing.</summary>
internal static class HomePages
{
    /// <summary>
    /// Only the functions are stored here. They run when a page is built, and Then after its views
    /// have loaded, so the event buses are looked up at that time and not when this list is made.
    /// </summary>
    public static readonly GalleryPage[] All =
    [
        new HomePage<HomeView>("home-new", static home => home),
        new HomePage<HomeView>("home", Grown),
        new HomePage<HomeView>("home-dusk", static home => Grown(home).Upgrading(BuildingType.Meadery, 276)) { Hour = 19.5f },
        new HomePage<HomeView>("home-night", static home => home) { Hour = 23 },
        new HomePage<HomeView>("home-full", static home => Grown(home).Holding(ResourceType.Fish, 20_000).Gathering(ResourceType.Coin, 0)
            .With(BuildingType.Meadery, 6, isNewlyUpgraded: true).With(BuildingType.Missions, 1, isNewlyUnlocked: true)),
        new HomePage<HomeView>("home-introduction", static home => home)
        {
            Then = static () => ApplicationFacade.GetEventBus<TutorialsEventBus>().PlayIntroductionToThruskAnimation.Invoke(),
        },
        new HomePage<MeadeHallView>("coin-hall", Grown),
        new HomePage<MeadeHallView>("coin-hall-upgrading", static home => Grown(home).Upgrading(BuildingType.Meadery, 276)),
        new HomePage<FisheryView>("fishery-waiting", static home => home.Gathering(ResourceType.Fish, 0)),
        new HomePage<FisheryView>("fishery-full", static home => Grown(home).Holding(ResourceType.Fish, 20_000)),
        Bars("bars-dimmed", static bars =>
        {
            bars.SetTopBarResourcesDimmed.Invoke(true);
            bars.SetBottomBarDimmed.Invoke(true);
        }),
        Bars("bars-list", static bars =>
        {
            bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.All);
            bars.SetBottomBarLayout.Invoke(ButtonLayout.FullContextualLayout, EnergiesLayout.ContextualEnergy, OthersLayout.None);
            bars.RefreshContextualButton.Invoke(BuildingUtil.GenerateButtonAttributes(BuildingType.Fishery, null));
        }),
        Bars("bars-glory", static bars => bars.SetBottomBarLayout.Invoke(ButtonLayout.PathOfGloryLayout, EnergiesLayout.None, OthersLayout.None)),
    ];

    /// <summary>A player of some weeks.</summary>
    public static SampleHome Grown(SampleHome home) => home.AtLevel(14)
        .Holding(ResourceType.Rune, 340).Holding(ResourceType.Coin, 24_600).Holding(ResourceType.Fish, 8_200).Holding(ResourceType.Egg, 7)
        .With(BuildingType.Meadery, 6).With(BuildingType.Fishery, 5).With(BuildingType.Hatchery, 7).With(BuildingType.Breedery, 4).With(BuildingType.Missions, 3)
        .Gathering(ResourceType.Coin, 24).Gathering(ResourceType.Fish, 24).WhileBreeding();

    /// <summary>
    /// Wraps a command for the bars in Then, so it is sent once the home view is loaded. The player
    /// is Grown each time, so these pages differ in their bars alone.
    /// </summary>
    private static HomePage<HomeView> Bars(string name, Action<NavigationEventBus> change) =>
        new(name, Grown) { Then = () => change(ApplicationFacade.GetEventBus<NavigationEventBus>()) };
}
