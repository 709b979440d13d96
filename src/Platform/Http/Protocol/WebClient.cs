using System.Net.Http;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Moves the bytes for both protocols. How long that may take is theirs to watch.</summary>
internal sealed class WebClient(string userAgent, TimeProvider clock) : IDisposable
{
    private const string UserAgentHeader = "User-Agent";
    private const int BlockSize = 81920;

    // Cookies are kept by whoever wants them: a second store in here would send them twice.
    private readonly HttpClient _client = new(new SocketsHttpHandler { UseCookies = false, Proxy = new ProxyToOthers() });

    public HttpRequestMessage MakeRequest(RawHttpRequest request)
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
            message.Headers.TryAddWithoutValidation(UserAgentHeader, userAgent);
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

    /// <param name="onProgress">Hears, on any thread, of every part of the answer that comes.</param>
    public async Task<RawHttpResponse> SendRequestAsync(
        HttpRequestMessage message, RawHttpRequest request, Action onProgress, CancellationToken cancellation)
    {
        using var answer = await _client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancellation).ConfigureAwait(false);
        return new RawHttpResponse
        {
            ResponseCode = (long)answer.StatusCode,
            Headers = answer.Headers.Concat(answer.Content.Headers).ToDictionary(header => header.Key, header => header.Value.First()),
            HeadersTime = MonotonicTime.Read(clock),
            Response = await ReadContentAsync(answer.Content, request, onProgress, cancellation).ConfigureAwait(false),
            ResponseTime = MonotonicTime.Read(clock),
        };
    }

    public void Dispose() => _client.Dispose();

    private static async Task<byte[]> ReadContentAsync(HttpContent content, RawHttpRequest request, Action onProgress, CancellationToken cancellation)
    {
        var declared = content.Headers.ContentLength ?? 0;
        CheckSize(declared, request.SizeLimit);
        var stream = await content.ReadAsStreamAsync(cancellation).ConfigureAwait(false);
        var body = new MemoryStream(checked((int)declared));
        var block = new byte[BlockSize];
        int size;
        onProgress();
        do
        {
            // Who hears of a part below can rely on it: the silence is measured from this part on.
            size = await stream.ReadAsync(block, cancellation).ConfigureAwait(false);
            onProgress();
            CheckSize(body.Length + size, request.SizeLimit);
            body.Write(block, 0, size);
            request.Progress?.Invoke(body.Length);
        }
        while (size > 0);

        return body.Length == body.Capacity ? body.GetBuffer() : body.ToArray();
    }

    private static void CheckSize(long size, int? limit)
    {
        if (size > limit)
        {
            throw new InvalidDataException($"the answer is larger than {limit} bytes.");
        }
    }
}
