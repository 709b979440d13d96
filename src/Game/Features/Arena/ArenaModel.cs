using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The arena's seasons, where the search and the attack stand, and what follows from the player's records. Times are Unix milliseconds.</summary>
public sealed class ArenaModel : IModel
{
    public const int BaseTeamSlots = ArenaRules.BaseTeamSlots;

    // What the player has seen is kept in the preferences, under these names.
    public const string LastLogSeenTimestamp = "LastLogSeenTimestamp";
    public const string DefenseSlotAmount = "DefenseSlotAmount";
    public const string PreviouslyViewedScore = "PreviouslyViewedScore";
    public const string PreviouslyViewedStanding = "PreviouslyViewedStanding";
    public const string LastSeenShopTimestamp = "LastSeenShop";
    private const string UnseenDuel = "UnseenDuel";

    private const int TiersInLeague = 3;

    /// <summary>Nobody tells when an opponent's truce ends, so the player may ask again after a while.</summary>
    private const long TruceMemory = 10 * TimeSpan.MillisecondsPerMinute;

    private static readonly string[] LeagueKeys = ["lead", "copper", "bronze", "silver", "gold", "crystal", "challenger"];
    private static readonly string[] Numerals = ["I", "II", "III"];

    private readonly Dictionary<long, long> _trucesSeen = [];

    /// <summary>Empty until the server has told it.</summary>
    public static ArenaData.PrivateData Own => Player.ArenaData.Private ?? new();

    public static ArenaData.RemoteData Shared => Player.ArenaData.Remote ?? new();

    public static int Trophies => Player.GetResourceAmount(ResourceType.Trophy);

    public static ArenaRules Rules => new(DatabaseManager.Content, Own, Shared, Now);

    /// <summary>The player's standing in this season.</summary>
    public static ArenaStanding Standing => Rules.GetStanding(Trophies);

    /// <summary>The next that so many trophies lead to. Whoever has dropped a little below his league is still in it.</summary>
    public static ArenaStandingData? GetNextStanding(int trophies)
    {
        var standing = Rules.GetStanding(trophies);
        return ArenaDatabase.Get().GetStandings()?.FindLast(step => step.Standing > standing && step.TrophyCount > trophies);
    }

    /// <summary>The places of the defence team.</summary>
    public int TotalTeamSlots => BaseTeamSlots + Shared.DefensiveSlots;

    /// <summary>Both seasons are empty until the server has told them.</summary>
    public ArenaSeasonData SeasonData { get; set; } = new();

    public ArenaSeasonData PreviousSeasonData { get; set; } = new();

    public long NextLeaderboardRefresh { get; set; }

    public long LeaderboardRefreshDelay { get; set; }

    public StateMachine MatchmakingStateMachine { get; set; } = new([]);

    public ArenaMatchmakingState MatchmakingState => (ArenaMatchmakingState)MatchmakingStateMachine.GetCurrentState();

    /// <summary>Whether another opponent has been asked for, so that the present one can't be fought any more.</summary>
    public bool IsOpponentLeaving => MatchmakingState is ArenaMatchmakingState.RerollMatchmaking or ArenaMatchmakingState.RerollWaitForMatchmaking
        or ArenaMatchmakingState.ExpiredOpponentMatchmaking or ArenaMatchmakingState.ExpiredOpponentWaitForMatchmaking;

    /// <summary>Seconds that the current step has waited.</summary>
    public float MatchmakingElapsed { get; set; }

    public bool MatchmakerConnected { get; set; }

    /// <summary>Whom the matchmaker has named; 0 for nobody.</summary>
    public long OpponentMatchmaking { get; set; }

    public long OpponentRevengeMatchmaking { get; set; }

    public long OpponentRetryMatchmaking { get; set; }

    public string BotRetryMatchmaking { get; set; } = "";

    public ArenaBattleState BattleState { get; set; }

    public ArenaBattleType ArenaBattleType { get; set; }

    /// <summary>Of the running attack; empty without one.</summary>
    public string LoopId { get; set; } = "";

    public int CurrentEnemyTrophies { get; set; }

    public int CurrentEnemyHighScore { get; set; }

    /// <summary>The high score before what the arena's screen has yet to show. None at the start of the game.</summary>
    public int? PreviousHighscore { get; set; }

    /// <summary>Whether to keep the streak that the last defeat has ended. The player may be in the shop for it.</summary>
    public Question? StreakOffer { get; set; }

    public bool IsStreakOpen => StreakOffer is { IsDone: false };

    /// <summary>An attack has ended, and the arena's screen has not shown its result yet. It does so also when the game was cut off from the attack.</summary>
    public bool HasUnseenResult => BattleState == ArenaBattleState.NotInBattle && !IsStreakOpen && Shared.LastOffensiveBattle() is { } last
        && last.EndTimestamp > last.StartTimestamp && last.LoopUuid == SocialManager.Services.GetPreference<string>(UnseenDuel);

