/*
 * Creates the managers through a service provider of their own and keeps one for each route. The
 * constructor fills the dictionary through Add, which settles rivalry by priority; Find and All
 * then only read it. Disposing the pool disposes that provider.
 */
namespace OmbrelNet.Framework.Implementation;

/// <summary>The request managers of one login, by their routes.</summary>
internal sealed class SubscriberPool : IDisposable
{
    private readonly Dictionary<IRoute, (ISubscriber Manager, int Priority)> _subscribers = [];
    private readonly MasterServiceProvider _instances;

    /// <summary>Builds all of them or none.</summary>
    public SubscriberPool(IReadOnlyList<ServiceInformation> managers, IServiceProvider services)
    {
        // Each type is registered as itself; a type listed twice throws here.
        _instances = ServiceProviderFactory.Make(managers.ToDictionary(static info => info.ServiceType, static info => info.ServiceType), services);
        try
        {
            foreach (var (type, priority) in managers)
            {
                Add((ISubscriber)_instances.GetService(type)!, priority);
            }
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>
    /// Holds only the winners of their routes; a beaten manager was created but does not appear.
    /// </summary>
    public IEnumerable<ISubscriber> All => _subscribers.Values.Select(static entry => entry.Manager);

    /// <summary>
    /// The first hit among the route and its ancestors wins. A route without an entry yields a
    /// default pair, whose Manager is null.
    /// </summary>
    public ISubscriber? Find(IRoute route) =>
        route.AndAncestors().Select(above => _subscribers.GetValueOrDefault(above).Manager).FirstOrDefault(static found => found != null);

    public void Dispose() => _instances.Dispose();

    private void Add(ISubscriber manager, int priority)
    {
        var route = manager.Route ?? throw new ArgumentException($"No route has been set for the request manager \"{manager.GetType()}\".");
        // Priority 5 replaces 0, and a later 0 leaves 5 in place; a tie with the present holder
        // throws.
        if (!_subscribers.TryGetValue(route, out var rival) || rival.Priority < priority)
        {
            _subscribers[route] = (manager, priority);
        }
        else if (rival.Priority == priority)
        {
            throw new InvalidOperationException(
                $"\"{manager.GetType()}\" and \"{rival.Manager.GetType()}\" have the same priority. The priority value is \"{priority}\".");
        }
    }
}
