using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;

namespace Kelvar.Data;

/// <summary>The built content as a server hands it out: databases with their hashes, and the online options.</summary>
public sealed class ServedContent
{
    public const string FileName = "data.bundle";
    public const string PicturesFileName = "pictures.bundle";
    public const string ConfigOption = "BIN_CONFIG";
    public const string EnvironmentOption = "QX_ENV_CONFIG";
    public const string AvailabilityOption = "QX_AVAILABILITY";

    private const string CalendarPiece = "calendar";

    private readonly Dictionary<string, byte[]> _pieces;

    private ServedContent(Dictionary<string, byte[]> pieces)
    {
        _pieces = pieces;
        Hashes = DatabaseKind.All.ToDictionary(kind => kind.RemoteKey, kind => Convert.ToHexString(MD5.HashData(_pieces[kind.RemoteKey])));
        byte[] options = [.. _pieces[ConfigOption], .. _pieces[EnvironmentOption], .. _pieces[AvailabilityOption]];
        OptionsVersion = BinaryPrimitives.ReadInt32BigEndian(MD5.HashData(options)) | 1;
    }

    /// <summary>The hash of each database's content, by its remote key.</summary>
    public IReadOnlyDictionary<string, string> Hashes { get; }

    /// <summary>Another number for other online options. It is never 0, which clients take for unknown.</summary>
    public int OptionsVersion { get; }

    /// <param name="folder">The folder of the built content, which lies beside the program.</param>
    public static ServedContent Open(string folder)
    {
        var path = Path.Combine(folder, FileName);
        using var bundle = BundleFile.Open(path);
        return new ServedContent(RequiredPieces.ToDictionary(name => name, name => bundle.Read(name)
            ?? throw new UserErrorException($"The content file {path} holds no \"{name}\". Build the program again.")));
    }

    /// <summary>The named pieces of the file.</summary>
    public static IEnumerable<(string Name, byte[] Data)> Pack(
        GameContent content, OrvaneEnvironmentConfig environment, AvailabilityConfig availability) =>
    [
        .. DatabaseKind.All.Select(kind => (kind.RemoteKey, SerializationUtils.SerializeToBinary(content.Find(kind)!))),
        (ConfigOption, SerializationUtils.SerializeToBinary(content.Options)),
        (EnvironmentOption, Encoding.UTF8.GetBytes(SerializationUtils.SerializeToObjectJsonString(environment))),
        (AvailabilityOption, Encoding.UTF8.GetBytes(SerializationUtils.SerializeToObjectJsonString(availability))),
        (CalendarPiece, content.Calendar.Pack()),
    ];

    /// <summary>A database in the pieces of text in which it travels; null for an unknown key.</summary>
    public List<string>? GetDatabase(string remoteKey) => Hashes.ContainsKey(remoteKey)
        ? SerializationUtils.GetTruncated(CompressionUtil.CompressToBase64(_pieces[remoteKey]))
        : null;

    /// <summary>The text of an online option; null for an unknown key.</summary>
    public string? GetOption(string key) => key switch
    {
        ConfigOption => SerializationUtils.SerializedToServerBinary(GetConfig(), compress: true),
        EnvironmentOption or AvailabilityOption => Encoding.UTF8.GetString(_pieces[key]),
        _ => null,
    };

    public OrvaneConfig GetConfig() => SerializationUtils.DeserializeFromBinary<OrvaneConfig>(_pieces[ConfigOption]);

    /// <summary>Reads everything for use in this process.</summary>
    public GameContent Read()
    {
        var content = new GameContent { Options = GetConfig(), Calendar = LiveCalendar.Read(_pieces[CalendarPiece]) };
        var databases = DatabaseKind.All.AsParallel().AsOrdered().Select(kind => kind.Read(_pieces[kind.RemoteKey]));
        foreach (var database in databases)
        {
            content.Add(database);
        }

        return content;
    }

    private static IEnumerable<string> RequiredPieces =>
        [.. DatabaseKind.All.Select(kind => kind.RemoteKey), ConfigOption, EnvironmentOption, AvailabilityOption, CalendarPiece];
}
