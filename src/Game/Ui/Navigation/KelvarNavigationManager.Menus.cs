using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar.Navigation;

/// <content>
/// The ways between the menus and the battle. A screen that is known by name, and that the game doesn't have, is left out.
/// </content>
public sealed partial class KelvarNavigationManager
{
    /// <summary>Needed soon after any menu, and unasked.</summary>
    private static readonly string[] Followers = [ScreenNames.Dialogue, ScreenNames.RewardSequence];

    /// <summary>None when the game has no such screen.</summary>
    public static Type? FindView(string name) => Templates.Find(name)?.GetComponent<NavigationView>()?.GetType();

    public bool IsLoaded(string name) => FindView(name) is { } view && Model.IsViewLoaded(view);

    public void ShowLoadingScreen(bool show)
    {
        if (Model.LoadingView is { } loading)
        {
            loading.GameObject.Active = show;
        }
    }

    /// <summary>Goes to a screen of the menus from anywhere, with the bars and the scenes that belong to it.</summary>
    /// <param name="removeLoadScreen">Whether the loading screen goes when the screen is there.</param>
    public AggregatePromise LoadMenuViewsWith<T>(bool removeLoadScreen) where T : NavigationView
    {
        var promise = GoToMenu<T>();
        if (removeLoadScreen)
        {
            promise.AddFulfilled(_ => ShowLoadingScreen(false));
        }

        // Behind a loading screen that stays, nobody could do anything.
        promise.AddFailed(_ => ShowLoadingScreen(false));
        foreach (var follower in Followers)
        {
            Preload(follower);
        }

        return promise;
    }

    /// <summary>Goes to the screen of a feature, or tells the player at which level the quests open.</summary>
    public void TryGoToFeature<T>() where T : NavigationView
    {
        if (!ScreenNames.Names(ScreenNames.Quests, typeof(T)) || ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests))
        {
            LoadMenuViewsWith<T>(removeLoadScreen: true);
            return;
        }

        BuildingLockedPopupHandler.Show(Feature.Quests, PlayerModel.GetUnlockLevelForFeature(Feature.Quests));
    }

    /// <summary>Goes to the battle. Whoever started it takes the loading screen away.</summary>
    public AggregatePromise LoadBattleViews()
    {
        ShowLoadingScreen(true);
        return Model.IsViewLoaded<MenuScenesView>()
            ? Together(RemoveView<MenuScenesView>(), Add(ScreenNames.Battle))
            : Together(AddView<ZazAvadadTopBar>(), AddView<ZazAvadadBottomBar>(), Add(ScreenNames.Battle));
    }

    private AggregatePromise GoToMenu<T>() where T : NavigationView
    {
        if (IsLoaded(ScreenNames.Battle))
        {
            ShowLoadingScreen(true);
            return Together(RemoveView(FindView(ScreenNames.Battle)!), AddView<MenuScenesView>(), AddView<T>());
        }

        return Model.IsViewLoaded<MenuScenesView>()
            ? GoToViewFrom<MenuScenesView, T>()
            : Together(ClearContext(), AddView<ZazAvadadTopBar>(), AddView<ZazAvadadBottomBar>(), AddView<MenuScenesView>(), AddView<T>());
    }

    private static AggregatePromise Together(params PromiseBase?[] members) => new([.. members], canFail: false);

    private NavigationPromise? Add(string name) => FindView(name) is { } view ? AddView(view) : null;

    private NavigationPromise? Preload(string name) => FindView(name) is { } view ? PreloadView(view) : null;
}
