using System.Buffers.Binary;
using Ombrel.Polyfill;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Reads big-endian values from bytes that it does not own. Data that ends too early is an error.</summary>
public ref struct SfcReader(ReadOnlySpan<byte> data)
{
    private ReadOnlySpan<byte> _rest = data;

    public readonly int Remaining => _rest.Length;

    public byte ReadByte() => Take(1)[0];

    public bool ReadBoolean() => ReadByte() != 0;

    public short ReadInt16() => BinaryPrimitives.ReadInt16BigEndian(Take(sizeof(short)));

    public int ReadInt32() => BinaryPrimitives.ReadInt32BigEndian(Take(sizeof(int)));

    public long ReadInt64() => BinaryPrimitives.ReadInt64BigEndian(Take(sizeof(long)));

    public int ReadLength() => BinaryPrimitives.ReadUInt16BigEndian(Take(sizeof(ushort)));

    public string ReadString() => EncodingPolyfill.UTF8NoBom.GetString(Take(ReadLength()));

    /// <summary>Reads the key of an entry, without making a new text for those that records use.</summary>
    internal string ReadKey() => WireKeys.ToText(Take(ReadLength()));

    private ReadOnlySpan<byte> Take(int size)
    {
        if (_rest.Length < size)
        {
            throw new EndOfStreamException($"The data ends {size - _rest.Length} bytes too early.");
        }

        var taken = _rest[..size];
        _rest = _rest[size..];
        return taken;
    }
}
