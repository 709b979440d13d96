using Kelvar.Engine;
using Kelvar.Game.Tests.Village;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class MenuRouteTests : IDisposable
{
    private readonly VillageGame _game = new();

    private static KelvarNavigationManager Navigation => VillageGame.Navigation;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Closed_quests_are_explained_and_the_events_screen_leads_back_home()
    {
        _game.Visit();
        Navigation.TryGoToFeature<TieredQuestView>();
        _game.WaitForPopup<BuildingLockedPopupHandler>();
        Assert.Equal("Quests", ((BuildingLockedPopupHandler)Navigation.Model.CurrentPopup!.CurrentHandler!).Title);
        Assert.IsType<HomeView>(Navigation.Model.CurrentView);
        _game.Stage.Press(Key.Back);
        _game.WaitForNoPopup();

        var energies = EnergiesLayout.None;
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetBottomBarLayout.Connect((_, shown, _) => energies = shown);
        Navigation.TryGoToFeature<EventsView>();
        _game.WaitFor<EventsView>();
        Assert.Equal((EnergiesLayout.PvpEnergy, false), (energies, Navigation.Model.IsViewLoaded<HomeView>()));

        _game.Stage.Press(Key.Back);
        _game.WaitFor<HomeView>();
        Assert.False(Navigation.Model.IsViewLoaded<EventsView>());
    }
}
