/*
 * Holds the arena state in two halves, from which ArenaRules works out whom the player may fight
 * and for what. The private half can keep three opponents at once, for a revenge, a retry and an
 * ordinary attack, and its methods pick the active one. Refusals and battles must stay sorted with
 * the newest first, because ArenaRules stops reading at the first entry that is too old and takes
 * the first match as the latest.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The player's arena. The server sends each half only when it has changed.</summary>
public sealed class ArenaData
{
    public PrivateData? Private { get; set; }
    public RemoteData? Remote { get; set; }

    /// <summary>What only the player changes.</summary>
    public sealed class PrivateData
    {
        [SfcParameter("matchMakingData", optional: true)] public ArenaMatchmakingData? MatchmakingData { get; set; }
        [SfcParameter("revengeData", optional: true)] public ArenaMatchmakingData? RevengeData { get; set; }
        [SfcParameter("retryData", optional: true)] public ArenaMatchmakingData? RetryData { get; set; }

        /// <summary>The newest first.</summary>
        [SfcParameter("refusedMatchMakingData")] public List<ArenaMatchmakingRefusedData> RefusedMatchMakingData { get; set; } = [];

        /// <summary>The trophy counts whose rewards were claimed in this season.</summary>
        [SfcParameter("claimedSeasonRewards")] public List<int> ClaimedSeasonRewards { get; set; } = [];
        [SfcParameter("previousChampion")] public long PreviousChampion { get; set; }
        [SfcParameter("previousViewScore")] public int PreviousViewedScore { get; set; }
        [SfcParameter("previousSeasonScore")] public int PreviousSeasonScore { get; set; }

        /// <summary>The end of the last season that the player has seen end.</summary>
        [SfcParameter("claimedSeasonEnd")] public long ClaimedSeasonEnd { get; set; }
        [SfcParameter("defensiveTeam")] public List<PlayerTeamData.Member> DefensiveTeam { get; set; } = [];
        [SfcParameter("winStreakTimestamp")] public long WinStreakTimestamp { get; set; }
        /// <summary>
        /// ArenaRules derives both the medal bonus and the trophy bonus from this streak.
        /// </summary>
        [SfcParameter("currentWinStreak")] public int CurrentWinStreak { get; set; }
        [SfcParameter("previousWinStreak")] public int PreviousWinStreak { get; set; }
        /// <summary>
        /// The number of an ArenaMatchmakingAttempt, converted by GetAttempt without a check.
        /// </summary>
        [SfcParameter("matchmakingAttempt")] public int MatchmakingAttempt { get; set; }
        [SfcParameter("winStreakUpsellCount")] public int WinStreakUpsellCount { get; set; }
        [SfcParameter("rerollTimestamp")] public long RerollTimestamp { get; set; }
        [SfcParameter("protectionPurchaseCount")] public int ProtectionPurchaseCount { get; set; }
        [SfcParameter("protectionUpsellTimestamp")] public long ProtectionUpsellTimestamp { get; set; }

        public ArenaMatchmakingAttempt GetAttempt() => (ArenaMatchmakingAttempt)MatchmakingAttempt;

        /// <summary>
        /// A revenge goes before a retry and a retry before an ordinary opponent; null when there
        /// is none of them. With RetryData and MatchmakingData both set, RetryData is returned.
        /// </summary>
        public ArenaMatchmakingData? GetActiveMatchmakingData() => RevengeData ?? RetryData ?? MatchmakingData;

        /// <summary>
        /// Must keep the same precedence as GetActiveMatchmakingData, or the battle would be fought
        /// against one opponent and counted as another type. Offensive is also the answer when no
        /// opponent is set at all.
        /// </summary>
        public ArenaBattleType GetActiveBattleType() => (RevengeData, RetryData) switch
        {
            (not null, _) => ArenaBattleType.OffensiveRevenge,
            (_, not null) => ArenaBattleType.OffensiveRetry,
            _ => ArenaBattleType.Offensive,
        };
    }

    /// <summary>What other players' battles change too.</summary>
    public sealed class RemoteData
    {
        /// <summary>The newest first.</summary>
        [SfcParameter("battleHistory")] public List<ArenaBattleData> BattleHistory { get; set; } = [];
        /// <summary>
        /// ArenaRules.GetStanding passes this on with the trophies to find the player's standing.
        /// </summary>
        [SfcParameter("highScoreSeason")] public int HighScoreSeason { get; set; }
        [SfcParameter("protectionTimestamp")] public long ProtectionTimestamp { get; set; }

        /// <summary>Unlocked beyond the first six.</summary>
        [SfcParameter("defensiveSlots")] public int DefensiveSlots { get; set; }

        /// <summary>
        /// The first match is the newest, by the order of the list. Revenges and retries count too;
        /// null when the player has not attacked.
        /// </summary>
        public ArenaBattleData? LastOffensiveBattle() => BattleHistory.Find(battle => battle.IsOffensiveBattle());
    }
}
