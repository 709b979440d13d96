/*
 * Sends a typed request down a chain of connection handlers and brings back a response, an error,
 * or both. The public SendAsync wraps the request in a numbered instruction and passes it to the
 * inherited SendAsync, which runs the chain. Exceptions and error status codes from there become a
 * RequestError, except those that IsReported lets through to the caller.
 */
using System.Reflection;

namespace OmbrelNet.Framework;

/// <summary>The head of a chain, which each kind of manager builds behind itself. Makes a value of every way in which a send fails.</summary>
public abstract class HttpRequestManager(IBuildInformation buildInformation, IRoute route) : HttpConnectionDecorator, ISubscriber
{
    private int _sequenceId;

    public IRoute Route { get; } = route ?? throw new ArgumentNullException(nameof(route));

    public static RequestFlags SetupFlags(IReadOnlyList<Attribute?> requestAttributes) => requestAttributes.ToFlags() | RequestFlags.ConnectedSend;

    /// <summary>
    /// TimeoutException is tested by type because a platform class cannot carry
    /// RequestErrorAttribute. Other exceptions are judged by that attribute, also when a base class
    /// bears it, and by Unknown without it.
    /// </summary>
    public static RequestErrorReason GetRequestErrorReason(Exception exception) => exception is TimeoutException
        ? RequestErrorReason.Timeout
        : exception.GetType().GetCustomAttribute<RequestErrorAttribute>(inherit: true)?.Reason ?? RequestErrorReason.Unknown;

    public async Task<(TResponse? Response, IRequestError? Error)> SendAsync<TResponse>(
        IRequest<TResponse> request,
        RateLimitCallback? rateLimitedCallback,
        IReadOnlyList<Attribute> requestAttributes,
        CancellationToken cancellation,
        TimeSpan? timeout)
        where TResponse : class, IResponse
    {
        var httpRequest = request as IHttpRequest
            ?? throw new InvalidCastException($"The request \"{request.GetType().Name}\" does not inherit from IHttpRequest.");
        // Sends may overlap, so the number is raised atomically; the first instruction gets 1.
        var instruction = new RequestInstruction(Interlocked.Increment(ref _sequenceId), httpRequest, typeof(TResponse))
        {
            Timeout = timeout,
            RateLimitCallback = rateLimitedCallback,
            AdditionalFlags = SetupFlags(requestAttributes),
        };

        ResponseInstruction answer;
        try
        {
            answer = await SendAsync(instruction, cancellation, null).ConfigureAwait(false);
        }
        catch (Exception error) when (IsReported(error))
        {
            // A response that was parsed before the failure is still handed over, or null if it is
            // of another type.
            var response = (error as ParsedResponseException)?.Response as TResponse;
            return (response, new RequestError(GetType(), request, GetRequestErrorReason(error), error));
        }

        // A null reason means success. With an error status the body may be of another type and
        // then becomes null, while on success a wrong type throws.
        return HttpError.ParseStatusCode(answer.ResponseCode) is { } reason
            ? (answer.Response as TResponse,
                new RequestError(GetType(), request, new HttpError(answer.ResponseCode, reason, answer.ErrorMessage, answer.ErrorCode)))
            : ((TResponse?)answer.Response, null);
    }

    /// <summary>Only the dispatcher knows why a send was cancelled; and developers want to stumble over what nobody has foreseen.</summary>
    private bool IsReported(Exception error) =>
        error is not OperationCanceledException && !(buildInformation.IsDevelopment && GetRequestErrorReason(error) == RequestErrorReason.Unknown);
}
