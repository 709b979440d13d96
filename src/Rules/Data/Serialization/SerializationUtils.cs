using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvar.Data;

/// <summary>Turns records into bytes or text and back, in the forms in which they are stored and travel.</summary>
public static class SerializationUtils
{
    private const int LongestPiece = 0xFFFF;

    private static readonly byte[] GZipHeader = [0x1F, 0x8B];

    private static readonly JsonSerializerOptions Json = new()
    {
        PropertyNameCaseInsensitive = true,
        WriteIndented = true,
        Converters = { new JsonStringEnumConverter() },
    };

    public static byte[] SerializeToBinary(IRecord record)
    {
        var writer = new ThriftWriter();
        record.Write(writer);
        return writer.ToArray();
    }

    public static T DeserializeFromBinary<T>(ReadOnlySpan<byte> bytes) where T : IRecord, new()
    {
        var record = new T();
        var reader = new ThriftReader(bytes);
        record.Read(ref reader);
        return record;
    }

    /// <summary>The public members as indented JSON.</summary>
    public static string SerializeToObjectJsonString<T>(T value) => JsonSerializer.Serialize(value, Json);

    /// <summary>Members match in any letter case, enumerations by name or number.</summary>
    public static T DeserializeFromObjectJson<T>(string json) =>
        JsonSerializer.Deserialize<T>(json, Json) ?? throw new JsonException("The text holds no object.");

    /// <summary>Cuts a text into the pieces in which long texts travel.</summary>
    public static List<string> GetTruncated(string content)
    {
        var pieces = new List<string>();
        for (var start = 0; start < content.Length; start += LongestPiece)
        {
            pieces.Add(content.Substring(start, Math.Min(LongestPiece, content.Length - start)));
        }

        return pieces;
    }

    public static List<string> SerializedToTruncatedServerBinary(IRecord record, bool compress)
    {
        var bytes = SerializeToBinary(record);
        return GetTruncated(compress ? CompressionUtil.CompressToBase64(bytes) : Convert.ToBase64String(bytes));
    }

    /// <summary>The pieces in the JSON envelope of the online options.</summary>
    public static string SerializedToServerBinary(IRecord record, bool compress) =>
        SerializeToObjectJsonString(new Dictionary<string, List<string>> { ["content"] = SerializedToTruncatedServerBinary(record, compress) });

    /// <summary>Reads a record from the joined pieces, compressed or not.</summary>
    public static T DeserializedFromServerBinary<T>(string serverData) where T : IRecord, new() =>
        DeserializeFromBinary<T>(BytesOfServerBinary(serverData));

    internal static byte[] BytesOfServerBinary(string serverData)
    {
        var bytes = Convert.FromBase64String(serverData);
        return bytes.AsSpan().StartsWith(GZipHeader) ? CompressionUtil.Uncompress(bytes) : bytes;
    }

    /// <summary>Reads a record from the JSON envelope.</summary>
    public static T DeserializedFromTruncatedServerBinary<T>(string serverData) where T : IRecord, new() =>
        DeserializedFromServerBinary<T>(string.Concat(DeserializeFromObjectJson<Dictionary<string, List<string>>>(serverData)["content"]));
}