    /// <summary>The arena's screen is only on the way to the one behind it, and offers nothing.</summary>
    public bool IsPassedThrough { get; set; }

    /// <summary>The trophy road is to show a step being reached.</summary>
    public bool RankingUp { get; set; }

    public long GameDowntime => SeasonData.GetGameDowntime(OrvaneConfig.LoadedConfig?.ArenaConfig);

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    private static ArenaMatchmakingConfig Config => OrvaneConfig.LoadedConfig?.ArenaMatchmakingConfig ?? new();

    /// <summary>From 1 to 3 within its league; 0 for no standing.</summary>
    public static int GetTier(ArenaStanding standing) => IsStanding(standing) ? ((int)standing % TiersInLeague) + 1 : 0;

    public static bool IsSameLeague(ArenaStanding oldStanding, ArenaStanding currentStanding) =>
        IsStanding(oldStanding) && IsStanding(currentStanding) && (int)oldStanding / TiersInLeague == (int)currentStanding / TiersInLeague;

    public static string GetStandingLoc(ArenaStanding standing) =>
        !IsStanding(standing) ? ""
        : standing == ArenaStanding.Champion ? Localization.Get("global_arena_rank_champ")
        : Localization.Format($"global_arena_rank_{LeagueKeys[(int)standing / TiersInLeague]}", Numerals[GetTier(standing) - 1]);

    /// <summary>Dragons beyond the first six add less than their power.</summary>
    public static int GetArenaTeamPower(IReadOnlyCollection<PlayerDragonData?> team) => AsDefence(DragonUtils.GetPowerRatingFromTeam(team), team.Count);

    public static int GetArenaTeamPower(IReadOnlyCollection<ArenaDragonData> team) => AsDefence(ArenaUtil.GetArenaTeamPower(team), team.Count);

    /// <summary>What five average dragons of the opponent amount to.</summary>
    public static int GetEnemyTeamPower() => Own.GetActiveMatchmakingData()?.OpponentTeam is { Count: > 0 } team
        ? (int)((float)ArenaUtil.GetArenaTeamPower(team) / team.Count * PlayerModel.NumberDragonsInTeam)
        : 0;

    /// <summary>Empty while a player's name is still being looked up.</summary>
    public static string GetOpponentName(long opponentId, string? botId, int opponentNoun, int opponentAdjective) =>
        !string.IsNullOrEmpty(botId) && (botId == Config.BotIdFtueBeforeReroll || botId == Config.BotIdFtueAfterReroll) ? Localization.Get($"global_arena_{botId}")
        : opponentNoun != 0 && opponentAdjective != 0
            ? Localization.Get($"gamerid_popup_changecoppa_adjective_{opponentAdjective}") + Localization.Get($"gamerid_popup_changecoppa_noun_{opponentNoun}")
        : opponentId != 0 ? PlayerInfo.GetPlayer(opponentId).GamerInfo?.Alias ?? ""
        : "";

    /// <summary>Why the player can't meet somebody again who has beaten him; none when he can.</summary>
    public static ErrorType? RefuseSecondChance(ArenaBattleData battle) =>
        battle.IsOffensiveBattle() ? Rules.RefuseRetry(battle.OpponentId, battle.BotId) : Rules.RefuseRevenge(battle.OpponentId);

    public static bool MatchmakingOpponentValid(long accountId) => Rules.RefuseOpponent(accountId) == null;

    public static int GetProtectionUpsellCost() => OrvaneConfig.GetRuneCostForCurrentProtectionUpsell(Own.ProtectionPurchaseCount);

    /// <summary>Wishes for the names of everybody in the log, and of the opponent.</summary>
    public static void UpdateGamerId()
    {
        var wanted = SocialManager.Instance.GetModel<GamerIdModel>().GamerIdToGet;
        wanted.UnionWith(Shared.BattleHistory.Select(static battle => battle.GetOpponentIdIfReal()));
        wanted.Add(Own.GetActiveMatchmakingData()?.GetOpponentIdIfReal() ?? 0);
        wanted.Remove(0);
    }

    public static bool GamerIdsToRequest() => SocialManager.Instance.GetModel<GamerIdModel>().GamerIdToGet.Any(static id =>
        PlayerInfo.GetPlayer(id).GamerInfo is not { } info || info.GamerId == Localization.Get("gamerid_fallback_name"));

