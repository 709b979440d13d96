using Ombrel.Inklet;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <content>How the queue learns the server's limits: all of them at its start, and one with each answer.</content>
public sealed partial class SendingQueue
{
    private const int FailuresBeforePause = 3;

    private static readonly TimeSpan Pause = TimeSpan.FromMinutes(1);

    private readonly Dictionary<LimiterKey, int> _failedAttempts = [];

    /// <summary>The login waits for this, and can do without it: it has a time-out, and never fails.</summary>
    public override async Task InitializeAsync()
    {
        await base.InitializeAsync().ConfigureAwait(false);
        try
        {
            foreach (var entry in await FetchLimitsAsync().ConfigureAwait(false))
            {
                lock (_lock)
                {
                    _limiter.UpdateRequestLimit(new LimiterKey(entry.Uri, entry.RequestMethod), UnixTime.FromUnixTimestamp(entry.NextCallTimeMillis));
                }
            }
        }
        catch (Exception error)
        {
            logger?.Log(LogLevel.Warning, error, "The limits of the web services are not known; their answers will tell them.");
        }
    }

    private async Task<List<RateLimiterStateEntriesResponse>> FetchLimitsAsync()
    {
        var request = new HttpRequest<RateLimiterStateEntriesBody, Payload<RateLimiterStateEntriesResponseList>>(
            route, HttpMethod.Get, RateLimiterStateEntries.Command, null, new RateLimiterStateEntriesBody(), RequestFlags.None);
        var instruction = new RequestInstruction(0, request, typeof(HttpResponse<Payload<RateLimiterStateEntriesResponseList>>))
        {
            Timeout = behavior.HttpTimeout,
        };
        var response = await base.SendAsync(instruction, CancellationToken.None, null).ConfigureAwait(false);
        return response is { IsSuccess: true, Body: Payload<RateLimiterStateEntriesResponseList> { Data: { } limits } } ? limits.CollectionData : [];
    }

    private DateTimeOffset? DetermineNextCallTime(ResponseInstruction response, LimiterKey key) =>
        CheckStatusCode(response.ResponseCode, key)
            ?? (response.Body is IPayload payload ? UnixTime.FromUnixTimestamp(payload.NextCallTimeMillis) : null);

    /// <summary>A refusal is followed by a pause at once, a failure of the server from the third in a row.</summary>
    private DateTimeOffset? CheckStatusCode(long code, LimiterKey key)
    {
        var reason = HttpError.ParseStatusCode(code);
        var hasFailed = reason is HttpErrorReason.ServerError or HttpErrorReason.UnexpectedServerState;
        lock (_lock)
        {
            var failures = _failedAttempts[key] = hasFailed ? (_failedAttempts.GetValueOrDefault(key) + 1) % FailuresBeforePause : 0;
            return failures == 0 && reason is not (null or HttpErrorReason.Timeout) ? networkTime.GetCurrentOrDefault() + Pause : null;
        }
    }
}
