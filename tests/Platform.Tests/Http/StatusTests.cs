/*
 * Runs the Status task against the test server or a bare TCP listener and checks how it ends.
 * LoginTest supplies the client and drives it, and the RootUrl override, set before Status is
 * fetched, leads to the listener. Error is read through a cast to the library's own Task, because
 * the plain name Task stands for the .NET one here.
 */
using System.Net;
using System.Net.Sockets;
using Kelvar.Platform.Tests.Auth;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace Kelvar.Platform.Tests.Http;

public sealed class StatusTests : IDisposable
{
    private readonly LoginTest _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void The_token_travels_in_the_address_and_is_seen_in_no_event()
    {
        _test.Client.Get<ISfcTokenUpdater>().Set("secret-token");
        var events = new System.Collections.Concurrent.ConcurrentQueue<DebugEvent>();
        _test.Client.Get<IDebugEventMediator>().Event += DebugEventDelegateExtensions.MakeSynchronous(events.Enqueue);

        _test.Run(_test.Client.Get<Status>().Run());

        Assert.Equal("127.0.0.1", _test.Client.Get<StatusInfo>().Info!.Fqdn);
        Assert.EndsWith("&platform=unused&token=secret-token", _test.Client.Get<Status>().Url);
        // Without an event the next check would pass and prove nothing.
        Assert.NotEmpty(events);
        // The headers are searched in addition to the text of the event.
        Assert.DoesNotContain(events, debugEvent => $"{debugEvent}{Headers(debugEvent)}".Contains("secret-token"));

        static string Headers(DebugEvent debugEvent) => debugEvent is HttpRequestEvent request ? string.Join(' ', request.Headers) : "";
    }

    [Theory]
    [InlineData("503 Busy", "", "HTTP/1.1 503")]
    [InlineData("200 OK", """{"Status":false,"Message":"cleaning"}""", "Server is offline with reason: cleaning")]
    [InlineData("200 OK", """{"Status":true,"State":"RETIRED"}""", "has been retired.")]
    [InlineData("", "", "does not answer.")]
    public void Each_failure_says_what_is_wrong(string state, string body, string message)
    {
        // Port 0 lets the system choose a free port, which LocalEndpoint shows only after Start.
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var serving = Task.Run(async () =>
        {
            using var client = await server.AcceptTcpClientAsync();
            server.Stop();
            // Returning disposes the client, which closes the connection without an answer. This
            // is the case that expects "does not answer."
            if (state == "")
            {
                return;
            }

            await client.GetStream().ReadAtLeastAsync(new byte[4096], 1);
            // The length counts characters, which equals the bytes sent only as long as the bodies
            // are plain ASCII.
            var answer = $"HTTP/1.1 {state}\r\nContent-Length: {body.Length}\r\n\r\n{body}";
            await client.GetStream().WriteAsync(System.Text.Encoding.ASCII.GetBytes(answer));
        });
        ConfigurationOverrides.Set("RootUrl", $"http://{server.LocalEndpoint}/");
        var status = _test.Client.Get<Status>();

        _test.Run(status.Run());

        // Only the end of the first line is compared, so the text before it and any further lines
        // are free to change.
        Assert.EndsWith(message, status.ErrorString.Split('\n')[0].TrimEnd());
        Assert.IsAssignableFrom<StatusException>(((OmbrelNet.Utilities.Task)status).Error);
    }

    [Fact]
    public void An_address_that_is_none_is_a_fault_of_the_settings()
    {
        // Unlike the addresses in the other tests, this one has no slash at the end.
        ConfigurationOverrides.Set("RootUrl", "http://127.0.0.1:80");
        var status = _test.Client.Get<Status>();

        _test.Run(status.Run());

        Assert.IsType<StatusConfigurationException>(((OmbrelNet.Utilities.Task)status).Error);
    }

    [Fact]
    public void A_server_that_says_nothing_ends_the_check()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        ConfigurationOverrides.Set("RootUrl", $"http://{server.LocalEndpoint}/");
        var status = _test.Client.Get<Status>();
        var hasEnded = _test.Start(status.Run());

        // The system completes the connection although nobody accepts it, so Pending turns true
        // and no answer follows. The 16 seconds are run only then, so that the time-out hits a
        // check that is already waiting.
        _test.WaitUntil(() => server.Pending());
        _test.Client.Stage.Run(frames: 2, seconds: 16);
        _test.WaitUntil(hasEnded);

        Assert.IsType<TaskTimeoutException>(((OmbrelNet.Utilities.Task)status).Error);
    }
}
