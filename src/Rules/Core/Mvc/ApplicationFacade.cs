using System.Diagnostics.CodeAnalysis;

namespace Zodireru.Mvc;

/// <summary>
/// The one place where the application's long-lived objects are registered and found, by the type they were registered
/// under. Main thread only.
/// </summary>
public static partial class ApplicationFacade
{
    private const string KeyNotFound = "The given key was not present in the dictionary.";

    private static IServiceProvider? _serviceProvider;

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
}
