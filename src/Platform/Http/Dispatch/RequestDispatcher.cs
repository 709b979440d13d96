/*
 * Finds the manager for a request's route, sends through it under a time limit, and turns
 * cancellations into errors. InitializeSubscriberPool must come first, then
 * InitializeSubscriberAsync for managers that need preparing; sends without a pool throw. All
 * methods share the one pool field, which is swapped whole at each login.
 */
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IRequestDispatcher))]
[Service(typeof(IRequestDispatcherUpdater))]
[method: Inject]
public sealed class RequestDispatcher(
    INetworkBehaviorInformation behavior, IServiceProvider services, IDisabledServices disabledServices, TimeProvider clock)
    : IRequestDispatcher, IRequestDispatcherUpdater, IDisposable
{
    /// <summary>
    /// Reading attributes by reflection is done once per request class. They belong to the class
    /// and not to a login, so they outlast a change of pool.
    /// </summary>
    private readonly ConcurrentDictionary<Type, Attribute[]> _requestsAttribute = new();
    private volatile SubscriberPool? _pool;

    /// <summary>
    /// Returns a new list, so callers can change it without touching the pool.
    /// </summary>
    public List<ISubscriber> GetSubscribers() =>
        [.. _pool?.All ?? throw new InvalidOperationException("The RequestDispatcher was not initialized.")];

    public bool TryGetSubscriberForRoute(IRoute route, [NotNullWhen(true)] out ISubscriber? subscriber) =>
        (subscriber = _pool?.Find(route)) != null;

    /// <summary>
    /// Compares exact types: asking for a base class or an interface finds nothing.
    /// </summary>
    public bool TryGetSubscriber(Type subscriberType, [NotNullWhen(true)] out ISubscriber? subscriber) =>
        (subscriber = _pool?.All.FirstOrDefault(manager => manager.GetType() == subscriberType)) != null;

    public async Task<(TResponse? Response, IRequestError? Error)> SendAsync<TResponse>(
        IRequest<TResponse> request, RateLimitCallback? rateLimiterCallback, CancellationToken cancellation, TimeSpan? timeout, TimeSpan? timeToLive)
        where TResponse : class, IResponse
    {
        ArgumentNullException.ThrowIfNull(request);
        // Read once, so that a login during the send cannot switch pools between the check and the
        // search.
        var pool = _pool ?? throw new InvalidOperationException("The RequestDispatcher was not initialized");
        var route = request.Route ?? throw new ArgumentException("The request doesn't have a route.", nameof(request));
        // A disabled service is answered before a manager is sought. Routes with a null or empty
        // key skip this check.
        if (route.Key is { Length: > 0 } key && disabledServices.IsDisabled(key))
        {
            return (null, new RequestError(null, request, RequestErrorReason.Disabled, $"The service \"{key}\" is disabled."));
        }

        var manager = pool.Find(route) ?? throw new InvalidOperationException("Couldn't find a request manager associated with the route.");
        var attributes = _requestsAttribute.GetOrAdd(request.GetType(), Attribute.GetCustomAttributes);
        // The time limit has its own source, apart from the linked one, so that the catch below
        // can tell it from the caller's cancellation.
        using var life = StartLife(timeToLive ?? behavior.HttpTimeToLive);
        using var linked = CancellationTokenSource.CreateLinkedTokenSource(life.Token, cancellation);
        try
        {
            return await manager.SendAsync(request, rateLimiterCallback, attributes, linked.Token, timeout ?? behavior.HttpTimeout)
                .ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            // If the limit and the caller both cancelled, the time to live is reported, since it
            // is asked first.
            return (null, life.IsCancellationRequested
                ? new RequestError(manager.GetType(), request, RequestErrorReason.TimeToLive, "Aborted by time to live.")
                : new RequestError(manager.GetType(), request, RequestErrorReason.Canceled, "Canceled externally."));
        }
    }

    /// <summary>The managers of the last login go, and their cookies and limits with them.</summary>
    public void InitializeSubscriberPool(IReadOnlyList<ServiceInformation> servicesToAdd)
    {
        ArgumentNullException.ThrowIfNull(servicesToAdd);
        // The new pool is built before the exchange, so if its constructor throws, the old one
        // stays in use.
        Interlocked.Exchange(ref _pool, new SubscriberPool(servicesToAdd, services))?.Dispose();
    }

    public Task InitializeSubscriberAsync(Predicate<ISubscriber> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        // Managers that are not IInitializable are passed over.
        return Task.WhenAll(GetSubscribers().FindAll(predicate).OfType<IInitializable>().Select(static manager => manager.InitializeAsync()));
    }

    public void Dispose()
    {
        Interlocked.Exchange(ref _pool, null)?.Dispose();
        _requestsAttribute.Clear();
    }

    /// <summary>
    /// TimeSpan.MaxValue counts as no limit, because a CancellationTokenSource refuses so long a
    /// delay.
    /// </summary>
    private CancellationTokenSource StartLife(TimeSpan? timeToLive) =>
        timeToLive is { } limit && limit != TimeSpan.MaxValue ? new CancellationTokenSource(limit, clock) : new CancellationTokenSource();
}
