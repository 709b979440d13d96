using System.Collections;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <content>How the pools of popups and banners come about.</content>
public abstract partial class NavigationManager<TModel>
{
    /// <summary>
    /// Yields the pool of a view class, making it when it is asked for the first time. Requests that come while its template loads
    /// wait for the same one; after a failure the next request tries again.
    /// </summary>
    private IEnumerator DoCreatePool<TView>(
        Type viewClass,
        int poolSize,
        string kind,
        Dictionary<Type, TView?> templates,
        Dictionary<Type, GenericPool<TView>> pools,
        Func<TView, TView> create)
        where TView : NavigationView
    {
        var isMine = !pools.ContainsKey(viewClass) && templates.TryAdd(viewClass, null);
        var load = isMine ? PreloadView(viewClass) : null;
        while (isMine ? load is { IsDone: false } : templates.ContainsKey(viewClass) && !pools.ContainsKey(viewClass))
        {
            yield return load?.Progress ?? 0f;
        }

        if (isMine)
        {
            // A plain preload may have loaded it before; its promise brings no template then.
            if ((load?.Payload ?? Model.PreloadedViews.GetValueOrDefault(viewClass)) is TView template)
            {
                templates[viewClass] = template;
                pools[viewClass] = new GenericPool<TView>(() => create(template), poolSize);
            }
            else
            {
                templates.Remove(viewClass);
                Fail($"The template of the {kind} <{viewClass.Name}> could not be loaded");
            }
        }

        yield return pools.TryGetValue(viewClass, out var pool) ? pool : $"There is no {kind} <{viewClass.Name}>";
    }

    /// <summary>A view whose pool has been cleared meanwhile is destroyed.</summary>
    private static void ReturnToPool<TView>(TView view, Dictionary<Type, GenericPool<TView>> pools) where TView : NavigationView
    {
        view.GameObject.Active = false;
        if (pools.TryGetValue(view.GetType(), out var pool))
        {
            pool.Pool(view);
        }
        else
        {
            view.GameObject.Destroy();
        }
    }
}
