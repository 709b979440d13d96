/*
 * Collects log lines, debug events, span attributes and error texts in one queue while a client
 * logs in, links Facebook and fails, then searches the queue for secrets. Ears takes the place of
 * log manager, event listener and span listener at once. Some secrets are known only after the
 * run, since the services hand them out, so everything is recorded first and checked at the end.
 * Log.Sink and Logging.Manager are static and have to be put back afterwards.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Text;
using Kelvar.Engine;
using Ombrel.Inklet;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Monitoring;
using OmbrelNet.Telemetry;
using OmbrelNet.WebServices;
using LogLevel = Ombrel.Inklet.LogLevel;

namespace Kelvar.Platform.Tests.Auth;

/// <summary>Listens to everything that people get to read while a player logs in by all means and things go wrong.</summary>
public sealed class SecrecyTests : IDisposable
{
    private const string Cookie = "crumb-of-a-cookie";
    private const string LoopToken = "key-to-the-loop";

    private readonly LoginTest _test = new(withDetour: true);
    private readonly Action<Engine.LogLevel, string> _sink = Log.Sink;
    private readonly Ears _ears = new();

    public SecrecyTests()
    {
        Logging.Manager = _ears;
        Log.Sink = (_, message) => _ears.Heard.Enqueue(message);
    }

    public void Dispose()
    {
        // The client and the services go first, so that they do not log through the restored sink
        // while they shut down.
        _test.Dispose();
        Log.Sink = _sink;
        Logging.Manager = null;
    }

    [Fact]
    public void No_secret_reaches_a_log_an_error_a_span_a_debug_event_or_an_address()
    {
        _test.UseSecureCredentials();
        ConfigurationOverrides.Set(TestUserProof.FacebookUserKey, "ana");
        // Lets the real answer through but adds a cookie, so that a response header carries a
        // secret too.
        _test.Detour.Script("rateLimiterStateEntries", context =>
        {
            context.Response.Headers.SetCookie = Cookie;
            return _test.Detour.PassOnAsync(context);
        });
        _test.Client.Get<IDebugEventMediator>().Event += DebugEventDelegateExtensions.MakeSynchronous(_ears.Hear);

        _test.LogIn();
        _test.Link<Facebook>();
        _test.Run(_test.Client.Get<Status>().Run());
        _test.Send(new GetGamerId());
        FailInEveryWay();
        using var tracers = new TracerProvider(_ears, maxAttributes: 10);
        // The address ends in ?uuid= and a value, which is cut out at the equals sign below.
        var ticket = _test.Detour.RequestsFor("accountCredential").Last().Address;
        tracers.CreateTracer("net", "1", null).StartHttp(_test.Detour.RootUrl + ticket, "GET", 0).Stop(200, "text/plain", 5);

        var visitor = _test.Client.Get<CredentialManager>().LastGetCredentials!.Response!.VisitorCredential!.SecretKey!;
        string[] lasting = [visitor, _test.Client.Get<ISfcToken>().Token!, TestUserProof.Make(LoginTest.Secret, "ana"), Cookie, LoopToken];
        // The uuid is kept apart from the lasting secrets because it does travel in an address,
        // where those are not allowed.
        string[] secrets = [.. lasting, ticket.Split('=')[1]];
        // These three show that the places with secrets were heard and masked; without them the
        // search that follows would pass on an empty queue.
        Assert.Contains(_ears.Heard, line => line.Contains("\"secretKey\":\"(hidden)\""));
        Assert.Contains(_ears.Heard, line => line.Contains("/accountCredential?uuid=(hidden): 200"));
        Assert.Contains(_ears.Heard, line => line.StartsWith("http.url=") && line.EndsWith("?uuid=(hidden)"));
        Assert.DoesNotContain(_ears.Heard, line => secrets.Any(line.Contains));

        // The status is asked with the token in its address.
        Assert.DoesNotContain(_test.Detour.Requests, request => !request.Address.StartsWith("/status/") && lasting.Any(Uri.UnescapeDataString(request.Address).Contains));
    }

    private void FailInEveryWay()
    {
        // The first body breaks off after the token, so an error that quotes its input would
        // reveal it; the second is a plain server error.
        foreach (var (status, body) in new[] { (200, $$"""{"data":{"token":"{{LoopToken}}" """), (500, "") })
        {
            _test.Detour.Answer("loopTokenRedirect", status, body);
            var request = new LoopTokenRedirect(new() { LoopToken = LoopToken }) { Header = { ["Cookie"] = Cookie } };
            _test.Send(request);
            _ears.Heard.Enqueue($"{request.Error!.Message} {request.Error} {request.RequestError}");
        }

        // The services here have no handler for this provider.
        var apple = new AddCredentialAppleRequest { UserId = "ana", RefreshToken = LoopToken };
        _test.Run(apple.Send());
        _ears.Heard.Enqueue(apple.Error!.ToString());
    }

    private sealed class Ears : ILogManager, ILoggerRegistry, ILogger, ISpanListener
    {
        public ConcurrentQueue<string> Heard { get; } = new();

        public ILoggerRegistry LoggerRegistry => this;

        public ILogger Get(string channel) => this;

        /// <summary>
        /// One object serves all channels and names, so whatever is logged through them ends up in
        /// the same queue.
        /// </summary>
        public ILogger Get(ILogger? parent, string name) => this;

        public void Log(LogLevel level, Exception? exception, object message) => Heard.Enqueue($"{message} {exception}");

        /// <summary>
        /// Spells out headers and bodies as well, since the text of an event alone might leave out
        /// the part with the secret. A missing body counts as empty.
        /// </summary>
        public void Hear(DebugEvent debugEvent) => Heard.Enqueue(debugEvent switch
        {
            HttpRequestEvent request => $"{request} {string.Join(' ', request.Headers)} {Encoding.UTF8.GetString(request.Body ?? [])}",
            HttpResponseEvent response => $"{response} {string.Join(' ', response.Headers)} {Encoding.UTF8.GetString(response.Body ?? [])}",
            SfcPacketEvent packet => $"{packet} {Encoding.UTF8.GetString(packet.Data ?? [])}",
            _ => debugEvent.ToString(),
        });

        /// <summary>
        /// Attributes are read at the start too, so a value that is replaced before the end is
        /// still heard.
        /// </summary>
        public void Start(ISpanReader span) => Stop(span);

        public void Stop(ISpanReader span)
        {
            foreach (var (key, value) in span.Attributes)
            {
                Heard.Enqueue($"{key.Value}={value}");
            }
        }

        public void Dispose()
        {
        }

        public IEnumerator<ILogger> GetEnumerator() => Enumerable.Repeat<ILogger>(this, 1).GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
