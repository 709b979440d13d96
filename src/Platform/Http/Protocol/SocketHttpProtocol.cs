using System.Net.Http;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Web requests over the runtime's own client.</summary>
[Service(typeof(IHttpProtocol))]
[method: Inject]
public sealed class SocketHttpProtocol(IUserAgentProvider userAgent, IDebugEventMediator mediator, TimeProvider clock)
    : IHttpProtocol, IDisposable
{
    private const string UserAgentHeader = "User-Agent";

    // Cookies are kept by whoever wants them: a second store in here would send them twice.
    private readonly HttpClient _client = new(new SocketsHttpHandler { UseCookies = false });

    public async Task<RawHttpResponse> SendAsync(RawHttpRequest request, CancellationToken cancellation, TimeSpan? timeout)
    {
        using var message = MakeRequest(request);
        using var silence = timeout is { } limit ? new SilenceLimit(limit, clock, cancellation) : null;
        var events = new HttpEvents(mediator, clock, request);
        events.Sending(timeout);
        try
        {
            return await ExchangeAsync(message, silence, events, request, cancellation).ConfigureAwait(false);
        }
        catch (OperationCanceledException error) when (!cancellation.IsCancellationRequested && timeout is { } passed)
        {
            throw new TimeoutException(FormattableString.Invariant(
                $"Request \"{NameOf(request)}\" timed out after {passed.TotalSeconds:0.##} seconds."), error);
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            throw new NetworkException($"Failed to send request \"{NameOf(request)}\": {error.Message}", error);
        }
    }

    public void Dispose() => _client.Dispose();

    /// <summary>Leaves the query out: it may hold what belongs into no log.</summary>
    private static string NameOf(RawHttpRequest request) => $"{request.Method.ToWireName()} {request.Url.Split('?')[0]}";

    private async Task<RawHttpResponse> ExchangeAsync(
        HttpRequestMessage message, SilenceLimit? silence, HttpEvents events, RawHttpRequest request, CancellationToken cancellation)
    {
        var effective = silence?.Token ?? cancellation;
        using var answer = await _client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, effective).ConfigureAwait(false);
        var headersTime = MonotonicTime.Read(clock);
        var stream = await answer.Content.ReadAsStreamAsync(effective).ConfigureAwait(false);
        CheckSize(answer.Content.Headers.ContentLength ?? 0, request.SizeLimit);
        var body = new MemoryStream((int)(answer.Content.Headers.ContentLength ?? 0));
        await CopyAsync(stream, body, silence, request, effective).ConfigureAwait(false);
        var response = new RawHttpResponse
        {
            ResponseCode = (long)answer.StatusCode,
            Headers = answer.Headers.Concat(answer.Content.Headers).ToDictionary(header => header.Key, header => header.Value.First()),
            HeadersTime = headersTime,
            Response = body.Length == body.Capacity ? body.GetBuffer() : body.ToArray(),
            ResponseTime = MonotonicTime.Read(clock),
        };
        events.Received(response);
        return response;
    }

    private static async Task CopyAsync(Stream from, Stream to, SilenceLimit? silence, RawHttpRequest request, CancellationToken cancellation)
    {
        const int BlockSize = 81920;
        var block = new byte[BlockSize];
        int size;
        do
        {
            silence?.Restart();
            size = await from.ReadAsync(block, cancellation).ConfigureAwait(false);
            CheckSize(to.Length + size, request.SizeLimit);
            to.Write(block, 0, size);
            request.Progress?.Invoke(to.Length);
        }
        while (size > 0);
    }

    private static void CheckSize(long size, int? limit)
    {
        if (size > limit)
        {
            throw new InvalidDataException($"the answer is larger than {limit} bytes.");
        }
    }

    private HttpRequestMessage MakeRequest(RawHttpRequest request)
    {
        var method = request.Method is HttpMethod.Get or HttpMethod.Put or HttpMethod.Post or HttpMethod.Delete
            ? new System.Net.Http.HttpMethod(request.Method.ToWireName())
            : throw new NotSupportedException("Unsupported HTTP method.");
        var message = new HttpRequestMessage(method, request.Url)
        {
            Content = request.Body is { Length: > 0 } body ? new ByteArrayContent(body) : null,
        };
        if (request.Headers?.ContainsKey(UserAgentHeader) != true)
        {
            message.Headers.TryAddWithoutValidation(UserAgentHeader, userAgent.UserAgent);
        }

        foreach (var (name, value) in request.Headers ?? new Dictionary<string, string>())
        {
            // What describes the content belongs to it, and is dropped where there is none.
            if (!message.Headers.TryAddWithoutValidation(name, value))
            {
                message.Content?.Headers.TryAddWithoutValidation(name, value);
            }
        }

        return message;
    }
}
