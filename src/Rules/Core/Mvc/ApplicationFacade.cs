using System.Diagnostics.CodeAnalysis;

namespace Zodireru.Mvc;

/// <summary>
/// The one place where the application's long-lived objects are registered and found, by the type they were registered
/// under. Main thread only.
/// </summary>
public static class ApplicationFacade
{
    private const string KeyNotFound = "The given key was not present in the dictionary.";

    private static IServiceProvider? _serviceProvider;

    // The order of updates is that of these maps' entries: as registered, and a vacated place is taken again, the latest first.
    private static readonly Dictionary<Type, IController> Controllers = [];
    private static readonly List<IController> CachedControllerList = [];

    private static readonly Dictionary<Type, IEventBus> EventBuses = [];
    private static readonly Dictionary<Type, IManager> Managers = [];
    private static readonly List<IManager> CachedManagerList = [];
    private static readonly Dictionary<Type, IModel> Models = [];
    private static readonly Dictionary<Type, object> Resources = [];

    /// <summary>
    /// Updates every controller, then every manager. What is registered meanwhile has its first update in the next frame;
    /// what is removed meanwhile still has its last one in this.
    /// </summary>
    public static void Update()
    {
        VisitAll(Controllers, CachedControllerList, static controller => controller.Update());
        VisitAll(Managers, CachedManagerList, static manager => manager.Update());
    }

    public static void ClearAll()
    {
        ClearAllEventBuses();
        ClearAllControllers();
        ClearAllManagers();
        ClearAllModels();
        ClearAllResources();
    }

    /// <summary>Replaces the provider that <see cref="GetService{T}"/> asks; it survives a restart.</summary>
    public static void BindServiceProvider(IServiceProvider? provider) => _serviceProvider = provider;

    public static IServiceProvider? GetServiceProvider() => _serviceProvider;

    /// <summary>The provider's service of this very type, or nothing when it serves none.</summary>
    public static T? GetService<T>() where T : class
    {
        var provider = _serviceProvider
            ?? throw new InvalidOperationException($"No service provider is bound yet that could serve {typeof(T).Name}.");
        return (T?)provider.GetService(typeof(T));
    }

    private static TEntry Find<TRole, TEntry>(Dictionary<Type, TRole> registry) where TEntry : class, TRole =>
        registry.TryGetValue(typeof(TEntry), out var entry) ? (TEntry)entry! : throw new KeyNotFoundException(KeyNotFound);

    private static bool TryFind<TRole, TEntry>(Dictionary<Type, TRole> registry, [NotNullWhen(true)] out TEntry? found)
        where TEntry : class, TRole
    {
        var exists = registry.TryGetValue(typeof(TEntry), out var entry);
        found = (TEntry?)entry;
        return exists;
    }

    /// <summary>Registers the entry unless its key is taken, and returns what the key holds then.</summary>
    private static TEntry AddOrKeep<TRole, TEntry>(Dictionary<Type, TRole> registry, TEntry entry) where TEntry : class, TRole
    {
        registry.TryAdd(typeof(TEntry), entry);
        return Find<TRole, TEntry>(registry);
    }

    /// <summary>Visits a snapshot, so that the visited may register and remove others meanwhile.</summary>
    private static void VisitAll<TRole>(Dictionary<Type, TRole> registry, List<TRole> snapshot, Action<TRole> visit)
    {
        try
        {
            snapshot.AddRange(registry.Values);
            foreach (var entry in snapshot)
            {
                visit(entry);
            }
        }
        finally
        {
            snapshot.Clear();
        }
    }

    public static void RegisterController<TController>() where TController : class, IController, new() =>
        RegisterController(new TController());

    public static void RegisterController<TController, TInstance>()
        where TController : class, IController
        where TInstance : class, TController, new() => RegisterController<TController>(new TInstance());

    public static void RegisterController<TController>(TController instance) where TController : class, IController =>
        Controllers.Add(typeof(TController), instance);

    /// <summary>Disposes the controller, then removes it.</summary>
    public static void UnregisterController<TController>() where TController : class, IController
    {
        Find<IController, TController>(Controllers).Dispose();
        Controllers.Remove(typeof(TController));
    }

    /// <summary>Disposes every controller, then removes them all: each can still find everything while it is disposed.</summary>
    public static void ClearAllControllers()
    {
        VisitAll(Controllers, CachedControllerList, static controller => controller.Dispose());
        Controllers.Clear();
    }

    public static TEventBus RegisterEventBus<TEventBus>() where TEventBus : class, IEventBus, new() =>
        RegisterEventBus(new TEventBus());

    public static TInstance RegisterEventBus<TEventBus, TInstance>()
        where TEventBus : class, IEventBus
        where TInstance : class, TEventBus, new() => (TInstance)RegisterEventBus<TEventBus>(new TInstance());