    /// <summary>Sets the battle up that the team screen will show.</summary>
    /// <param name="botId">The lesson's second bot is weaker than any other defence.</param>
    public static void SetupBattle(BattleType type, int energyCost, List<ArenaDragonData> defence, string? botId)
    {
        var battle = ApplicationFacade.GetModel<BattleModel>();
        var enemies = ArenaRules.CreateBattle(DatabaseManager.Content.Options, defence, botId);
        enemies.EnvironmentType = BattleUtil.RandomEnvironmentType(includeAlpha: false);
        battle.SetupBattle(new() { Type = type, EnergyCost = new(ResourceType.PvPEnergy, energyCost), EnvironmentId = BattleUtil.RandomEnvironmentId() });
        battle.SetPvpBattleData(enemies);
    }

    public ArenaSeasonState GetSeasonState()
    {
        var (now, claimedEnd) = (Now, Player.ArenaData.Private?.ClaimedSeasonEnd);
        if (PreviousSeasonData.SeasonEnd == 0 || now >= SeasonData.SeasonEnd)
        {
            return ArenaSeasonState.Invalid;
        }

        if (now >= SeasonData.SeasonDownTime)
        {
            return claimedEnd == SeasonData.SeasonEnd ? ArenaSeasonState.DownTime : ArenaSeasonState.Unclaimed;
        }

        return claimedEnd != PreviousSeasonData.SeasonEnd ? ArenaSeasonState.Unclaimed
            : now >= GameDowntime ? ArenaSeasonState.Pending
            : now >= SeasonData.SeasonStart ? ArenaSeasonState.Active
            : ArenaSeasonState.Invalid;
    }

    /// <summary>The text that tells why no duel, defence or protection is to be had now.</summary>
    public string ReasonToRest => GetSeasonState() == ArenaSeasonState.Unclaimed ? "arena_season_unclaimed_float" : "global_arena_season_downtime_float";

    /// <summary>After a lost defence that the player hasn't looked at, but not too often, and not to somebody who is protected.</summary>
    public bool ShouldShowProtectionUpsell()
    {
        return GetSeasonState() == ArenaSeasonState.Active && Shared.ProtectionTimestamp <= Now
            && Now - Own.ProtectionUpsellTimestamp > Config.ProtectionTimeBetweenUpsell * TimeModel.HoursToMsLong
            && FindUnseenLosses().Count > 0;
    }

    /// <summary>The lost defences that the player hasn't read of in the log, the latest first.</summary>
    public static List<ArenaBattleData> FindUnseenLosses()
    {
        var seen = SocialManager.Services.GetPreference<long>(LastLogSeenTimestamp);
        return Shared.BattleHistory.FindAll(battle => battle.IsDefensiveBattle() && !battle.PlayerWon && battle.StartTimestamp > seen);
    }

    public bool ArenaLeaderboardNeedsRefresh() => !AreCurrent(SeasonData, PreviousSeasonData) || Now >= NextLeaderboardRefresh;

    /// <summary>Whether these are the seasons of now, on the leaderboards that the options name.</summary>
    public static bool AreCurrent(ArenaSeasonData season, ArenaSeasonData previous) =>
        (season.LeaderboardId, previous.LeaderboardId) == (OrvaneConfig.OrvaneEnvConfig?.LeaderboardId, OrvaneConfig.OrvaneEnvConfig?.PreviousLeaderboardId)
        && Now < season.SeasonEnd && previous.SeasonEnd != 0;

    /// <param name="loopId">Of the attack whose result the arena's screen is to show; empty once it has.</param>
    public static void OweResult(string loopId)
    {
        SocialManager.Services.SetPreference(UnseenDuel, loopId);
        SocialManager.Services.SavePreferences();
    }

    /// <summary>Remembers that the server has just refused a battle against somebody because of his truce.</summary>
    public void NoteTruce(long opponentId) => _trucesSeen[opponentId] = Now;

    /// <summary>Whether a second chance after this battle has to wait: the log says so, or a refusal since then.</summary>
    public bool HasTruce(ArenaBattleData battle) => battle.OpponentProtected || (_trucesSeen.TryGetValue(battle.OpponentId, out var seen) && Now < seen + TruceMemory);

    /// <summary>Whether the player may fight against the same opponent again, be it only after his truce.</summary>
    public bool HasSecondChance(ArenaBattleData battle) =>
        !battle.PlayerWon && GetSeasonState() == ArenaSeasonState.Active && RefuseSecondChance(battle) == null;

    public void ResetMatchmakingData() => (OpponentMatchmaking, OpponentRevengeMatchmaking, OpponentRetryMatchmaking, BotRetryMatchmaking) = (0, 0, 0, "");

    public void Clear()
    {
        _trucesSeen.Clear();
        StreakOffer = null;
    }

    private static bool IsStanding(ArenaStanding standing) => standing is >= ArenaStanding.Wood1 and <= ArenaStanding.Champion;

    private static int AsDefence(double power, int dragons) =>
        (int)Math.Round(power / OrvaneConfig.GetDefenseTeamPowerMultiplier(Math.Max(dragons - BaseTeamSlots, 0)));
}
