using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Kelvar.Game.Tests.Village;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.Game.Tests.Backend;

/// <summary>Stands between the game and its server, and shows a test every message of the server before the game gets it.</summary>
internal sealed class TamperingWire : IDisposable
{
    private const byte ShortFrame = 0x80;
    private const byte LongFrame = 0x88;

    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);

    /// <summary>Gets the id of the command and its reply, which it may change. Called on another thread.</summary>
    public Action<string, GameServerMap>? OnReply { get; set; }

    /// <summary>Says by its id whether a reply or an event never reaches the game. Called on another thread.</summary>
    public Func<string, bool>? Loses { get; set; }

    /// <summary>Leads a game that hasn't started yet through this wire.</summary>
    public void Attach(Core.TestGame game)
    {
        _listener.Start();
        ConfigurationOverrides.Set("GameServerPort", ((IPEndPoint)_listener.LocalEndpoint).Port);
        _ = Task.Run(() => Cable.UntilBrokenAsync(AcceptAsync(game.Services.GameServer.Port)));
    }

    public void Dispose() => _listener.Dispose();

    private async Task AcceptAsync(int serverPort)
    {
        while (true)
        {
            _ = Cable.UntilBrokenAsync(RelayAsync(await _listener.AcceptTcpClientAsync(), serverPort));
        }
    }

    private async Task RelayAsync(TcpClient accepted, int serverPort)
    {
        using var game = accepted;
        using var server = new TcpClient { NoDelay = game.NoDelay = true };
        await server.ConnectAsync(IPAddress.Loopback, serverPort);
        await Task.WhenAny(
            Cable.UntilBrokenAsync(game.GetStream().CopyToAsync(server.GetStream())), Cable.UntilBrokenAsync(PassRepliesAsync(server.GetStream(), game.GetStream())));
    }

    private async Task PassRepliesAsync(Stream server, Stream game)
    {
        while (true)
        {
            var header = new byte[1 + sizeof(int)];
            await server.ReadExactlyAsync(header.AsMemory(0, 1));
            await server.ReadExactlyAsync(header.AsMemory(header[0] == ShortFrame ? 1 + sizeof(short) : 1));
            var message = new byte[BinaryPrimitives.ReadInt32BigEndian(header.AsSpan(1))];
            await server.ReadExactlyAsync(message);

            message = Tamper(message);
            if (message == null)
            {
                continue;
            }

            header[0] = LongFrame;
            BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(1), message.Length);
            await game.WriteAsync((byte[])[.. header, .. message]);
        }
    }

    private byte[]? Tamper(byte[] message)
    {
        var reader = new SfcReader(message);
        var packet = (GameServerMap)SfcSerializer.DeserializeValue(ref reader)!;
        var command = (GameServerMap)packet["p"]!;
        if (Loses?.Invoke((string)command["c"]!) == true)
        {
            return null;
        }

        OnReply?.Invoke((string)command["c"]!, (GameServerMap)command["p"]!);
        using var writer = new SfcWriter();
        SfcSerializer.Serialize(writer, packet, enumToLower: false);
        return writer.Written.ToArray();
    }
}
