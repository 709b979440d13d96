using Kelvar.Engine;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar.Navigation;

/// <content>
/// The ways between the menus and the battle. The screens belong to their features and are known here by name; one that the game
/// doesn't have is left out.
/// </content>
public sealed partial class KelvarNavigationManager
{
    private const string TopBar = "ZazAvadadTopBar";
    private const string BottomBar = "ZazAvadadBottomBar";
    private const string MenuScenes = "MenuScenesView";
    private const string Battle = "BattleView";

    /// <summary>Needed soon after any menu, and unasked.</summary>
    private static readonly string[] Followers = ["DialogueView", "RewardSequenceView"];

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

    /// <summary>Goes to the battle. Whoever started it takes the loading screen away.</summary>
    public AggregatePromise LoadBattleViews()
    {
        ShowLoadingScreen(true);
        return IsLoaded(MenuScenes)
            ? Together(RemoveView(FindView(MenuScenes)!), Add(Battle))
            : Together(Add(TopBar), Add(BottomBar), Add(Battle));
    }

    private AggregatePromise GoToMenu<T>() where T : NavigationView
    {
        if (IsLoaded(Battle))
        {
            ShowLoadingScreen(true);
            return Together(RemoveView(FindView(Battle)!), Add(MenuScenes), AddView<T>());
        }

        return IsLoaded(MenuScenes)
            ? GoToViewFrom(FindView(MenuScenes)!, typeof(T))
            : Together(ClearContext(), Add(TopBar), Add(BottomBar), Add(MenuScenes), AddView<T>());
    }

    private static AggregatePromise Together(params PromiseBase?[] members) => new([.. members], canFail: false);

    private static Type? FindView(string name) => Templates.Find(name)?.GetComponent<NavigationView>()?.GetType();

    private bool IsLoaded(string name) => FindView(name) is { } view && Model.IsViewLoaded(view);

    private NavigationPromise? Add(string name) => FindView(name) is { } view ? AddView(view) : null;

    private NavigationPromise? Preload(string name) => FindView(name) is { } view ? PreloadView(view) : null;
}
