using System.Buffers.Binary;

namespace OmbrelNet.Framework.Implementation;

/// <summary>A message ready to be sent, with the few bytes before it that tell its length. Its buffer is borrowed.</summary>
public sealed class SfcFrame : IDisposable
{
    /// <summary>No peer has to believe in more than this.</summary>
    public const int LargestPayload = 1 << 24;

    private const byte SmallHeader = 0x80;
    private const byte LargeHeader = 0x88;
    private const byte LargeFlag = 0x08;
    private const int SmallHeaderSize = 1 + sizeof(ushort);
    private const int LargeHeaderSize = 1 + sizeof(int);

    private readonly SfcWriter _writer = new();
    private readonly int _unused;

    public SfcFrame(Packet packet, bool enumToLower)
    {
        _writer.Take(LargeHeaderSize);
        SfcSerializer.Serialize(_writer, packet, enumToLower);
        var length = _writer.Length - LargeHeaderSize;
        if (length > LargestPayload)
        {
            throw new InvalidOperationException($"A message of {length} bytes is too large to be sent: {LargestPayload} are allowed.");
        }

        var header = _writer.Buffer.AsSpan(0, LargeHeaderSize);
        if (length > ushort.MaxValue)
        {
            header[0] = LargeHeader;
            BinaryPrimitives.WriteInt32BigEndian(header[1..], length);
        }
        else
        {
            _unused = LargeHeaderSize - SmallHeaderSize;
            header[_unused] = SmallHeader;
            BinaryPrimitives.WriteUInt16BigEndian(header[(_unused + 1)..], (ushort)length);
        }
    }

    /// <summary>The message without its header.</summary>
    public ReadOnlySpan<byte> Payload => _writer.Written[LargeHeaderSize..];

    public Task WriteToAsync(IConnection connection) =>
        connection.WriteAsync(_writer.Buffer, _unused, _writer.Length - _unused, required: -1);

    public void Dispose() => _writer.Dispose();

    /// <summary>Reads the sizes of header and content. False when more bytes are needed for that.</summary>
    public static bool TryReadHeader(ReadOnlySpan<byte> data, out int headerSize, out int payloadSize)
    {
        payloadSize = 0;
        headerSize = data.Length > 0 && (data[0] & LargeFlag) != 0 ? LargeHeaderSize : SmallHeaderSize;
        if (data.Length < headerSize)
        {
            return false;
        }

        var length = headerSize == LargeHeaderSize
            ? BinaryPrimitives.ReadUInt32BigEndian(data[1..])
            : BinaryPrimitives.ReadUInt16BigEndian(data[1..]);
        if (length > LargestPayload)
        {
            throw new OverflowException($"Received a packet of {length} bytes. Packet sizes are limited to {LargestPayload} bytes.");
        }

        payloadSize = (int)length;
        return true;
    }
}
