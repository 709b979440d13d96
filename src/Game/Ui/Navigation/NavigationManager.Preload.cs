/*
 * Loads view templates beside the navigation queue, so that loads go on while operations wait.
 * PreloadView answers with the running load, an already fulfilled promise or a new load, whose
 * first step StartPreload runs at once. Update then calls StepPreloadJobs ahead of the queue, so
 * an operation waiting for a template can go on in the frame its load ends.
 */
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <content>Loading the templates of views ahead of their showing.</content>
public abstract partial class NavigationManager<TModel>
{
    /// <summary>Whether views can be made of the class.</summary>
    public static bool TypeCheck(Type viewClass)
    {
        if (viewClass.IsSubclassOf(typeof(NavigationView)))
        {
            return true;
        }

        Log.Error($"[View] Type <{viewClass.Name}> does not inherit <NavigationView>");
        return false;
    }

    public NavigationPromise? PreloadView<T>() where T : NavigationView => PreloadView(typeof(T));

    /// <summary>Loads a view's template without showing it. A load that is running already is shared.</summary>
    public NavigationPromise? PreloadView(Type viewClass)
    {
        if (!TypeCheck(viewClass))
        {
            return null;
        }

        if (Model.PreloadJobs.TryGetValue(viewClass, out var running))
        {
            return running;
        }

        return Model.IsViewKnown(viewClass) ? DummyFulfilledPromise : StartPreload(viewClass);
    }

    private NavigationPromise StartPreload(Type viewClass)
    {
        var promise = new NavigationPromise(DoPreloadView(viewClass));
        // Step returns false once the load has ended, so one that ends in its first step never
        // enters PreloadJobs.
        if (promise.Step())
        {
            Model.PreloadJobs[viewClass] = promise;
        }

        return promise;
    }

    private void StepPreloadJobs()
    {
        if (Model.PreloadJobs.Count == 0)
        {
            return;
        }

        // The loop takes ended loads out of PreloadJobs, so it walks a copy.
        using var jobs = ListPool.GetCopy(Model.PreloadJobs);
        foreach (var (viewClass, job) in jobs)
        {
            if (!job.Step())
            {
                Model.PreloadJobs.Remove(viewClass);
            }
        }
    }
}
