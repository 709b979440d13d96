using System.Diagnostics.CodeAnalysis;

namespace Zodireru.Mvc;

public static partial class ApplicationFacade
{
    private static readonly Dictionary<Type, IEventBus> EventBuses = [];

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
}
