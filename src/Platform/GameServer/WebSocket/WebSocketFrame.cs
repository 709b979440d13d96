/*
 * Reads and writes single web socket frames: two start bytes, a longer length if needed, a mask
 * key on the way out, and the payload. ReadAsync takes exactly one frame off the connection, and
 * WriteAsync encodes one into a single array before it writes. Both refuse control frames with
 * more than 125 bytes of payload. Fragments are not joined here and no state is kept, so callers
 * must read one frame at a time and see to the order of the parts.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// The numbers are those on the wire. Their order matters too, since every value from Close upwards
/// is treated as control.
/// </summary>
internal enum Opcode : byte
{
    Continuation = 0,
    Text = 1,
    Binary = 2,
    Close = 8,
    Ping = 9,
    Pong = 10,
}

/// <summary>A message or a part of one, as it travels.</summary>
internal readonly record struct WebSocketFrame(bool IsFinal, Opcode Opcode, byte[] Payload)
{
    private const byte FinalBit = 0x80;
    private const byte MaskBit = 0x80;
    private const byte OpcodeBits = 0x0F;
    private const int KeySize = 4;
    private const int LargestControl = 125;
    /// <summary>
    /// Lengths up to 125 stand in the second byte itself. This value says that two bytes with the
    /// real length follow, and the next one that eight do.
    /// </summary>
    private const byte ShortLength = 126;
    private const byte LongLength = 127;

    public bool IsControl => Opcode >= Opcode.Close;

    public static async Task<WebSocketFrame> ReadAsync(IConnection connection)
    {
        var start = await ReadAsync(connection, 2).ConfigureAwait(false);
        if ((start[1] & MaskBit) != 0)
        {
            throw new WebSocketProtocolException(WebSocketProtocolException.ProtocolError, false, "Received masked frame from server.");
        }

        // The mask bit is known to be zero here, so the byte is the bare length code. A 5 means 5
        // bytes, and 126 followed by the bytes 1 and 0 means 256. The result is a ulong, so a huge
        // length cannot turn negative.
        var length = start[1] switch
        {
            ShortLength => BinaryPrimitives.ReadUInt16BigEndian(await ReadAsync(connection, sizeof(ushort)).ConfigureAwait(false)),
            LongLength => BinaryPrimitives.ReadUInt64BigEndian(await ReadAsync(connection, sizeof(ulong)).ConfigureAwait(false)),
            var direct => direct,
        };
        var opcode = (Opcode)(start[0] & OpcodeBits);
        // Must come before the payload is read, because it keeps the allocation bounded and the
        // cast to int below from overflowing.
        if (length > SfcFrame.LargestPayload)
        {
            throw new WebSocketProtocolException(WebSocketProtocolException.TooBig, false, "Frame size exceeds maximum allowed.");
        }

        if (opcode >= Opcode.Close && length > LargestControl)
        {
            throw new WebSocketProtocolException(WebSocketProtocolException.TooBig, false, "Control frame size exceeds threshold.");
        }

        var payload = length == 0 ? [] : await ReadAsync(connection, (int)length).ConfigureAwait(false);
        return new WebSocketFrame((start[0] & FinalBit) != 0, opcode, payload);
    }

    /// <summary>Writes the frame with its content masked, as servers demand of clients.</summary>
    public async Task WriteAsync(IConnection connection)
    {
        var data = Encode();
        await connection.WriteAsync(data, 0, data.Length, required: -1).ConfigureAwait(false);
    }

    private static async Task<byte[]> ReadAsync(IConnection connection, int size)
    {
        var data = new byte[size];
        await connection.ReadAsync(data, 0, size, required: size).ConfigureAwait(false);
        return data;
    }

    private byte[] Encode()
    {
        // This check and the next come before anything is written, so a refused frame leaves the
        // connection as it was.
        if (IsControl && !IsFinal)
        {
            throw new WebSocketProtocolException(WebSocketProtocolException.ProtocolError, true, "Cannot send fragmented control frame.");
        }

        if (IsControl && Payload.Length > LargestControl)
        {
            throw new WebSocketProtocolException(WebSocketProtocolException.TooBig, true, "Control frame size exceeds threshold.");
        }

        // Picks the shortest form: no extra bytes up to 125, two from 126 to 65,535, eight beyond.
        // A payload of 300 bytes thus makes a frame of 2 + 2 + 4 + 300 = 308.
        var lengthSize = Payload.Length < ShortLength ? 0 : Payload.Length <= ushort.MaxValue ? sizeof(ushort) : sizeof(ulong);
        var data = new byte[2 + lengthSize + KeySize + Payload.Length];
        data[0] = (byte)((IsFinal ? FinalBit : 0) | (byte)Opcode);
        data[1] = (byte)(MaskBit | (lengthSize == 0 ? Payload.Length : lengthSize == sizeof(ushort) ? ShortLength : LongLength));
        if (lengthSize == sizeof(ushort))
        {
            BinaryPrimitives.WriteUInt16BigEndian(data.AsSpan(2), (ushort)Payload.Length);
        }
        else if (lengthSize == sizeof(ulong))
        {
            BinaryPrimitives.WriteUInt64BigEndian(data.AsSpan(2), (ulong)Payload.Length);
        }

        var key = data.AsSpan(2 + lengthSize, KeySize);
        // The span lies inside the frame, so filling it also puts the key in its place before the
        // content. Each frame gets a new key.
        RandomNumberGenerator.Fill(key);
        var content = data.AsSpan(2 + lengthSize + KeySize);
        for (var index = 0; index < content.Length; index++)
        {
            // The key repeats every four bytes, so content byte 5 uses key byte 1. The result goes
            // into the frame, and the caller's payload stays unchanged.
            content[index] = (byte)(Payload[index] ^ key[index % KeySize]);
        }

        return data;
    }
}
