using System.Buffers.Binary;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The few bytes before every message that tell its length.</summary>
public static class SfcFrame
{
    /// <summary>No peer has to believe in more than this.</summary>
    public const int LargestPayload = 1 << 24;

    private const byte SmallHeader = 0x80;
    private const byte LargeHeader = 0x88;
    private const byte LargeFlag = 0x08;
    private const int SmallHeaderSize = 1 + sizeof(ushort);
    private const int LargeHeaderSize = 1 + sizeof(int);

    /// <summary>Writes a message with its frame. The bytes belong to the writer.</summary>
    public static ArraySegment<byte> Write(SfcWriter writer, Packet packet)
    {
        writer.Take(LargeHeaderSize);
        SfcSerializer.Serialize(writer, packet, enumToLower: true);
        var length = writer.Length - LargeHeaderSize;
        if (length > LargestPayload)
        {
            throw new InvalidOperationException($"A message of {length} bytes is too large to be sent: {LargestPayload} are allowed.");
        }

        var header = writer.Buffer.AsSpan(0, LargeHeaderSize);
        if (length > ushort.MaxValue)
        {
            header[0] = LargeHeader;
            BinaryPrimitives.WriteInt32BigEndian(header[1..], length);
            return new ArraySegment<byte>(writer.Buffer, 0, writer.Length);
        }

        const int Unused = LargeHeaderSize - SmallHeaderSize;
        header[Unused] = SmallHeader;
        BinaryPrimitives.WriteUInt16BigEndian(header[(Unused + 1)..], (ushort)length);
        return new ArraySegment<byte>(writer.Buffer, Unused, writer.Length - Unused);
    }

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
