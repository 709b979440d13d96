using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <summary>What is on screen and what is under way. Views are known by their classes: at most one of each is on the stack.</summary>
public class NavigationModel
{
    /// <summary>The views shown, the current one on top.</summary>
    public Stack<NavigationView> ViewStack { get; } = [];

    /// <summary>The open popups, the current one last.</summary>
    public LinkedList<PopupViewBase> PopupStack { get; } = [];

    /// <summary>The popups that have been asked for and haven't come in yet.</summary>
    public HashSet<IPopupHandler> ComingPopups { get; } = [];

    /// <summary>The banners to show; the first one is shown.</summary>
    public LinkedList<TopBannerViewBase> TopBannerQueue { get; } = [];

    public List<NavigationView> OccludingViews { get; } = [];

    public Dictionary<Type, NavigationView> CurrentViews { get; } = [];

    /// <summary>Inactive views that wait for their next time.</summary>
    public Dictionary<Type, NavigationView> CachedViews { get; } = [];

    /// <summary>Loaded templates of which no view was made yet.</summary>
    public Dictionary<Type, NavigationView> PreloadedViews { get; } = [];

    /// <summary>The operations that wait for their turn; the first one is running.</summary>
    public LinkedList<NavigationPromise> NavigationQueue { get; } = [];

    public Dictionary<Type, NavigationPromise> PreloadJobs { get; } = [];

    public Dictionary<Type, GenericPool<PopupViewBase>> PopupPools { get; } = [];

    public Dictionary<Type, GenericPool<TopBannerViewBase>> TopBannerPools { get; } = [];

    /// <summary>The template of each popup class; none while it is being loaded.</summary>
    public Dictionary<Type, PopupViewBase?> PopupTemplates { get; } = [];

    /// <summary>The template of each banner class; none while it is being loaded.</summary>
    public Dictionary<Type, TopBannerViewBase?> TopBannerTemplates { get; } = [];

    /// <summary>Views are made below this. It stays when scenes are exchanged.</summary>
    public RectTransform? ContextRoot { get; set; }

    public RectTransform? PopupRoot { get; set; }

    public RectTransform? TopBannerRoot { get; set; }

    public RectTransform? ErrorPopupRoot { get; set; }

    public NavigationView? CurrentView => ViewStack.TryPeek(out var view) ? view : null;

    public PopupViewBase? CurrentPopup => PopupStack.Last?.Value;

    public TopBannerViewBase? CurrentTopBanner => TopBannerQueue.First?.Value;

    /// <summary>Forgets everything; the objects themselves go with their scene.</summary>
    public void Clear()
    {
        ViewStack.Clear();
        PopupStack.Clear();
        ComingPopups.Clear();
        TopBannerQueue.Clear();
        OccludingViews.Clear();
        CurrentViews.Clear();
        CachedViews.Clear();
        PreloadedViews.Clear();
        NavigationQueue.Clear();
        PreloadJobs.Clear();
        ClearPools();
        ContextRoot = PopupRoot = TopBannerRoot = ErrorPopupRoot = null;
        DoClear();
    }

    /// <summary>For what a derived model holds besides.</summary>
    protected virtual void DoClear()
    {
    }

    internal void ClearPools()
    {
        foreach (var pool in PopupPools.Values)
        {
            pool.Clear();
        }

        PopupPools.Clear();
        PopupTemplates.Clear();
        foreach (var pool in TopBannerPools.Values)
        {
            pool.Clear();
        }

        TopBannerPools.Clear();
        TopBannerTemplates.Clear();
    }

    /// <summary>Whether a view of the class is on the stack.</summary>
    public bool IsViewLoaded(Type viewClass) => CurrentViews.ContainsKey(viewClass);

    public bool IsViewLoaded<T>() => IsViewLoaded(typeof(T));

    public bool IsViewCached(Type viewClass) => CachedViews.ContainsKey(viewClass);

    public bool IsViewCached<T>() => IsViewCached(typeof(T));

    public bool IsViewPreloaded(Type viewClass) => PreloadedViews.ContainsKey(viewClass);

    public bool IsViewPreloaded<T>() => IsViewPreloaded(typeof(T));

    /// <summary>Whether its template is being loaded.</summary>
    public bool IsViewLoading(Type viewClass) => PreloadJobs.ContainsKey(viewClass);

    public bool IsViewLoading<T>() => IsViewLoading(typeof(T));

    /// <summary>Whether it needs no further loading to be started.</summary>
    public bool IsViewKnown(Type viewClass) =>
        IsViewLoaded(viewClass) || IsViewCached(viewClass) || IsViewPreloaded(viewClass) || IsViewLoading(viewClass);

    public bool IsViewKnown<T>() => IsViewKnown(typeof(T));

    /// <summary>The view of the class that is on the stack, or none.</summary>
    public NavigationView? GetView(Type viewClass) => CurrentViews.GetValueOrDefault(viewClass);

    public TView? GetView<TView>() where TView : NavigationView => (TView?)GetView(typeof(TView));
}
