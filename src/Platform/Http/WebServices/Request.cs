using System.Collections;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Any command for the web services. After <see cref="Send"/> it tells how it went.</summary>
public abstract class Request(IRoute route, HttpMethod method, string command)
{
    /// <summary>It has to wait for a time. Like the next one, this is raised on any thread.</summary>
    public event EventHandler<RateLimitedEventArgs>? OnRateLimitedEvent;

    /// <summary>It has to wait for others of its kind.</summary>
    public event EventHandler<RequestQueuedEventArgs>? OnQueuedEvent;

    public IRoute Route { get; } = route ?? throw new ArgumentNullException(nameof(route));

    public HttpMethod Method { get; } = method;

    public string Command { get; } = command ?? throw new ArgumentNullException(nameof(command));

    public ServiceType ServiceType { get; } = route.ToServiceType();

    public SendingState SendingState { get; protected set; }

    /// <summary>What went wrong, as an exception of the kind that the game knows.</summary>
    public Exception? Error { get; protected set; }

    public IRequestError? RequestError { get; protected set; }

    /// <summary>How long the server may keep silent; none for the configured time.</summary>
    public TimeSpan? TimeOut { get; set; }

    /// <summary>How long everything may take, the wait in the queue included; none for the configured time.</summary>
    public TimeSpan? TimeToLive { get; init; }

    public bool IsCancelled { get; protected set; }

    public bool IsError => Error != null;

    public bool Continue => !IsError && !IsCancelled;

    public string ErrorString => Error?.ToString() ?? "";

    /// <summary>Sends it, frame by frame. What goes wrong on the way is never thrown at the caller.</summary>
    public abstract IEnumerator Send();

    /// <summary>Ends this send, and every later one.</summary>
    public abstract void Cancel();

    /// <summary>Called when all went well, also with an answer from the cache.</summary>
    protected virtual void OnResponseReceived()
    {
    }

    protected void OnRateLimited(LimitState state, IRequestInformation information)
    {
        switch (state)
        {
            case LimitState.RateLimited:
                SendingState = SendingState.RateLimited;
                OnRateLimitedEvent?.Invoke(this, new RateLimitedEventArgs(information.TimeRemaining ?? TimeSpan.Zero));
                break;
            case LimitState.Queued:
                SendingState = SendingState.Queued;
                OnQueuedEvent?.Invoke(this, new RequestQueuedEventArgs(information.PreviousQueuedRequestCount));
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(state), state, "Should not happen.");
        }
    }
}
