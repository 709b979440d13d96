namespace OmbrelNet.Framework.Implementation;

/// <summary>An open connection on which whole messages travel.</summary>
internal sealed class SfcChannel(IConnection connection, ProtocolEvents events)
{
    private readonly SfcFrameReader _reader = new(connection);

    /// <summary>Greets the server. Any message that can be read will do for an answer.</summary>
    public async Task ShakeHandsAsync(CancellationToken token)
    {
        try
        {
            using (ConnectionStream.RegisterCancellation(connection, token))
            {
                await WriteAsync(new Packet { Payload = new HandshakeRequest() }).ConfigureAwait(false);
                var answer = await ReadAsync().ConfigureAwait(false);
                SfcSerializer.DeserializeResponse(answer.Span);
            }
        }
        catch (AlreadyExistingCommandException error)
        {
            throw new HandshakeTypeInitializationException("Error with GameServerTypeAttribute.", error);
        }
        catch (Exception error)
        {
            throw new HandshakeException("Error with handshake.", error);
        }
    }

    /// <summary>The content of the next message, valid until the next call.</summary>
    public ValueTask<ReadOnlyMemory<byte>> ReadAsync() => _reader.ReadAsync();

    public async Task WriteAsync(Packet packet)
    {
        using var frame = new SfcFrame(packet, enumToLower: true);
        events.Sent(packet, frame.Payload);
        await frame.WriteToAsync(connection).ConfigureAwait(false);
    }

    public async void Close(CloseType type)
    {
        try
        {
            await connection.CloseAsync(type).ConfigureAwait(false);
        }
        catch (Exception)
        {
            // It has ended by itself.
        }
    }
}
