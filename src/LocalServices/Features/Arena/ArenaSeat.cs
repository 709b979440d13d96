using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>A player's place in the arena: trophies, defence, protection, streak, the road, and the way from season to season.</summary>
public sealed class ArenaSeat(Player player)
{
    public Matchmaker Matchmaker { get; } = new(player);

    public Duels Duels { get; } = new(player);

    public ArenaData.PrivateData Own => player.Game.ArenaPrivateData ??= new() { ClaimedSeasonEnd = Season.ToPlayAt(player.Now).Start };

    public ArenaData.RemoteData Shared => player.Game.ArenaRemoteData ??= new();

    public ArenaRules Rules => new(player.Content, Own, Shared, player.Now);

    /// <summary>The one that the player is in, which lasts until he has claimed its end.</summary>
    public Season Season => Season.At(Own.ClaimedSeasonEnd);

    /// <summary>The strongest first, each kind once.</summary>
    public IEnumerable<PlayerDragonData> Strongest => player.Game.Dragons.Where(player.CanFight)
        .OrderByDescending(dragon => player.KindOf(dragon).GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank))
        .DistinctBy(dragon => dragon.Id);

    /// <summary>
    /// Whom the player may attack with: the strongest of each colour, since the gems of a missing one hardly hit, or just the strongest, if he has hardly
    /// raised the others.
    /// </summary>
    public List<List<PlayerDragonData?>> Attackers
    {
        get
        {
            var strongest = Strongest.ToList();
            List<PlayerDragonData?> ofAllColours = [.. strongest.DistinctBy(dragon => player.KindOf(dragon).ClassType).Concat(strongest).Distinct().Take(PlayerTeamData.TeamSize)];
            List<PlayerDragonData?> best = [.. strongest.Take(PlayerTeamData.TeamSize)];
            return best.TrueForAll(ofAllColours.Contains) ? [best] : [ofAllColours, best];
        }
    }

    public bool IsSeasonOver => player.Now >= Season.DownTime;

    public int Trophies => player.World.Neighbours.Find(player.Account.Id) is { } neighbour
        ? new Ladder(player.World, Season.At(player.Now)).TrophiesOf(neighbour)
        : player.Wallet[ResourceType.Trophy];

    public List<ArenaDragonData> Defence =>
    [
        .. from member in Own.DefensiveTeam
           join dragon in player.Game.Dragons on member.Uid equals dragon.Uid
           orderby member.Position
           select ArenaRules.Describe(dragon),
    ];

    /// <summary>The lesson is fought against its own bots, in any season.</summary>
    public bool IsInTutorial => player.State.Tutorials.Exists(state => state is { TutorialId: "Arena", OverallState: TutorialOverallState.Started });

    private OrvaneConfig Options => player.Content.Options;

    private bool IsUnlocked => Options.GetFeatureUnlockLevel(Feature.Arena) is >= 0 and var level && player.PlayerLevel >= level;

    private Ladder Ladder => new(player.World, Season);

    public bool IsProtectedAt(long time) => Shared.ProtectionTimestamp > time;

    public int SlotsAt(int highScore) =>
        ArenaRules.BaseTeamSlots + (player.Content.Arena.GetStandings()?.Count(step => step.NewTeamSlot && step.TrophyCount <= highScore) ?? 0);

    /// <summary>Seasons pass unnoticed for whom the arena was still locked. Whoever may fight stands on the ladder.</summary>
    public void KeepUp()
    {
        Matchmaker.ForgetLost();
        Own.RerollTimestamp = player.Energies.Grow(ResourceType.ArenaReroll).Timestamp;
        Shared.HighScoreSeason = Math.Max(Shared.HighScoreSeason, Trophies);
        NoteTruces();
        if (!IsUnlocked || !Ladder.Players.ContainsKey(player.Account.Id))
        {
            Own.ClaimedSeasonEnd = Season.ToPlayAt(player.Now).Start;
        }

        if (IsUnlocked && !IsSeasonOver)
        {
            SetTrophies(Trophies);
        }
    }

    public void RequireOpen()
    {
        if (!player.IsOpen(Feature.Arena))
        {
            throw new CommandException("The arena is closed to the player.", IsUnlocked ? ErrorType.ArenaFeatureUnavailable : ErrorType.ArenaLevelRequired);
        }
    }

    /// <summary>Refuses unless battles may begin.</summary>
    public void RequireRunningSeason()
    {
        RequireOpen();
        var lastCall = new ArenaSeasonData { SeasonDownTime = Season.DownTime }.GetGameDowntime(Options.ArenaConfig);
        if ((player.Now < Season.Start || player.Now >= lastCall) && !IsInTutorial)
        {
            throw new CommandException("No season is running for the player.", ErrorType.ArenaJoinBattleSeasonOver);
        }
    }

    public void SetTrophies(int trophies)
    {
        player.Wallet[ResourceType.Trophy] = trophies;
        Shared.HighScoreSeason = Math.Max(Shared.HighScoreSeason, trophies);
        SetSlots(SlotsAt(Shared.HighScoreSeason));
        Ladder.Enter(player.Account.Id, trophies);
    }

    /// <summary>Defenders whose places close go back to the roster.</summary>
    public void SetSlots(int slots)
    {
        Shared.DefensiveSlots = slots - ArenaRules.BaseTeamSlots;
        Own.DefensiveTeam.RemoveAll(member => member.Position >= slots);
    }

    public void SetDefence(List<PlayerTeamData.Member> team)
    {
        RequireOpen();
        var fits = team.TrueForAll(member => member.Position >= 0 && member.Position < ArenaRules.BaseTeamSlots + Shared.DefensiveSlots);
        var dragons = team.ConvertAll(member => player.FindDragon(member.Uid));
        if (!fits || team.DistinctBy(member => member.Position).Count() < team.Count || dragons.DistinctBy(dragon => dragon.Id).Count() < team.Count
            || !dragons.TrueForAll(player.CanFight))
        {
            throw new CommandException("These dragons cannot be the defence.", CommandException.ServerError);
        }

        // A defender who is only gone, as after a release, sets up nothing.
        var isSetUp = team.Exists(member => !Own.DefensiveTeam.Exists(old => (old.Uid, old.Position) == (member.Uid, member.Position)));
        Own.DefensiveTeam = [.. team.OrderBy(member => member.Position)];
        player.Missions.Count(MissionType.PvpDefenseSetup, isSetUp ? 1 : 0);
    }

    /// <summary>Fills so many places with the strongest dragons.</summary>
    public void DefendWithBest(int count) => Own.DefensiveTeam =
        [.. Strongest.Take(count).Select((dragon, place) => new PlayerTeamData.Member { Uid = dragon.Uid, Position = place })];

    public void BuyProtection()
    {
        RequireRunningSeason();
        if (IsProtectedAt(player.Now))
        {
            throw new CommandException("The player is protected already.", ErrorType.ArenaOpponentProtected);
        }

        var price = Options.GetRuneCostForCurrentProtectionUpsell(Own.ProtectionPurchaseCount++);
        player.Wallet.Spend(ResourceType.Rune, price, ErrorType.ArenaProtectionUpsellNotEnoughRunes);
        var hours = Options.ArenaMatchmakingConfig?.ProtectionDurationUpsell ?? 0;
        Shared.ProtectionTimestamp = Math.Min(player.Now + (hours * TimeSpan.MillisecondsPerHour), Season.DownTime);

        // It lies on the same shelf as what costs medals.
        player.Missions.Count(MissionType.PvpShopBuyItem);
    }

    /// <summary>Only while it can be of use: the next season begins without one.</summary>
    public void RestoreStreak()
    {
        RequireRunningSeason();
        if (Own.CurrentWinStreak > 0 || Own.PreviousWinStreak < Math.Max(Options.ArenaConfig?.WinStreakUpsellWinRequired ?? 0, 1))
        {
            throw new CommandException("The player has lost no streak.", ErrorType.ArenaEndBattleNoOffensiveBattle);
        }

        player.Wallet.Spend(ResourceType.Rune, Options.GetRuneCostForWinStreakUpsell(Own.WinStreakUpsellCount++), ErrorType.ShopNotEnoughRunes);
        (Own.CurrentWinStreak, Own.PreviousWinStreak) = (Own.PreviousWinStreak, 0);
    }

    public RewardPayload ClaimStep(int trophyCount)
    {
        RequireOpen();
        var reward = player.Content.Arena.GetStandings()?.Find(step => step.TrophyCount == trophyCount)?.RewardGuid;
        ErrorType? refusal = string.IsNullOrEmpty(reward) ? ErrorType.ArenaCollectNoReward
            : Shared.HighScoreSeason < trophyCount ? ErrorType.ArenaCollectNotEnoughTrophies
            : Own.ClaimedSeasonRewards.Contains(trophyCount) ? ErrorType.ArenaCollectAlreadyClaimed
            : null;
        if (refusal != null)
        {
            throw new CommandException($"The step at {trophyCount} trophies gives nothing now.", refusal.Value);
        }

        Own.ClaimedSeasonRewards.Add(trophyCount);
        return player.Rewards.Give(reward);
    }

    /// <summary>
    /// Pays for the season that the player was in, however long ago, and puts him into the one that can be played now. With it comes what he
    /// hasn't collected on the road, which begins anew.
    /// </summary>
    public ArenaEndSeasonConfirmResponse EndSeason()
    {
        RequireOpen();
        if (!IsSeasonOver)
        {
            throw new CommandException("The player's season is not over.", player.Now < Season.Start ? ErrorType.ArenaNoSeasonToEnd : ErrorType.ArenaEndSeasonNotOver);
        }

        Duels.Abandon();
        var (road, top) = (player.Content.Arena, Ladder.GetTop());
        var rank = top.FindIndex(entry => entry.Id == player.Account.Id) + 1;
        var bracket = rank > 0 ? road.GetLeaderboardDataForRank(rank) : null;
        var league = road.GetSeasonRewardData()?.Find(entry => entry.Standing == Rules.GetStanding(Trophies));
        string?[] rewards = [bracket?.RewardGuid, league?.RewardGuid, .. GetUncollectedSteps().Select(step => step.RewardGuid)];
        var answer = new ArenaEndSeasonConfirmResponse
        {
            Rank = rank,
            RankBracket = bracket?.Rank ?? 0,
            FinalTrophyCount = Trophies,
            FinalHighScore = Shared.HighScoreSeason,
            Rewards = rewards.Select(reward => player.Rewards.Give(reward)).Aggregate(RewardPayload.Add),
            UpdatedResources = player.Game.Resources,
        };
        BeginSeason(champion: top[0].Id);
        (answer.Private, answer.Remote) = (Own, Shared);
        return answer;
    }

    /// <summary>Rows go in at the top. Those of a revenge or a retry stay for the season, because its limits count them.</summary>
    public void Log(ArenaBattleData battle)
    {
        var log = Shared.BattleHistory;
        log.Insert(0, battle);
        var lastAttack = Shared.LastOffensiveBattle();
        if (log.Count > ArenaSetup.Current.LogLength && log.FindLast(old => !old.IsRevenge() && !old.IsRetry() && old != lastAttack) is { } oldest)
        {
            log.Remove(oldest);
        }
    }

    /// <summary>The player sees in the log whom he can't meet again for now.</summary>
    private void NoteTruces()
    {
        foreach (var battle in Shared.BattleHistory.Where(static battle => !battle.PlayerWon))
        {
            battle.OpponentProtected = Rival.Find(battle.OpponentId, player.World)?.IsProtected == true;
        }
    }

    private IEnumerable<ArenaStandingData> GetUncollectedSteps() => (player.Content.Arena.GetStandings() ?? []).Where(
        step => !string.IsNullOrEmpty(step.RewardGuid) && step.TrophyCount <= Shared.HighScoreSeason && !Own.ClaimedSeasonRewards.Contains(step.TrophyCount));

    private void BeginSeason(long champion)
    {
        var (config, trophies) = (Options.ArenaConfig ?? new(), Trophies);
        var lost = (int)(Math.Max(trophies - config.ArenaResetMinimumTrophy, 0) * config.SeasonBeginTrophyLossPercentage);
        player.Game.ArenaPrivateData = new ArenaData.PrivateData
        {
            ClaimedSeasonEnd = Season.ToPlayAt(player.Now).Start,
            PreviousChampion = champion,
            PreviousSeasonScore = trophies,
            DefensiveTeam = Own.DefensiveTeam,
            RerollTimestamp = Own.RerollTimestamp,
            ProtectionUpsellTimestamp = Own.ProtectionUpsellTimestamp,
        };
        (player.Game.ArenaRemoteData, player.State.Arena) = (new(), new() { RestsUntil = player.Now, HadWonOften = Matchmaker.HasWonOften });
        SetTrophies(Math.Min(trophies - lost, config.ArenaResetTrophyAmount));
        player.Energies.Fill(ResourceType.PvPEnergy);
        player.Shop.Arena.Replenish();
    }
}
