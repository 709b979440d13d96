using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <summary>Whom a player may fight at one moment, and for what. The game asks in order to offer it, and the server in order to allow it.</summary>
/// <param name="now">Unix milliseconds.</param>
public sealed class ArenaRules(GameContent content, ArenaData.PrivateData own, ArenaData.RemoteData shared, long now)
{
    /// <summary>For how many milliseconds a refusal counts towards the limit of rerolls.</summary>
    public const long RefusedDelay = TimeSpan.MillisecondsPerMinute;

    public const int BaseTeamSlots = 6;

    private const long Hour = TimeSpan.MillisecondsPerHour;

    private ArenaMatchmakingConfig Config => content.Options.ArenaMatchmakingConfig ?? new();

    /// <summary>Milliseconds; 0 when a reroll is allowed now.</summary>
    public static long TimeRemainingBeforeReroll(List<ArenaMatchmakingRefusedData> refusedPlayers, int maximumPerMinute, long currentTime)
    {
        var recent = refusedPlayers.TakeWhile(refusal => refusal.Timestamp >= currentTime - RefusedDelay).ToList();
        return recent.Count == 0 || recent.Count < maximumPerMinute ? 0 : recent[^1].Timestamp + RefusedDelay - currentTime;
    }

    /// <summary>The battle against a defence. Both sides must build the same, or no move will agree.</summary>
    public static BattleData CreateBattle(OrvaneConfig options, List<ArenaDragonData> defence, string? botId = null)
    {
        var adjustment = GetAdjustmentForBattle(options, defence.Count, botId);
        return new BattleData
        {
            Waves = [new WaveInfo { EnemyCount = defence.Count }],
            PvpEnemies = defence.ConvertAll(dragon =>
                new BattlePvpEnemy { DragonId = dragon.Id, Level = dragon.Level, AbilityLevel = dragon.AbilityRank, AdjustmentId = adjustment }),
        };
    }

    public static string GetAdjustmentForBattle(OrvaneConfig options, int enemyDragonsCount, string? botId) =>
        !string.IsNullOrEmpty(botId) && botId == options.ArenaMatchmakingConfig?.BotIdFtueAfterReroll
            ? options.ArenaMatchmakingConfig.BotBattleAdjustment ?? ""
            : options.GetAdjustementIdForArenaDragonCount(enemyDragonsCount);

    public static ArenaDragonData Describe(PlayerDragonData dragon) =>
        new() { Id = dragon.Id, Level = dragon.Level, Tier = dragon.Tier, AbilityRank = dragon.AbilityRank };

    /// <summary>Why there is no revenge on somebody; none when there is. A limit refuses only once it is exceeded.</summary>
    public ErrorType? RefuseRevenge(long opponentId)
    {
        var lost = shared.BattleHistory.Find(battle => battle.IsDefensiveBattle() && battle.OpponentId == opponentId && !battle.PlayerWon);
        return shared.BattleHistory.Exists(battle => battle.IsRevenge() && battle.OpponentId == opponentId) ? ErrorType.ArenaMatchmakingRevengeAlreadyTaken
            : BattlesOf(ArenaBattleType.OffensiveRevenge).Count() > Config.RevengePerSeason ? ErrorType.ArenaMatchmakingRevengeTooManyRevenges
            : lost == null ? ErrorType.ArenaMatchmakingRevengeBattleNotFound
            : lost.EndTimestamp <= now - (Config.RevengeMaxInHours * Hour) ? ErrorType.ArenaMatchmakingRevengeBattleExpired
            : null;
    }

    /// <summary>Why an attack cannot be tried again; none when it can.</summary>
    public ErrorType? RefuseRetry(long opponentId, string? botId)
    {
        var retries = BattlesOf(ArenaBattleType.OffensiveRetry).ToList();
        var last = LastAttackOn(opponentId, botId);
        return retries.Count > Config.RetryPerSeason ? ErrorType.ArenaMatchmakingRetryTooManyRetries
            : retries.Count(battle => battle.IsOpponent(opponentId, botId)) > Config.RetryAttemptsPerPlayer ? ErrorType.ArenaMatchmakingRetryMaxAttempts
            : last == null ? ErrorType.ArenaMatchmakingRetryOpponentNotFound
            : last.EndTimestamp <= now - (Config.RetryMaxInHours * Hour) ? ErrorType.ArenaMatchmakingRetryBattleExpired
            : last.PlayerWon ? ErrorType.ArenaMatchmakingRetryWonAgainstOpponent
            : null;
    }

    /// <summary>Why somebody is not offered again so soon; none when nothing speaks against it.</summary>
    public ErrorType? RefuseOpponent(long accountId)
    {
        var refused = own.RefusedMatchMakingData.TakeWhile(refusal => refusal.Timestamp >= now - (Config.SameOpponentRematchInHours * Hour));
        var fought = BattlesOf(ArenaBattleType.Offensive).TakeWhile(battle => battle.StartTimestamp + (Config.SameOpponentRebattleInHours * Hour) >= now);
        return refused.Any(refusal => refusal.OpponentId == accountId) ? ErrorType.ArenaMatchmakingOpponentAlreadyRejected
            : fought.Any(battle => battle.OpponentId == accountId) ? ErrorType.ArenaMatchmakingOpponentAlreadyFought
            : null;
    }

    public ArenaBattleData? LastAttackOn(long opponentId, string? botId) =>
        shared.BattleHistory.Find(battle => battle.IsOffensiveBattle() && battle.IsOpponent(opponentId, botId));

    public ArenaStanding GetStanding(int trophies) =>
        content.Arena.GetArenaStandingDataForSeason(trophies, shared.HighScoreSeason)?.Standing ?? ArenaStanding.None;

    /// <summary>The medals for beating so many dragons.</summary>
    public int GetMedalsForWin(int trophies, int defenders, bool isRevenge, bool isCheater)
    {
        var (options, arena) = (content.Options, content.Options.ArenaConfig ?? new());
        var medals = arena.MedalsPlayerWin + options.GetMedalBonusForStanding(GetStanding(trophies))
            + (defenders * arena.MedalsOpponentDragonDeafeated) + options.GetMedalBonusForWinStreak(own.CurrentWinStreak);
        return (int)Math.Round(medals * (isRevenge ? Config.RevengeMedalMultiplier : 1) * (isCheater ? Config.CheaterMedalsModifier : 1));
    }

    /// <summary>The change of trophies after a victory and after a defeat, which takes no more than the player has.</summary>
    public (int Win, int Loss) GetTrophiesAtStake(ArenaMatchmakingData opponent, int trophies) =>
        (opponent.TrophiesWin + content.Options.GetTrophyBonusForWinStreak(own.CurrentWinStreak), Math.Max(opponent.TrophiesLost, -trophies));

    private IEnumerable<ArenaBattleData> BattlesOf(ArenaBattleType type) => shared.BattleHistory.Where(battle => battle.GetBattleType() == type);
}
