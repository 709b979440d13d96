using System.Buffers.Binary;
using System.Text;
using Ombrel.Polyfill;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Joins the frames of a server until they are one message.</summary>
internal sealed class WebSocketReader(IConnection connection)
{
    private const ushort NoCode = 1005;

    /// <param name="answer">Gets the pings and pongs that come between.</param>
    public async Task<WebSocketMessage> ReadAsync(Func<WebSocketFrame, Task> answer)
    {
        MemoryStream? parts = null;
        var isText = false;
        while (true)
        {
            var frame = await WebSocketFrame.ReadAsync(connection).ConfigureAwait(false);
            switch (frame.Opcode)
            {
                case >= Opcode.Close when !frame.IsFinal:
                    throw Violation("Received fragmented control frame.");
                case Opcode.Close:
                    return ReadClose(frame.Payload);
                case Opcode.Ping or Opcode.Pong:
                    await answer(frame).ConfigureAwait(false);
                    break;
                case Opcode.Text or Opcode.Binary when parts != null:
                    throw Violation("Received new data frame while expecting a continuation frame.");
                case Opcode.Text or Opcode.Binary when frame.IsFinal:
                    return ToMessage(frame.Payload, frame.Opcode == Opcode.Text, "Invalid UTF-8 sequence in text message.");
                case Opcode.Text or Opcode.Binary:
                    isText = frame.Opcode == Opcode.Text;
                    parts = new MemoryStream();
                    parts.Write(frame.Payload);
                    break;
                case Opcode.Continuation when parts == null:
                    throw Violation("Received continuation frame without initial data frame.");
                case Opcode.Continuation:
                    Append(parts!, frame.Payload);
                    if (frame.IsFinal)
                    {
                        return ToMessage(parts!.ToArray(), isText, "Invalid UTF-8 sequence in fragmented text message.");
                    }

                    break;
                default:
                    throw Violation($"Received unknown frame type 0x{(byte)frame.Opcode:X2}.");
            }
        }
    }

    private static void Append(MemoryStream parts, byte[] payload)
    {
        if (parts.Length + payload.Length > SfcFrame.LargestPayload)
        {
            throw new WebSocketProtocolException(WebSocketProtocolException.TooBig, false, "Message size exceeds maximum allowed.");
        }

        parts.Write(payload);
    }

    private static WebSocketMessage ToMessage(byte[] data, bool isText, string complaint) =>
        isText ? new WebSocketText(Decode(data, complaint)) : new WebSocketBinary(data);

    private static WebSocketClose ReadClose(byte[] payload) => payload.Length < sizeof(ushort)
        ? new WebSocketClose(NoCode, "")
        : new WebSocketClose(
            BinaryPrimitives.ReadUInt16BigEndian(payload),
            Decode(payload.AsSpan(sizeof(ushort)), "Invalid UTF-8 sequence in close message reason."));

    private static string Decode(ReadOnlySpan<byte> data, string complaint)
    {
        try
        {
            return EncodingPolyfill.UTF8NoBomThrow.GetString(data);
        }
        catch (DecoderFallbackException error)
        {
            throw new WebSocketProtocolException(WebSocketProtocolException.InvalidData, true, complaint, error);
        }
    }

    private static WebSocketProtocolException Violation(string message) =>
        new(WebSocketProtocolException.ProtocolError, recoverable: true, message);
}
