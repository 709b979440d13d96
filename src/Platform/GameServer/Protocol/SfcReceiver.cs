using OmbrelNet.GameServer;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Reads the messages of a server, one after another, until the connection ends.</summary>
internal sealed class SfcReceiver(SfcChannel channel, ProtocolEvents debugEvents)
{
    /// <summary>Gets the record of each message that has a known one.</summary>
    public required Action<object> Received { get; init; }

    /// <summary>Gets what went wrong, with the id of the request that it was about, as far as that can be told.</summary>
    public required Action<long, Exception> Failed { get; init; }

    public async Task RunAsync()
    {
        try
        {
            while (true)
            {
                var data = await channel.ReadAsync().ConfigureAwait(false);
                Read(data.Span);
            }
        }
        catch (Exception error)
        {
            Failed(SfcRequest.SequenceIdUnset, error);
        }
    }

    /// <summary>A message that cannot be read fails its own request at most; the ones after it are read all the same.</summary>
    private void Read(ReadOnlySpan<byte> data)
    {
        GameServerMap? content = null;
        try
        {
            var command = SfcSerializer.DeserializeResponse(data, out content).Payload as Command;
            debugEvents.Received(command, data);
            if (command?.Payload is { } record)
            {
                Received(record);
            }
        }
        catch (Exception error)
        {
            Failed(SequenceIdOf(content), error);
        }
    }

    private static long SequenceIdOf(GameServerMap? content) =>
        content?.GetValueOrDefault("p") is GameServerMap command
        && command.GetValueOrDefault("p") is GameServerMap record
        && record.ContainsKey("ok")
        && record.GetValueOrDefault("s") is long sequenceId
            ? sequenceId
            : SfcRequest.SequenceIdUnset;
}
