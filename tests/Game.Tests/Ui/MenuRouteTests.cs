/*
 * Runs whole-screen navigation in a visited village and reads the outcome from the navigation
 * model. The tests share the static manager that the game fixture offers, so the fixture has to
 * exist and Visit has to be called before a view is asked for. A request only starts a change that
 * takes several frames, which is why a wait for the view, the popup or the fade stands between a
 * request and what is asserted.
 */
using Kelvar.Engine;
using Kelvar.Game.Tests.Village;
using Kelvar.Navigation;
using SkiaSharp;
using Zodireru.Mvc;
using Zodireru.Navigation;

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
        // The refusal is told by a popup over the home view. The requested view is not opened
        // behind it, as the next assertion shows.
        Assert.Equal("Adventures", ((BuildingLockedPopupHandler)Navigation.Model.CurrentPopup!.CurrentHandler!).Title);
        Assert.IsType<HomeView>(Navigation.Model.CurrentView);
        _game.Stage.Run(frames: 60);
        _game.Stage.Press(Key.Back);
        _game.WaitForNoPopup();

        // Starting from None shows that the layout compared below was really announced on the
        // event bus while the events screen came in.
        var energies = EnergiesLayout.None;
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetBottomBarLayout.Connect((_, shown, _) => energies = shown);
        Navigation.TryGoToFeature<EventsView>();
        _game.WaitFor<EventsView>();
        Assert.Equal((EnergiesLayout.PvpEnergy, false), (energies, Navigation.Model.IsViewLoaded<HomeView>()));

        _game.Stage.Press(Key.Back);
        _game.WaitFor<HomeView>();
        Assert.False(Navigation.Model.IsViewLoaded<EventsView>());
    }

    [Fact]
    public void Screens_glide_up_on_the_way_into_a_house_and_down_on_the_way_back()
    {
        _game.Visit();
        _game.LetPass(frames: 60);
        Stage.Current.TakeStill = static () => SKImage.Create(new SKImageInfo(1, 1));

        Assert.True(GoTo<FisheryView>() < 0);
        Assert.True(GoTo<MeadeHallView>() < 0);
        Assert.True(GoTo<HomeView>() > 0);

        // Goes to a view and returns the first vertical shift of the fade that isn't zero, so the
        // sign tells the direction: below zero on the way in, above zero on the way home. The
        // shift is read before the wait for the view, and the 60 frames afterwards keep one glide
        // from running into the next.
        float GoTo<TView>() where TView : NavigationView
        {
            Navigation.LoadMenuViewsWith<TView>(removeLoadScreen: true);
            _game.RunUntil(static () => Navigation.Model.ScreenFade!.Shift.Y != 0);
            var shift = Navigation.Model.ScreenFade!.Shift.Y;
            _game.WaitFor<TView>();
            _game.LetPass(frames: 60);
            return shift;
        }
    }

    [Fact]
    public void The_night_of_a_draw_is_not_pushed_in_by_the_screen_that_makes_room_for_it()
    {
        _game.Visit();
        Navigation.GoToView<MeadeHallView>();
        _game.WaitFor<MeadeHallView>();
        _game.LetPass(frames: 60);
        Stage.Current.TakeStill = static () => SKImage.Create(new SKImageInfo(1, 1));

        Navigation.RemoveView<MeadeHallView>();
        // The removal is not waited for, so the reward screen is asked for while the hall is still
        // being taken away.
        Navigation.GoToView<RewardSequenceView>();
        _game.RunUntil(static () => Navigation.Model.CurrentView is RewardSequenceView);

        Assert.False(Navigation.Model.ScreenFade!.Glides);
    }
}
