using System.Diagnostics.CodeAnalysis;

namespace OmbrelNet.Framework;

/// <summary>
/// Hands each web request to the manager of its route. What goes wrong on the way comes back as a value, beside an answer
/// that may be there all the same. There are no managers before the login.
/// </summary>
public interface IRequestDispatcher
{
    List<ISubscriber> GetSubscribers();

    bool TryGetSubscriberForRoute(IRoute route, [NotNullWhen(true)] out ISubscriber? subscriber);

    bool TryGetSubscriber(Type subscriberType, [NotNullWhen(true)] out ISubscriber? subscriber);

    /// <param name="timeout">How long the server may keep silent; none for the configured time.</param>
    /// <param name="timeToLive">How long everything may take, the wait in the queue included; none for the configured time.</param>
    Task<(TResponse? Response, IRequestError? Error)> SendAsync<TResponse>(
        IRequest<TResponse> request, RateLimitCallback? rateLimiterCallback, CancellationToken cancellation, TimeSpan? timeout, TimeSpan? timeToLive)
        where TResponse : class, IResponse;
}

public static class RequestDispatcherExtensions
{
    public static Task<(TResponse? Response, IRequestError? Error)> SendAsync<TResponse>(
        this IRequestDispatcher dispatcher, IRequest<TResponse> request, CancellationToken cancellation = default)
        where TResponse : class, IResponse => dispatcher.SendAsync(request, null, cancellation, null, null);

    public static Task<(TResponse? Response, IRequestError? Error)> SendAsync<TResponse>(
        this IRequestDispatcher dispatcher, IRequest<TResponse> request, RateLimitCallback? rateLimiterCallback, TimeSpan? timeout, TimeSpan? timeToLive)
        where TResponse : class, IResponse => dispatcher.SendAsync(request, rateLimiterCallback, CancellationToken.None, timeout, timeToLive);

    public static bool TryGetSubscriber<TSubscriber>(this IRequestDispatcher dispatcher, [NotNullWhen(true)] out TSubscriber? subscriber)
        where TSubscriber : class, ISubscriber
    {
        subscriber = dispatcher.TryGetSubscriber(typeof(TSubscriber), out var found) ? (TSubscriber)found : null;
        return subscriber != null;
    }

    public static ISubscriber GetSubscriber(this IRequestDispatcher dispatcher, Type type) => dispatcher.TryGetSubscriber(type, out var found)
        ? found
        : throw new ArgumentException($"The subscriber \"{type.Name}\" was never registered.");

    public static ISubscriber GetSubscriberForRoute(this IRequestDispatcher dispatcher, IRoute route) =>
        dispatcher.TryGetSubscriberForRoute(route, out var found)
            ? found
            : throw new ArgumentException("Couldn't find a descriptor associated with the route.");
}
