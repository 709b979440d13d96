using System.Diagnostics.CodeAnalysis;

namespace Social.GamerId;

/// <summary>The names of other players that were seen lately, and what the player has reported of them.</summary>
public sealed class GamerIdCache
{
    public const int MaximumCacheSize = 500;

    private readonly SmartCache<long, PublicGamerInfo> _gamerIdCache = new(MaximumCacheSize);
    private readonly HashSet<string> _recentReportedGamerIds = [];

    public ReportWindow Reports { get; } = new();

    public bool TryGetGamerId(long accountId, [MaybeNullWhen(false)] out PublicGamerInfo info) => _gamerIdCache.TryGetValue(accountId, out info);

    public void AddGamerId(long accountId, PublicGamerInfo info) => _gamerIdCache.Add(accountId, info);

    public void AddRecentlyReportedGamerId(string gamerId) => _recentReportedGamerIds.Add(gamerId);

    /// <summary>The accounts by their names, without those that the player has reported.</summary>
    public Dictionary<string, long> GetRecentGamerIds() => _gamerIdCache.GetCacheData()
        .Where(entry => !_recentReportedGamerIds.Contains(entry.Value.Value.GamerId))
        .DistinctBy(static entry => entry.Value.Value.GamerId)
        .ToDictionary(static entry => entry.Value.Value.GamerId, static entry => entry.Key);
}
