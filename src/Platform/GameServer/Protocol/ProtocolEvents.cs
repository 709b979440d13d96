using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Tells debug tools what one connection does.</summary>
internal sealed class ProtocolEvents(IDebugEventMediator mediator, TimeProvider clock)
{
    private readonly Guid _identity = Guid.NewGuid();
    private readonly MonotonicTime _epoch = MonotonicTime.Read(clock);

    private DateTimeOffset Now => clock.GetUtcNow();

    private long Delta => (long)(MonotonicTime.Read(clock) - _epoch).TotalMilliseconds;

    public void Connecting(string hostname, ushort port) => mediator.Post(new SfcConnectEvent(Now, _identity, Delta, hostname, port));

    public void Disconnected() => mediator.Post(new SfcDisconnectEvent(Now, _identity, Delta));

    public void Sent(Packet packet, ReadOnlySpan<byte> data)
    {
        if (!mediator.IsWatched)
        {
            return;
        }

        var command = packet.Payload as Command;
        var sequenceId = (command?.Payload as SfcRequest)?.SequenceId;
        mediator.Post(new SfcPacketEvent(
            Now, _identity, Delta, Delta, Direction.Outgoing, command?.Name, sequenceId, Success: null, Show(command, data)));
    }

    public void Received(Command? command, ReadOnlySpan<byte> data)
    {
        if (!mediator.IsWatched)
        {
            return;
        }

        var reply = command?.Payload as SfcResponse;
        mediator.Post(new SfcPacketEvent(
            Now, _identity, Delta, Delta, Direction.Incoming, command?.Name, reply?.SequenceId, reply?.Ok, Show(command, data)));
    }

    private static byte[]? Show(Command? command, ReadOnlySpan<byte> data) => Secrets.AreInCommand(command?.Name) ? null : data.ToArray();
}
