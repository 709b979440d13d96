using Kelvar.Data;

namespace Kelvar;

/// <content>The player's place in the arena. Nothing is known before the first full state.</content>
public sealed partial class PlayerModel
{
    public ArenaData ArenaData { get; } = new();

    public bool IsPathOfGloryRewardClaimed(int trophyCount) => ArenaData.Private?.ClaimedSeasonRewards.Contains(trophyCount) ?? true;

    public int GetClaimablePathOfGloryRewardsCount()
    {
        if (ArenaData is not { Private: { } mine, Remote: { } shared })
        {
            return 0;
        }

        var reached = ArenaDatabase.Get().GetStandings()?.Count(
            step => step.TrophyCount <= shared.HighScoreSeason && !string.IsNullOrEmpty(step.RewardGuid)) ?? 0;
        return Math.Max(reached - mine.ClaimedSeasonRewards.Count, 0);
    }

    /// <summary>The defenders that the player still owns.</summary>
    public List<ArenaDragonData> GetDefenseTeam() =>
    [
        .. (ArenaData.Private?.DefensiveTeam ?? [])
            .Select(member => _playerDragons.GetValueOrDefault(member.Uid))
            .OfType<PlayerDragonData>()
            .Select(dragon => new ArenaDragonData { Id = dragon.Id, Level = dragon.Level, Tier = dragon.Tier, AbilityRank = dragon.AbilityRank }),
    ];

    /// <summary>Counts from 1; -1 when the player isn't among the best.</summary>
    public int GetPlayerRankInLeaderboard() =>
        ArenaUtil.GetCorrectLeaderboard().FindIndex(entry => AccountUtil.GetIsPlayer(entry.Id)) is >= 0 and var index ? index + 1 : -1;

    public int GetTrophyChangeInLastBattles(int count) => ArenaData.Remote?.BattleHistory.Take(count).Sum(battle => battle.TrophiesPlayer) ?? 0;
}
