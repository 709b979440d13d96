using System.Buffers;
using System.Buffers.Binary;
using Ombrel.Polyfill;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Writes big-endian values into a borrowed buffer that grows; disposing it gives the buffer back.</summary>
public sealed class SfcWriter : IDisposable
{
    private const int InitialCapacity = 256;
    private const int CountSize = 2;

    private byte[] _buffer = ArrayPool<byte>.Shared.Rent(InitialCapacity);

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Written => _buffer.AsSpan(0, Length);

    internal byte[] Buffer => _buffer;

    public void Add(bool value) => Take(1)[0] = value ? (byte)1 : (byte)0;

    public void Add(byte value) => Take(1)[0] = value;

    public void Add(DataType tag) => Add((byte)tag);

    public void Add(short value) => BinaryPrimitives.WriteInt16BigEndian(Take(sizeof(short)), value);

    public void Add(int value) => BinaryPrimitives.WriteInt32BigEndian(Take(sizeof(int)), value);

    public void Add(long value) => BinaryPrimitives.WriteInt64BigEndian(Take(sizeof(long)), value);

    public void Add(string text)
    {
        var size = EncodingPolyfill.UTF8NoBom.GetByteCount(text);
        AddLength(size);
        EncodingPolyfill.UTF8NoBom.GetBytes(text, Take(size));
    }

    public void Add(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Take(bytes.Length));

    public void AddLength(int length)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, ushort.MaxValue);
        BinaryPrimitives.WriteUInt16BigEndian(Take(CountSize), (ushort)length);
    }

    public void Dispose()
    {
        var buffer = _buffer;
        _buffer = [];
        Length = 0;
        if (buffer.Length > 0)
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    /// <summary>Leaves room for a count that is known only after what it counts.</summary>
    internal int ReserveCount()
    {
        Take(CountSize);
        return Length - CountSize;
    }

    internal void FillCount(int at, int length)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, ushort.MaxValue);
        BinaryPrimitives.WriteUInt16BigEndian(_buffer.AsSpan(at), (ushort)length);
    }

    /// <summary>The next bytes of the buffer, to be filled by the caller.</summary>
    internal Span<byte> Take(int size)
    {
        if (_buffer.Length - Length < size)
        {
            Grow(size);
        }

        Length += size;
        return _buffer.AsSpan(Length - size, size);
    }

    private void Grow(int size)
    {
        var larger = ArrayPool<byte>.Shared.Rent(Math.Max(_buffer.Length * 2, Length + size));
        Written.CopyTo(larger);
        ArrayPool<byte>.Shared.Return(_buffer);
        _buffer = larger;
    }
}
