using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

/// <summary>What all answers of the web services have in common.</summary>
public interface IPayload
{
    object? DataObject { get; }

    /// <summary>Whether the answer is complete without any data.</summary>
    bool IsNullableData { get; }

    long NextCallTimeMillis { get; }

    IReadOnlyList<string>? Error { get; }

    /// <summary>Whether it was made from the cache instead of coming from a server.</summary>
    bool IsCached();
}

/// <summary>The envelope around the answer to a command.</summary>
public sealed class Payload<TResponse> : IPayload
{
    public Payload()
    {
    }

    /// <summary>Keeps the data only if it is of the right type.</summary>
    public Payload(object? data) => Data = data is TResponse response ? response : default;

    public string? Application { get; set; }

    public string? CallUuid { get; set; }

    public TResponse? Data { get; set; }

    /// <summary>Why the command failed; there is no such list when it did not.</summary>
    public IReadOnlyList<string>? Error { get; set; }

    public string? Host { get; set; }

    public string? Links { get; set; }

    [JsonPropertyName("pirro-server")]
    public string? PirroServer { get; set; }

    public string? Time { get; set; }

    /// <summary>Every server names the command that it answers.</summary>
    public string? Uri { get; set; }

    /// <summary>The earliest time for the next request of this command, in Unix milliseconds.</summary>
    public long NextCallTimeMillis { get; set; }

    object? IPayload.DataObject => Data;

    bool IPayload.IsNullableData => typeof(TResponse).IsDefined(typeof(NullablePayloadDataAttribute), inherit: true);

    public bool IsCached() => string.IsNullOrEmpty(Uri) && Data != null;
}

/// <summary>Marks answers that may come without any data.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NullablePayloadDataAttribute : Attribute;
