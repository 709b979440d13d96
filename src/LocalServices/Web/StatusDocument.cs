using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace Kelvar.LocalServices.Web;

/// <summary>What a game has to know before it logs in.</summary>
public sealed record StatusDocument(long Timestamp, int Port, string AssetsVersion, [property: JsonIgnore] string? AgeLaw = null)
{
    /// <summary>From how many years on each law keeps nothing from a player.</summary>
    public static readonly IReadOnlyDictionary<string, int> AgeLimits = new Dictionary<string, int> { ["COPPA"] = 13, ["GDPR"] = 16 };

    public string Message => "";

    public bool Status => true;

    public string Continent => "NA";

    public string Country => "CA";

    public string Hostname => "127.0.0.1";

    public string Fqdn => Hostname;

    // The game server takes these connections too, and knows them by their way to log in.
    public string ChatFqdn => Hostname;

    public int ChatPort => Port;

    public string PresenceFqdn => Hostname;

    public int PresencePort => Port;

    public string MatchmakingFqdn => Hostname;

    public int MatchmakingPort => Port;

    public string State => "ACTIVE";

    /// <summary>Names the terms, and says nothing of this process: players accept each version once.</summary>
    public string TosUrl => "urn:kelvar:terms:1";

    public Dictionary<string, int> CoppaCountries => CountriesOf("COPPA");

    public Dictionary<string, int> GdprCountries => CountriesOf("GDPR");

    /// <summary>What has no counterpart on this machine.</summary>
    public string[] DisableServices =>
    [
        "MATCHMAKING",
        "URBANAIRSHIP",
        .. AgeLimits.Keys.Where(law => law != AgeLaw),
    ];

    private Dictionary<string, int> CountriesOf(string law) => AgeLaw == law ? new() { [Country] = AgeLimits[law] } : [];
}
