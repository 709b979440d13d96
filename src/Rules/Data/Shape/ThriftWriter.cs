/*
 * Turns typed values into big-endian Thrift binary in a growing memory buffer, in the layout that
 * ThriftReader reads back. A struct takes BeginStruct, then BeginField and the matching Write for
 * each field, then EndStruct. After BeginList or BeginMap the caller must write as many elements
 * or pairs as it announced, because the writer doesn't count them.
 */
using System.Buffers;
using System.Buffers.Binary;
using System.Text;

namespace Kelvar.Data;

/// <summary>Writes the Thrift binary protocol into memory.</summary>
public sealed class ThriftWriter
{
    private readonly ArrayBufferWriter<byte> _bytes = new();
    private int _depth;

    public byte[] ToArray() => _bytes.WrittenSpan.ToArray();

    public void BeginStruct()
    {
        // Shares the reader's limit, so that structs nested 65 deep fail here and not when they
        // are read back.
        if (++_depth > ThriftReader.MaxDepth)
        {
            throw new ThriftException($"The record nests more than {ThriftReader.MaxDepth} levels deep.");
        }
    }

    public void EndStruct()
    {
        _depth--;
        // ReadField takes this byte, with no id after it, as the end of the struct.
        WriteType(ThriftType.Stop);
    }

    public void BeginField(ThriftType type, short id)
    {
        WriteType(type);
        Write(id);
    }

    public void BeginList(ThriftType elements, int count)
    {
        WriteType(elements);
        Write(count);
    }

    public void BeginMap(ThriftType keys, ThriftType values, int count)
    {
        WriteType(keys);
        WriteType(values);
        Write(count);
    }

    public void Write(bool value) => WriteByte(value ? (byte)1 : (byte)0);

    public void Write(short value)
    {
        BinaryPrimitives.WriteInt16BigEndian(_bytes.GetSpan(sizeof(short)), value);
        _bytes.Advance(sizeof(short));
    }

    public void Write(int value)
    {
        BinaryPrimitives.WriteInt32BigEndian(_bytes.GetSpan(sizeof(int)), value);
        _bytes.Advance(sizeof(int));
    }

    public void Write(double value)
    {
        BinaryPrimitives.WriteDoubleBigEndian(_bytes.GetSpan(sizeof(double)), value);
        _bytes.Advance(sizeof(double));
    }

    public void Write(string value)
    {
        // The length counts bytes, not characters: "é" is announced as 2.
        Write(Encoding.UTF8.GetByteCount(value));
        Encoding.UTF8.GetBytes(value, _bytes);
    }

    private void WriteType(ThriftType type) => WriteByte((byte)type);

    private void WriteByte(byte value)
    {
        _bytes.GetSpan(1)[0] = value;
        _bytes.Advance(1);
    }
}
