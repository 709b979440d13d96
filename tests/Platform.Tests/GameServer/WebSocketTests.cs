using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class WebSocketTests : IDisposable
{
    private const string Accepted = "HTTP/1.1 101 Switching Protocols\r\nconnection: upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Accept: {0}\r\n\r\n";

    private readonly Transport _transport = new();

    public static TheoryData<string, string> Refusals => new()
    {
        { "HTTP/1.0 101 OK\r\n\r\n", "Not an HTTP response." },
        { "HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno", "Unexpected response code; expected [101, 101], got 404." },
        { "HTTP/1.1 101 OK\r\n\r\n", "Missing value for header \"Connection\"." },
        { "HTTP/1.1 101 OK\r\nContent-Length: 0\r\n\r\n", "Missing value for header \"Connection\"." },
        { "HTTP/1.1 101 OK\r\nContent-Length: 20000000\r\n\r\n", "The HTTP response is too large." },
        { "HTTP/1.1 101 OK\r\n" + string.Concat(Enumerable.Repeat("a: b\r\n", 20_000)), "The HTTP response is too large." },
        { Accepted.Replace("upgrade", "keep-alive, Upgrade"), "Unexpected value for header \"Connection\"; expected \"Upgrade\", got \"keep-alive, Upgrade\"." },
    };

    public void Dispose() => _transport.Dispose();

    [Fact]
    public async Task Messages_of_any_size_pass_between_this_client_and_another_implementation()
    {
        var (client, stream) = await OpenAsync();
        using var server = WebSocket.CreateFromStream(stream, new WebSocketCreationOptions { IsServer = true });
        var large = new byte[200_000];
        new Random(1).NextBytes(large);

        await client.SendTextAsync("Grüße");
        Assert.Equal("Grüße", Encoding.UTF8.GetString(await ReceiveAsync(server)));
        await client.SendBinaryAsync(large);
        Assert.Equal(large, await ReceiveAsync(server));

        await server.SendAsync(large.AsMemory(0, 70_000), WebSocketMessageType.Binary, endOfMessage: false, default);
        await server.SendAsync(large.AsMemory(70_000), WebSocketMessageType.Binary, endOfMessage: true, default);
        await server.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "bye", default);
        Assert.Equal(large, ((WebSocketBinary)await client.ReceiveAsync().WaitAsync(Transport.Limit)).Data);
        Assert.Equal(new WebSocketClose(1000, "bye"), await client.ReceiveAsync().WaitAsync(Transport.Limit));

        await client.CloseAsync(force: false).WaitAsync(Transport.Limit);
        await Assert.ThrowsAsync<ObjectDisposedException>(() => client.SendTextAsync("late"));
    }

    [Theory]
    [InlineData("83 00", "Received unknown frame type 0x03.", true)]
    [InlineData("80 00", "Received continuation frame without initial data frame.", true)]
    [InlineData("01 00 82 00", "Received new data frame while expecting a continuation frame.", true)]
    [InlineData("81 01 FF", "Invalid UTF-8 sequence in text message.", true)]
    [InlineData("81 81 00 00 00 00 61", "Received masked frame from server.", false)]
    [InlineData("82 7F 00 00 00 00 80 00 00 00", "Frame size exceeds maximum allowed.", false)]
    public async Task Broken_frames_are_named(string bytes, string complaint, bool recoverable)
    {
        var (client, server) = await OpenAsync();
        await server.WriteAsync(Bytes.Of(bytes));

        var error = await Assert.ThrowsAsync<WebSocketProtocolException>(() => client.ReceiveAsync().WaitAsync(Transport.Limit));

        Assert.Equal((complaint, recoverable), (error.Message, error.Recoverable));
        if (recoverable)
        {
            await server.WriteAsync(Bytes.Of("81 01 61"));
            Assert.Equal(new WebSocketText("a"), await client.ReceiveAsync().WaitAsync(Transport.Limit));
        }
    }

    [Theory]
    [MemberData(nameof(Refusals))]
    public async Task A_server_that_speaks_something_else_is_refused(string answer, string reason)
    {
        var opening = ConnectAsync();
        var server = await _transport.AcceptAsync();
        ReadRequest(server);
        await server.WriteAsync(Encoding.ASCII.GetBytes(answer));

        var error = await Assert.ThrowsAsync<WebSocketProtocolException>(() => opening);

        Assert.Equal((1002, reason), (error.Code, error.InnerException!.Message));
    }

    private static async Task<byte[]> ReceiveAsync(WebSocket server)
    {
        var message = new MemoryStream();
        var buffer = new byte[4096];
        ValueWebSocketReceiveResult result;
        do
        {
            result = await server.ReceiveAsync(buffer.AsMemory(), default).AsTask().WaitAsync(Transport.Limit);
            message.Write(buffer, 0, result.Count);
        }
        while (!result.EndOfMessage);
        return message.ToArray();
    }

    private static string ReadRequest(Stream server)
    {
        var request = new StringBuilder();
        while (!request.ToString().EndsWith("\r\n\r\n"))
        {
            request.Append((char)server.ReadByte());
        }

        return request.ToString();
    }

    private Task<IWebSocketConnection> ConnectAsync() =>
        new WebSocketProtocol(_transport.Connections, new UserAgent(), new DebugEventMediator(), TimeProvider.System)
            .ConnectAsync($"ws://{_transport.EndPoint}/chat?room=1", null, default, null, null).WaitAsync(Transport.Limit);

    private async Task<(IWebSocketConnection Client, Stream Server)> OpenAsync()
    {
        var opening = ConnectAsync();
        var server = await _transport.AcceptAsync();
        var request = ReadRequest(server);
        Assert.StartsWith("GET /chat?room=1 HTTP/1.1\r\nHost: 127.0.0.1\r\n", request);
        Assert.EndsWith("User-Agent: test\r\n\r\n", request);
        var key = request.Split("Sec-WebSocket-Key: ")[1].Split("\r\n")[0];
        var accept = Convert.ToBase64String(SHA1.HashData(Encoding.ASCII.GetBytes(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11")));
        await server.WriteAsync(Encoding.ASCII.GetBytes(string.Format(Accepted, accept)));
        return (await opening, server);
    }

    private sealed class UserAgent : IUserAgentProvider
    {
        string IUserAgentProvider.UserAgent => "test";
    }
}
