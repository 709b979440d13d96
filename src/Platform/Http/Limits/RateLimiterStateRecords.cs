using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>The command that asks for the limits which hold from earlier sessions. The sending queue sends it by itself.</summary>
public static class RateLimiterStateEntries
{
    public const string Command = "rateLimiterStateEntries";
}

public sealed class RateLimiterStateEntriesBody;

public sealed class RateLimiterStateEntriesResponseList
{
    public List<RateLimiterStateEntriesResponse> CollectionData { get; set; } = [];
}

/// <summary>The time before which one command is not wanted.</summary>
public sealed class RateLimiterStateEntriesResponse
{
    public string? Uri { get; set; }

    [JsonConverter(typeof(JsonStringEnumConverter<HttpMethod>))]
    public HttpMethod RequestMethod { get; set; }

    [JsonConverter(typeof(JsonStringEnumConverter<ServiceType>))]
    public ServiceType RequestServer { get; set; }

    public long NextCallTimeMillis { get; set; }
}