    /// <summary>Registers the bus, or returns the one that is registered already.</summary>
    public static TEventBus RegisterEventBus<TEventBus>(TEventBus newInstance) where TEventBus : class, IEventBus =>
        AddOrKeep(EventBuses, newInstance);

    public static bool HasEventBus<TEventBus>() where TEventBus : class, IEventBus =>
        EventBuses.ContainsKey(typeof(TEventBus));

    public static bool TryGetEventBus<TEventBus>([NotNullWhen(true)] out TEventBus? eventBus)
        where TEventBus : class, IEventBus => TryFind(EventBuses, out eventBus);

    public static TEventBus GetEventBus<TEventBus>() where TEventBus : class, IEventBus =>
        Find<IEventBus, TEventBus>(EventBuses);

    /// <summary>Drops the bus's listeners, then removes it, if it is there.</summary>
    public static void UnregisterEventBus<TEventBus>() where TEventBus : class, IEventBus
    {
        if (TryGetEventBus<TEventBus>(out var eventBus))
        {
            eventBus.ClearEvents();
            EventBuses.Remove(typeof(TEventBus));
        }
    }

    public static void ClearAllEventBuses()
    {
        foreach (var eventBus in EventBuses.Values.ToList())
        {
            eventBus.ClearEvents();
        }

        EventBuses.Clear();
    }

    public static TManager RegisterManager<TManager>() where TManager : class, IManager, new() =>
        RegisterManager(new TManager());

    public static TInstance RegisterManager<TManager, TInstance>()
        where TManager : class, IManager
        where TInstance : class, TManager, new() => (TInstance)RegisterManager<TManager>(new TInstance());

    public static TManager RegisterManager<TManager>(TManager instance) where TManager : class, IManager
    {
        Managers.Add(typeof(TManager), instance);
        return instance;
    }

    public static bool HasManager<TManager>() where TManager : class, IManager => Managers.ContainsKey(typeof(TManager));

    public static bool TryGetManager<TManager>([NotNullWhen(true)] out TManager? manager) where TManager : class, IManager =>
        TryFind(Managers, out manager);

    public static TManager GetManager<TManager>() where TManager : class, IManager => Find<IManager, TManager>(Managers);

    /// <summary>Disposes the manager, then removes it.</summary>
    public static void UnregisterManager<TManager>() where TManager : class, IManager
    {
        GetManager<TManager>().Dispose();
        Managers.Remove(typeof(TManager));
    }

    /// <summary>Disposes every manager, then removes them all: each can still find everything while it is disposed.</summary>
    public static void ClearAllManagers()
    {
        VisitAll(Managers, CachedManagerList, static manager => manager.Dispose());
        Managers.Clear();
    }

    public static TModel RegisterModel<TModel>() where TModel : class, IModel, new() => RegisterModel(new TModel());

    public static TInstance RegisterModel<TModel, TInstance>()
        where TModel : class, IModel
        where TInstance : class, TModel, new() => (TInstance)RegisterModel<TModel>(new TInstance());

    public static TModel RegisterModel<TModel>(TModel instance) where TModel : class, IModel
    {
        Models.Add(typeof(TModel), instance);
        return instance;
    }

    public static bool IsRegistered<TModel>() where TModel : class, IModel => Models.ContainsKey(typeof(TModel));

    public static bool TryGetModel<TModel>([NotNullWhen(true)] out TModel? model) where TModel : class, IModel =>
        TryFind(Models, out model);

    public static TModel GetModel<TModel>() where TModel : class, IModel => Find<IModel, TModel>(Models);

    /// <summary>Clears the model, then removes it.</summary>
    public static void UnregisterModel<TModel>() where TModel : class, IModel
    {
        GetModel<TModel>().Clear();
        Models.Remove(typeof(TModel));
    }

    public static void ClearAllModels()
    {
        foreach (var model in Models.Values.ToList())
        {
            model.Clear();
        }

        Models.Clear();
    }

    public static TResource RegisterResource<TResource>() where TResource : class, new() =>
        RegisterResource(new TResource());

    public static TInstance RegisterResource<TResource, TInstance>()
        where TResource : class, IResource
        where TInstance : class, TResource, new() => (TInstance)RegisterResource<TResource>(new TInstance());

    /// <summary>Registers the resource, or returns the one that is registered already.</summary>
    public static TResource RegisterResource<TResource>(TResource instance) where TResource : class =>
        AddOrKeep(Resources, instance);

    public static bool ResourceExist<TResource>() where TResource : class => Resources.ContainsKey(typeof(TResource));

    public static TResource GetResource<TResource>() where TResource : class => Find<object, TResource>(Resources);

    public static void UnregisterResource<TResource>() where TResource : class => Resources.Remove(typeof(TResource));

    public static void ClearAllResources() => Resources.Clear();
}
