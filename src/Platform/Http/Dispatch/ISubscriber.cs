using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>A request manager: sends the requests of its route, and of all routes below that have no manager of their own.</summary>
public interface ISubscriber
{
    IRoute Route { get; }

    /// <param name="requestAttributes">The marks on the request's class.</param>
    Task<(TResponse? Response, IRequestError? Error)> SendAsync<TResponse>(
        IRequest<TResponse> request,
        RateLimitCallback? rateLimitedCallback,
        IReadOnlyList<Attribute> requestAttributes,
        CancellationToken cancellation,
        TimeSpan? timeout)
        where TResponse : class, IResponse;
}

/// <summary>Marks a request manager. Of several for one route, the one with the highest priority serves it.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RequestManagerAttribute(int priority = 0) : InterestingAttribute
{
    public int Priority { get; } = priority;
}
