/*
 * Carries the ways of listing guilds. The random and the general list share RandomGuild as their
 * entry, while the list of active guilds has an entry type that adds the date of creation.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class BrowseRandomGuildBody;

/// <summary>
/// Among the answers here just this one is marked as cacheable, kept for the session and for each
/// user.
/// </summary>
[Cacheable(Persistence.Session, Scope.User, LoadCondition.OnThrottled, time: 15, cycle: 0)]
public sealed class BrowseRandomGuildResponse
{
    public List<RandomGuild> Guilds { get; set; } = [];
}

/// <summary>A guild among those that the player may join.</summary>
public sealed class RandomGuild
{
    public long GuildId { get; set; }

    public string? GuildAlias { get; set; }

    public long GuildIconId { get; set; }

    public int NbrMembers { get; set; }

    /// <summary>
    /// The converter is set on the property, so ActiveGuild has to repeat it for its own Type.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<GuildType>))]
    public GuildType Type { get; set; }
}

public sealed class BrowseGuildBody
{
    public bool FullGuild { get; set; }
}

public sealed class BrowseGuildResponse
{
    public List<RandomGuild> Guilds { get; set; } = [];
}

public sealed class BrowseActiveGuildResponse
{
    public List<ActiveGuild> Guilds { get; set; } = [];
}

/// <summary>A guild whose members have played lately.</summary>
public sealed class ActiveGuild
{
    public long GuildId { get; set; }

    public string? GuildAlias { get; set; }

    public long GuildIconId { get; set; }

    public int NbrMembers { get; set; }

    [JsonConverter(typeof(WireCodeConverter<GuildType>))]
    public GuildType Type { get; set; }

    /// <summary>
    /// Counted in milliseconds, so it needs a long: an int would overflow after less than 25 days.
    /// </summary>
    public long GuildCreationDateMillis { get; set; }
}
