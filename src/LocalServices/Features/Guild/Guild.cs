using System.Text.Json.Serialization;
using OmbrelNet.WebServices;
using Social;

namespace Kelvar.LocalServices.Features;

/// <summary>A guild as the services keep it. Times are Unix milliseconds.</summary>
public sealed class Guild
{
    public long Id { get; init; }

    public long FoundedAt { get; init; }

    public GuildType Type { get; init; }

    /// <summary>How it is run while a neighbour leads it.</summary>
    public GuildTemper Temper { get; init; }

    public ReviewedText Alias { get; init; } = new();

    public ReviewedText Description { get; init; } = new();

    /// <summary>Each name that the moderators pass takes one, the first too.</summary>
    public int NamesLeft { get; set; } = GuildRules.Names;

    /// <summary>When names were refused lately.</summary>
    public List<long> Refusals { get; set; } = [];

    public long IconId { get; set; }

    public string? Country { get; set; }

    public long LeaderId { get; set; }

    /// <summary>In the order of their coming, the leader among them.</summary>
    public List<GuildMember> Members { get; init; } = [];

    /// <summary>From raids. What a member has brought stays when he goes.</summary>
    public long Points { get; set; }

    public List<PendingEntry> Invitations { get; init; } = [];

    public List<PendingEntry> Requests { get; init; } = [];

    [JsonIgnore]
    public IEnumerable<long> MemberIds => Members.Select(member => member.AccountId);

    [JsonIgnore]
    public bool IsFull => Members.Count >= GuildRules.Seats;

    /// <summary>Under which its members' games hear of it.</summary>
    [JsonIgnore]
    public string Topic => $"guild-{Id}";

    public bool Has(long accountId) => Members.Exists(member => member.AccountId == accountId);

    public WorldAlphaData.GuildAlphaPointsData ToPointsStorage() => new()
    {
        GuildAlphaPoints = Points,
        PlayerAlphaPoints = Members.ConvertAll(member => new WorldAlphaData.PointsData { AccountId = member.AccountId, Points = member.Points }),
    };
}

/// <summary>How a neighbour leads a guild.</summary>
public enum GuildTemper
{
    /// <summary>Lets applicants in.</summary>
    Friendly,

    /// <summary>Lets requests lapse.</summary>
    Deaf,

    /// <summary>Removes players who miss a raid.</summary>
    Strict,
}

/// <summary>One seat of a guild.</summary>
public sealed record GuildMember(long AccountId, long JoinedAt)
{
    /// <summary>From raids with this guild.</summary>
    public long Points { get; set; }

    /// <summary>Who has given it away doesn't get it back unasked.</summary>
    public bool HasHandedOverLead { get; set; }
}

/// <summary>An invitation or a request that waits for its answer.</summary>
/// <param name="AccountId">Who would join.</param>
/// <param name="SenderId">Who has asked.</param>
public sealed record PendingEntry(long AccountId, long SenderId, long SentAt)
{
    [JsonIgnore]
    public long ExpiresAt => SentAt + GuildRules.Validity;
}
