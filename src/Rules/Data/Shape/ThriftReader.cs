using System.Buffers.Binary;
using System.Text;

namespace Kelvar.Data;

/// <summary>Reads the Thrift binary protocol from memory, in one forward pass.</summary>
public ref struct ThriftReader(ReadOnlySpan<byte> data)
{
    /// <summary>Structs may nest this deep; the protocol's published limit.</summary>
    public const int MaxDepth = 64;

    private ReadOnlySpan<byte> _rest = data;
    private int _depth;

    public void BeginStruct()
    {
        if (++_depth > MaxDepth)
        {
            throw new ThriftException($"The data nests more than {MaxDepth} levels deep.");
        }
    }

    public void EndStruct() => _depth--;

    /// <summary>Reads the next field's header; false at the end of the struct.</summary>
    public bool ReadField(out ThriftType type, out short id)
    {
        type = (ThriftType)Take(1)[0];
        id = type == ThriftType.Stop ? (short)0 : ReadInt16();
        return type != ThriftType.Stop;
    }

    public bool ReadBool() => Take(1)[0] == 1;

    public short ReadInt16() => BinaryPrimitives.ReadInt16BigEndian(Take(sizeof(short)));

    public int ReadInt32() => BinaryPrimitives.ReadInt32BigEndian(Take(sizeof(int)));

    public double ReadDouble() => BinaryPrimitives.ReadDoubleBigEndian(Take(sizeof(double)));

    public string ReadString() => Encoding.UTF8.GetString(Take(ReadInt32()));

    /// <summary>Reads a list's header and gives the number of elements.</summary>
    public int ReadListCount() => ReadCount(out _, 1);

    /// <summary>Reads a map's header and gives the number of entries.</summary>
    public int ReadMapCount() => ReadCount(out _, 2);

    /// <summary>Passes over a value of any type without building it.</summary>
    public void Skip(ThriftType type)
    {
        switch (type)
        {
            case ThriftType.Bool or ThriftType.Byte:
                Take(1);
                break;
            case ThriftType.I16:
                Take(2);
                break;
            case ThriftType.I32:
                Take(4);
                break;
            case ThriftType.Double or ThriftType.I64:
                Take(8);
                break;
            case ThriftType.String:
                Take(ReadInt32());
                break;
            case ThriftType.Struct or ThriftType.List or ThriftType.Set or ThriftType.Map:
                SkipContainer(type);
                break;
            default:
                throw new ThriftException($"The data holds a value of the unknown type {(byte)type}.");
        }
    }

    // Lists count as levels here: otherwise a few bytes for each of them would be enough to exhaust the stack.
    private void SkipContainer(ThriftType type)
    {
        BeginStruct();
        if (type == ThriftType.Struct)
        {
            while (ReadField(out var fieldType, out _))
            {
                Skip(fieldType);
            }
        }
        else
        {
            var headerTypes = type == ThriftType.Map ? 2 : 1;
            var count = ReadCount(out var types, headerTypes);
            for (var value = 0; value < count * headerTypes; value++)
            {
                Skip((ThriftType)types[value % headerTypes]);
            }
        }

        EndStruct();
    }

    private int ReadCount(out ReadOnlySpan<byte> types, int headerTypes)
    {
        types = Take(headerTypes);
        var count = ReadInt32();

        // Every value takes at least one byte, so a larger count is damage and must not reserve memory.
        return count >= 0 && (long)count * headerTypes <= _rest.Length
            ? count
            : throw new ThriftException($"The data claims {count} elements but only {_rest.Length} bytes follow.");
    }

    private ReadOnlySpan<byte> Take(int length)
    {
        if ((uint)length > (uint)_rest.Length)
        {
            throw new ThriftException($"The data ends early: {length} bytes are due but only {_rest.Length} follow.");
        }

        var taken = _rest[..length];
        _rest = _rest[length..];
        return taken;
    }
}
