using System.Text.Json;
using System.Text.Json.Serialization;
using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>A reply of the game server.</summary>
public class SfcResponse
{
    [SfcParameter("ok")]
    public bool Ok { get; set; }

    /// <summary>The sequence id of the request that this answers.</summary>
    [SfcParameter("s")]
    public long SequenceId { get; set; }

    [SfcParameter("re", optional: true)]
    public string? Retry { get; set; }

    /// <summary>Names a failure inside the server; empty when all went well.</summary>
    [SfcParameter("uu", optional: true)]
    public string? ErrorUuid { get; set; }

    /// <summary>Unix milliseconds before which the command may not be sent again; 0 when it may at once.</summary>
    [SfcParameter("nt", optional: true)]
    public long NextCallTime { get; set; }

    [JsonIgnore]
    public Exception? Error { get; set; }

    [JsonIgnore]
    public MonotonicTime TimeReceived { get; set; }

    public virtual bool IsValid()
    {
        if (string.IsNullOrEmpty(ErrorUuid))
        {
            return Ok;
        }

        Error = new Exception($"Error returned from server\n Error UUid: {ErrorUuid}");
        return false;
    }
}

public static class ResponseExtensions
{
    private static readonly JsonSerializerOptions Indented = new() { WriteIndented = true };

    /// <summary>The reply as indented JSON, for a person to read.</summary>
    public static string Print(this SfcResponse response) => JsonSerializer.Serialize(response, response.GetType(), Indented);
}
