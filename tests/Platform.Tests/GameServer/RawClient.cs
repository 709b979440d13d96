using System.Net;
using System.Net.Sockets;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.Platform.Tests.GameServer;

/// <summary>A client that sends whatever it is told to, whether it is allowed or not.</summary>
public sealed class RawClient : IDisposable
{
    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    private readonly NetworkStream _stream;
    private readonly string _integrityText;
    private long _lastSequenceId;

    public RawClient(GameServerHost server)
    {
        _integrityText = server.World.IntegrityText;
        _socket.Connect(IPAddress.Loopback, server.Port);
        _stream = new NetworkStream(_socket, ownsSocket: true) { ReadTimeout = (int)Transport.Limit.TotalMilliseconds };
    }

    public string? Salt { get; set; }

    /// <summary>Takes the place of the right signature.</summary>
    public string? Signature { get; set; }

    public long NextSequenceId { set => _lastSequenceId = value - 1; }

    public void ShakeHands()
    {
        Send(new Packet { Payload = new HandshakeRequest() });
        Read();
    }

    public void LogIn(string name = "Ana")
    {
        ShakeHands();
        SendLogin(name);
        Salt = ((LoginVisitorResponse)Read()!).Salt;
    }

    public void SendLogin(string name) => Send(new LoginVisitorRequest
    {
        Name = name,
        SecretKey = "secret",
        DeviceUid = "raw",
        Device = "",
        Os = "",
        Carrier = "",
        GameVersion = "",
        OmbrelNetVersion = "",
        EngineVersion = "",
        ProtocolVersion = "",
        GameKey = "",
        SubGameKey = "",
        LanguageCode = "",
    });

    public void Send(SfcRequest request)
    {
        request.SequenceId = ++_lastSequenceId;
        request.Hash = Signature ?? SfcSignature.GenerateHash(request, Salt, _integrityText, enumToLower: true);
        Send(new Packet(new Command(request) { Name = request.Id }));
    }

    public void Send(ReadOnlySpan<byte> bytes) => _stream.Write(bytes);

    /// <summary>The record of the next message; none when it has no class.</summary>
    public object? Read()
    {
        var header = new byte[3];
        _stream.ReadExactly(header);
        SfcFrame.TryReadHeader(header, out _, out var size);
        var payload = new byte[size];
        _stream.ReadExactly(payload);
        return (SfcSerializer.DeserializeResponse(payload).Payload as Command)?.Payload;
    }

    /// <summary>Whether the server has closed the connection, whatever it has sent before.</summary>
    public bool IsClosed()
    {
        try
        {
            _stream.CopyTo(Stream.Null);
            return true;
        }
        catch (IOException error)
        {
            return error.InnerException is SocketException { SocketErrorCode: SocketError.ConnectionReset };
        }
    }

    public void Dispose() => _stream.Dispose();

    private void Send(Packet packet)
    {
        using var writer = new SfcWriter();
        SfcSerializer.Serialize(writer, packet, enumToLower: true);
        Send([0x80, (byte)(writer.Length >> 8), (byte)writer.Length, .. writer.Written]);
    }
}
