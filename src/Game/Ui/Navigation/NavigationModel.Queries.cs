namespace Zodireru.Navigation;

public partial class NavigationModel
{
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
