/*
 * Keeps what is known of other guilds in three separate stores: a bounded cache of profiles by id,
 * the last list of suggestions, and the ids of reported guilds. A guild in one store need not be
 * in another, so GetPublicGuild and TryGetGuild can give different answers for the same id.
 */
using System.Diagnostics.CodeAnalysis;
using OmbrelNet.WebServices;

namespace Social;

/// <summary>Other guilds: those that were last suggested, those whose profile was read, and those that the player has reported.</summary>
public sealed class GuildCache
{
    public const int MaximumCacheSize = 100;

    private readonly SmartCache<long, PublicGuildInfo> _guildCache = new(MaximumCacheSize);
    private readonly HashSet<long> _recentReportedGuilds = [];
    /// <summary>
    /// Replaced as a whole by each new response, never added to.
    /// </summary>
    private List<PublicGuildInfo> _randomGuildCache = [];

    public ReportWindow Reports { get; } = new();

    public List<PublicGuildInfo> RefreshRandomGuildCache(BrowseRandomGuildResponse response)
    {
        _randomGuildCache = response.Guilds.ConvertAll(static guild => new PublicGuildInfo(guild));
        return GetRandomGuildCache();
    }

    /// <summary>
    /// A new list each time, so that a caller can sort or trim it without changing the cache; the
    /// guild objects in it are shared.
    /// </summary>
    public List<PublicGuildInfo> GetRandomGuildCache() => [.. _randomGuildCache];

    /// <summary>Among those that were suggested.</summary>
    public PublicGuildInfo? GetPublicGuild(long guildId) => _randomGuildCache.Find(guild => guild.Id == guildId);

    public bool TryGetGuild(long guildId, [NotNullWhen(true)] out PublicGuildInfo? guild) => _guildCache.TryGetValue(guildId, out guild);

    /// <summary>
    /// Ignores case, so "Wolves" finds "WOLVES", and searches the read profiles but not the
    /// suggestions.
    /// </summary>
    public bool TryGetGuild(string alias, [NotNullWhen(true)] out PublicGuildInfo? guild) =>
        (guild = _guildCache.Find((_, known) => alias.Equals(known.Alias, StringComparison.OrdinalIgnoreCase))) != null;

    public void AddGuild(PublicGuildInfo guild) => _guildCache.Add(guild.Id, guild);

    public void AddRecentlyReportedGuild(long guildId) => _recentReportedGuilds.Add(guildId);

    public bool IsRecentlyReportedGuild(long guildId) => _recentReportedGuilds.Contains(guildId);
}
