using System.Globalization;
using System.Text.Json.Serialization;
using Kelvar.LocalServices.Features;

namespace Kelvar.LocalServices.Accounts;

/// <summary>All that the services know of one player.</summary>
public sealed class Account
{
    public required long Id { get; init; }

    /// <summary>The name under which the player asks for help.</summary>
    [JsonIgnore]
    public string CustomerKey => Id.ToString("D6", CultureInfo.InvariantCulture);

    /// <summary>Every way into it. Several installations may each have one of their own.</summary>
    public required List<Credential> Credentials { get; init; }

    public DateTimeOffset? LastLogin { get; set; }

    /// <summary>The device of the last login.</summary>
    public string? DeviceUid { get; set; }

    public long SessionCount { get; set; }

    public DateTimeOffset? BirthDate { get; set; }

    /// <summary>In which the services write to the player: "en" or "de".</summary>
    public string Language { get; set; } = "en";

    public long ProgressionLevel { get; set; } = 1;

    /// <summary>Whether a cheat was ever carried out for it.</summary>
    public bool IsCheater { get; set; }

    /// <summary>None until the player begins to play.</summary>
    public SavedPlayer? Player { get; set; }

    /// <summary>The public name, such as "Ana#1234"; none until the player has chosen one.</summary>
    public string? GamerId { get; set; }

    public short GamerIdChangesLeft { get; set; }

    public GamerIdWish? GamerIdWish { get; set; }

    /// <summary>When names were refused lately, in Unix milliseconds.</summary>
    public List<long> GamerIdRefusals { get; set; } = [];

    /// <summary>Whether the moderators have taken the name away.</summary>
    public bool IsGamerIdReset { get; set; }

    public int GamerIconId { get; set; }

    /// <summary>What other players have against the name, by their accounts.</summary>
    public Dictionary<long, string> GamerIdReports { get; init; } = [];

    public static string ChooseLanguage(string? code) => code == "de" ? "de" : "en";

    /// <summary>The player's name with a provider; none where he has no such credential.</summary>
    public string? FindName(CredentialKind kind) => Credentials.Find(credential => credential.Kind == kind)?.Name;
}
