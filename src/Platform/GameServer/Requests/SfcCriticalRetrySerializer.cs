using System.Buffers.Binary;
using System.Text;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The file of a critical request: the command's name, the message as it would be sent, and a checksum.</summary>
public static class SfcCriticalRetrySerializer
{
    private const int NumberSize = sizeof(int);

    public static void Write(Stream file, SfcRequest request)
    {
        using var writer = new SfcWriter();
        var name = Encoding.UTF8.GetBytes(request.Id);
        BinaryPrimitives.WriteInt32LittleEndian(writer.Take(NumberSize), name.Length);
        writer.Add(name);
        SfcSerializer.Serialize(writer, new Packet(new Command(request) { Name = request.Id }), enumToLower: true);
        var checksum = Crc.Calculate(writer.Written);
        BinaryPrimitives.WriteUInt32LittleEndian(writer.Take(NumberSize), checksum);
        file.Write(writer.Written);
    }

    /// <summary>Gives the stored request; none when the file is damaged or its command is no longer known.</summary>
    public static SfcRequest? TryRead(ReadOnlySpan<byte> file)
    {
        try
        {
            return Read(file);
        }
        catch (Exception)
        {
            return null;
        }
    }

    private static SfcRequest? Read(ReadOnlySpan<byte> file)
    {
        if (file.Length < 2 * NumberSize || Crc.Calculate(file[..^NumberSize]) != BinaryPrimitives.ReadUInt32LittleEndian(file[^NumberSize..]))
        {
            return null;
        }

        var nameLength = BinaryPrimitives.ReadInt32LittleEndian(file);
        var message = file[..^NumberSize][(NumberSize + nameLength)..];
        return (SfcSerializer.DeserializeRequest(message).Payload as Command)?.Payload as SfcRequest;
    }
}
