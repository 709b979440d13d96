namespace OmbrelNet.Framework.Implementation;

/// <summary>Takes whole messages out of a connection's bytes, as many with one read as have come.</summary>
public sealed class SfcFrameReader(IConnection connection)
{
    private const int UsualSize = 8192;

    private byte[] _buffer = new byte[UsualSize];
    private int _start;
    private int _end;

    private int Available => _end - _start;

    /// <summary>The content of the next message. It is valid until the next call.</summary>
    public async ValueTask<ReadOnlyMemory<byte>> ReadAsync()
    {
        if (Available == 0)
        {
            _start = _end = 0;
            _buffer = _buffer.Length > UsualSize ? new byte[UsualSize] : _buffer;
        }

        int headerSize;
        int payloadSize;
        while (!SfcFrame.TryReadHeader(_buffer.AsSpan(_start, Available), out headerSize, out payloadSize))
        {
            await FillAsync(headerSize).ConfigureAwait(false);
        }

        var size = headerSize + payloadSize;
        await FillAsync(size).ConfigureAwait(false);
        var payload = _buffer.AsMemory(_start + headerSize, payloadSize);
        _start += size;
        return payload;
    }

    /// <summary>Reads until so many bytes are there. The buffer grows with what comes, not with what was announced.</summary>
    private async ValueTask FillAsync(int size)
    {
        while (Available < size)
        {
            if (_buffer.Length - _start < size)
            {
                MakeRoom();
            }

            var room = _buffer.Length - _end;
            _end += await connection.ReadAsync(_buffer, _end, room, required: Math.Min(size - Available, room)).ConfigureAwait(false);
        }
    }

    private void MakeRoom()
    {
        var target = Available == _buffer.Length ? new byte[2 * _buffer.Length] : _buffer;
        Buffer.BlockCopy(_buffer, _start, target, 0, Available);
        _end = Available;
        _start = 0;
        _buffer = target;
    }
}
