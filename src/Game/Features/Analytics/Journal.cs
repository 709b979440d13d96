using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Where reports about the player end up: a file on this machine, one JSON object a line. When it is full it replaces the one before
/// it, so the two never take more than twice <see cref="LargestSize"/>.
/// </summary>
public sealed class Journal(string folder)
{
    public const int LargestSize = 2 << 20;

    private static readonly JsonSerializerOptions Readable = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Converters = { new JsonStringEnumConverter() },
    };

    private bool _hasComplained;

    public string FilePath { get; } = Path.Combine(folder, "events.jsonl");

    public string OlderFilePath { get; } = Path.Combine(folder, "events.older.jsonl");

    public static Journal OfThisDevice() => new(Path.Combine(Device.PersistentDataPath, "Analytics"));

    /// <summary>A line that cannot be written is lost: no report is worth holding the game up.</summary>
    public void Write(params ReadOnlySpan<(string Key, object? Value)> entries)
    {
        var record = new OrderedDictionary<string, object?>(entries.Length);
        foreach (var (key, value) in entries)
        {
            // The serializer would first need a converter for each kind of name, which makes a screen's first opening stumble.
            record[key] = value is Enum name ? name.ToString() : value;
        }

        try
        {
            Append(Encoding.UTF8.GetBytes(JsonSerializer.Serialize(record, Readable) + "\n"));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!_hasComplained)
            {
                _hasComplained = true;
                Log.Warning($"The reports cannot be written to {FilePath}: {error.Message}");
            }
        }
    }

    private void Append(byte[] line)
    {
        var file = new FileInfo(FilePath);
        if (!file.Exists)
        {
            Directory.CreateDirectory(folder);
        }
        else if (file.Length + line.Length > LargestSize)
        {
            File.Move(FilePath, OlderFilePath, overwrite: true);
        }

        File.AppendAllBytes(FilePath, line);
    }
}
