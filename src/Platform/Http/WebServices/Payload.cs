using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

/// <summary>What all answers of the web services have in common.</summary>
public interface IPayload
{
    object? DataObject { get; }

    long NextCallTimeMillis { get; }

    IReadOnlyList<string>? Error { get; }
}

/// <summary>The envelope around the answer to a command.</summary>
public sealed class Payload<TResponse> : IPayload
{
    [JsonPropertyName("uri")]
    public string? Uri { get; set; }

    [JsonPropertyName("data")]
    public TResponse? Data { get; set; }

    /// <summary>Why the command failed; there is no such list when it did not.</summary>
    [JsonPropertyName("error")]
    public IReadOnlyList<string>? Error { get; set; }

    /// <summary>The earliest time for the next request of this command, in Unix milliseconds.</summary>
    [JsonPropertyName("nextCallTimeMillis")]
    public long NextCallTimeMillis { get; set; }

    object? IPayload.DataObject => Data;
}

/// <summary>Marks answers that may come without any data.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NullablePayloadDataAttribute : Attribute;
