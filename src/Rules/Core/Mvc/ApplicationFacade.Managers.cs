using System.Diagnostics.CodeAnalysis;

namespace Zodireru.Mvc;

public static partial class ApplicationFacade
{
    private static readonly Dictionary<Type, IManager> Managers = [];
    private static readonly List<IManager> CachedManagerList = [];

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
}
