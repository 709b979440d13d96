namespace OmbrelNet.Authentication;

/// <summary>The answer of the status service: where the servers are, and what holds for this player's country.</summary>
public sealed class StatusStruct
{
    public long Timestamp { get; set; }

    /// <summary>Why the service is offline.</summary>
    public string? Message { get; set; }

    /// <summary>Whether the service is online for this build.</summary>
    public bool Status { get; set; }

    public string? Continent { get; set; }

    public string? Country { get; set; }

    public string? City { get; set; }

    public string? Subdivision1 { get; set; }

    public string? Subdivision2 { get; set; }

    public string? Postal { get; set; }

    public IReadOnlyList<string>? DisableServices { get; set; }

    public string? Hostname { get; set; }

    public int Port { get; set; }

    public string? Fqdn { get; set; }

    /// <summary>"RETIRED" when this build may no longer log in.</summary>
    public string? State { get; set; }

    public string? JazzFqdn { get; set; }

    public int JazzPort { get; set; }

    public string? AssetsVersion { get; set; }

    public string? TosUrl { get; set; }

    public string? PresenceFqdn { get; set; }

    public int PresencePort { get; set; }

    public string? MatchmakingFqdn { get; set; }

    public int MatchmakingPort { get; set; }

    public string? ChatFqdn { get; set; }

    public int ChatPort { get; set; }

    /// <summary>Age limits by country code.</summary>
    public IReadOnlyDictionary<string, int>? CoppaCountries { get; set; }

    public IReadOnlyDictionary<string, int>? GdprCountries { get; set; }
}
