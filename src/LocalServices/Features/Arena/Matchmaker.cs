using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using OmbrelNet.Matchmaking;

namespace Kelvar.LocalServices.Features;

/// <summary>Finds a player's next opponent: somebody near him on the ladder, a bot where nobody is a match for him, or one with whom he has a score to settle.</summary>
public sealed class Matchmaker(Player player)
{
    private const string Pool = "arena";
    private const int FirstDuels = 3;
    private const int Choice = 10;

    private const int TrialDuels = 50;

    /// <summary>Without much thought, a player should win some three of four duels, and always have something to fear.</summary>
    private static readonly Match Usual = new(Power: 1, LeastVictories: 0.6, MostVictories: 0.85);

    /// <summary>For whoever would rather risk something for more trophies.</summary>
    private static readonly Match Daring = new(Power: 1.1, LeastVictories: 0.35, MostVictories: 0.6);

    /// <summary>Whether the player's first duels are behind him.</summary>
    public bool HasWonOften => player.State.Arena.HadWonOften
        || Seat.Shared.BattleHistory.Count(static battle => battle.IsOffensiveBattle() && battle.PlayerWon) >= FirstDuels;

    /// <summary>Of the player's best dragons, on average.</summary>
    public double OwnPower => Rival.PowerOf(Seat.Strongest.Take(PlayerTeamData.TeamSize).Select(ArenaRules.Describe), player.Content);

    private ArenaSeat Seat => player.Arena;

    private ArenaData.PrivateData Own => Seat.Own;

    private ArenaMatchmakingConfig Config => player.Content.Options.ArenaMatchmakingConfig ?? new();

    private Match Wanted => player.State.Arena.SeeksStronger ? Daring : Usual;

    private bool AwaitsLesson => Seat.IsInTutorial && !Seat.Shared.BattleHistory.Exists(battle => battle.IsOffensiveBattle() && battle.PlayerWon);

    /// <summary>Names somebody on the matchmaker's connection. Finding nobody widens the next search, which ends with a bot.</summary>
    public void Search()
    {
        Seat.RequireRunningSeason();
        Refuse(Own.MatchmakingData != null ? ErrorType.ArenaMatchmakingOpponentAlreadySet : null);
        var found = Own.GetAttempt() == ArenaMatchmakingAttempt.Bot ? null : FindRival(ArenaSetup.Current.SearchRanges[Own.MatchmakingAttempt]);
        player.State.Arena.Offered = found?.Id ?? 0;
        if (found == null)
        {
            Own.MatchmakingAttempt = Math.Min(Own.MatchmakingAttempt + 1, (int)ArenaMatchmakingAttempt.Bot);
        }

        Announce(new() { MatchableProfileAccountId = found?.Id, MatchableProfileMatchmakingPoints = found?.Trophies, PoolId = Pool });
    }

    /// <summary>Takes the one who was named, unless he has become unfit since.</summary>
    public void Accept(long accountId)
    {
        Seat.RequireRunningSeason();
        Refuse(Own.MatchmakingData != null ? ErrorType.ArenaMatchmakingOpponentAlreadyLoaded : Seat.Rules.RefuseOpponent(accountId));
        var rival = Load(accountId);
        Refuse(accountId != player.State.Arena.Offered ? ErrorType.ArenaMatchmakingOpponentInvalidTrophies : null);
        Set(rival);
    }

    public void TakeBot()
    {
        Seat.RequireRunningSeason();
        Refuse(Own.MatchmakingData != null ? ErrorType.ArenaRequestBotMatchmakingAlreadySet
            : Own.GetAttempt() != ArenaMatchmakingAttempt.Bot && !Seat.IsInTutorial ? ErrorType.ArenaRequestBotMatchmakingIncorrectAttempt
            : null);
        var hasRerolled = Own.RefusedMatchMakingData.Count > 0;
        SetBot(!AwaitsLesson ? ChooseBot() : hasRerolled ? Config.BotIdFtueAfterReroll : Config.BotIdFtueBeforeReroll);
    }

    /// <summary>
    /// Takes a free reroll, or else runes, and leads from a usual opponent to a stronger one and back. The lesson's costs nothing and leads to its second bot.
    /// </summary>
    public void Reroll()
    {
        Seat.RequireRunningSeason();
        var rules = player.Content.Options.ArenaConfig ?? new();
        Refuse(Own.MatchmakingData == null ? ErrorType.ArenaMatchmakingRerollNotMatched
            : ArenaRules.TimeRemainingBeforeReroll(Own.RefusedMatchMakingData, rules.MaxRerollsPerMinute, player.Now) > 0 ? ErrorType.ArenaMatchmakingRerollTooMany
            : null);
        NoteRefusal(Own.MatchmakingData!);
        player.State.Arena.SeeksStronger = !AwaitsLesson && !Own.MatchmakingData!.IsFarAbove(Seat.Trophies);
        Own.MatchmakingData = null;
        if (AwaitsLesson)
        {
            SetBot(Config.BotIdFtueAfterReroll);
            return;
        }

        var isFree = player.Energies.Grow(ResourceType.ArenaReroll).Amount > 0;
        player.Wallet.Spend(isFree ? ResourceType.ArenaReroll : ResourceType.Rune, isFree ? 1 : rules.RerollRunesCost, ErrorType.ArenaMatchmakingRerollNotEnoughRunes);
        Own.RerollTimestamp = player.Energies.Grow(ResourceType.ArenaReroll).Timestamp;
        Search();
    }

    public void Expire()
    {
        Refuse(Own.MatchmakingData is not { } opponent ? ErrorType.ArenaMatchmakingOpponentExpiredNoOpponent
            : player.Now < opponent.Timestamp + (Config.NewOpponentInHours * TimeSpan.MillisecondsPerHour) ? ErrorType.ArenaMatchmakingOpponentExpiredNotExpired
            : null);
        Own.MatchmakingData = null;
    }

    public void SeekRevenge(long opponentId)
    {
        Seat.RequireRunningSeason();
        Refuse(Seat.Rules.RefuseRevenge(opponentId));
        (Own.RevengeData, Own.RetryData) = (Load(opponentId).OfferTo(Seat.Trophies, player.Now, Config.RevengeTrophyMultiplier), null);
    }

    /// <summary>A bot exists only in the log, so it comes back from there.</summary>
    public void SeekRetry(long opponentId, string botId)
    {
        Seat.RequireRunningSeason();
        Refuse(Seat.Rules.RefuseRetry(opponentId, botId));
        var lost = Seat.Rules.LastAttackOn(opponentId, botId)!;
        var rival = string.IsNullOrEmpty(lost.BotId) ? Load(opponentId) : new Rival(0, lost.TotalOpponentTrophies, lost.OpponentHighScore, lost.OpponentTeam)
        {
            BotId = lost.BotId,
            Name = (lost.OpponentAdjective, lost.OpponentNoun),
        };
        Refuse(FindFault(rival));
        (Own.RetryData, Own.RevengeData) = (rival.OfferTo(Seat.Trophies, player.Now), null);
    }

    /// <summary>Lets opponents go whose dragons an update has taken: nobody can fight them any more.</summary>
    public void ForgetLost()
    {
        (Own.MatchmakingData, Own.RevengeData, Own.RetryData) = (Keep(Own.MatchmakingData), Keep(Own.RevengeData), Keep(Own.RetryData));

        ArenaMatchmakingData? Keep(ArenaMatchmakingData? opponent) => opponent != null && IsKnown(opponent.OpponentTeam) ? opponent : null;
    }

    public void Set(Rival rival)
    {
        Own.MatchmakingData = rival.OfferTo(Seat.Trophies, player.Now);
        (Own.MatchmakingAttempt, player.State.Arena.Offered, player.State.Arena.SeeksStronger) = (0, 0, false);
    }

    /// <summary>Somebody who can be attacked, or the reason why not.</summary>
    public Rival Load(long accountId)
    {
        var rival = Rival.Find(accountId, player.World);
        Refuse(FindFault(rival));
        return rival!;
    }

    private static void Refuse(ErrorType? reason)
    {
        if (reason != null)
        {
            throw new CommandException($"The matchmaker refuses: {reason}.", reason.Value);
        }
    }

    private ErrorType? FindFault(Rival? rival) =>
        rival == null ? ErrorType.ArenaMatchmakingOpponentFailToRead
        : rival.Id == player.Account.Id ? ErrorType.ArenaMatchmakingOpponentIsSelf
        : rival.IsProtected ? ErrorType.ArenaOpponentProtected
        : rival.Defence.Count == 0 ? ErrorType.ArenaMatchmakingOpponentEmptyDefense
        : !IsKnown(rival.Defence) ? ErrorType.ArenaMatchmakingOpponentFailToRead
        : null;

    private bool IsKnown(List<ArenaDragonData> team) => team.TrueForAll(dragon => player.Content.Dragons.GetDragonById(dragon.Id) != null);

    /// <summary>
    /// Real players come before neighbours: it is more fun to meet them. Neighbours whom the player has outgrown are left out, and those who are too
    /// much for him or in his guild. His first duels are with the weakest of several whom he can beat.
    /// </summary>
    private Rival? FindRival(int range)
    {
        var (trophies, rules, wanted) = (Seat.Trophies, Seat.Rules, Wanted);
        var guild = player.World.Guilds.Of(player.Account.Id);
        var several = new Ladder(player.World, Seat.Season).Everybody
            .Where(entry => wanted == Daring && Neighbourhood.IsNeighbour(entry.Id) ? ArenaMatchmakingData.IsFarAbove(entry.Trophies, trophies) : Math.Abs(entry.Trophies - trophies) <= range)
            .Where(entry => rules.RefuseOpponent(entry.Id) == null)
            .Where(entry => !Neighbourhood.IsNeighbour(entry.Id) || guild?.Has(entry.Id) != true)
            .OrderBy(entry => Neighbourhood.IsNeighbour(entry.Id)).ThenBy(_ => player.Random.Next())
            .Select(entry => Rival.Find(entry.Id, player.World))
            .Where(rival => FindFault(rival) == null && (!Neighbourhood.IsNeighbour(rival!.Id) || IsEqual(rival)))
            .Take(Choice);
        return HasWonOften || wanted == Daring
            ? several.FirstOrDefault(rival => !Neighbourhood.IsNeighbour(rival!.Id) || IsFair(rival, wanted))
            : several.Where(rival => !Neighbourhood.IsNeighbour(rival!.Id) || IsFair(rival, Usual with { MostVictories = 1 }))
                .MinBy(rival => (Neighbourhood.IsNeighbour(rival!.Id), Rival.PowerOf(rival.Defence, player.Content)));
    }

    private bool IsEqual(Rival rival)
    {
        var (power, crowd) = (Rival.PowerOf(rival.Defence, player.Content) / (OwnPower * Wanted.Power), ArenaSetup.Current.Neighbours);
        return power >= crowd.LeastPower && power <= crowd.MostPower;
    }

    private bool IsFair(Rival rival, Match wanted) => wanted.MissedBy(Foresee(rival)) == 0;

    /// <summary>
    /// The share of duels that the player's better team wins, as the screen before the duel will tell him. Two defences of the same power may differ much in that.
    /// </summary>
    private double Foresee(Rival rival)
    {
        var (content, defence) = (CheckedBattle.ContentOf(player.Content), ArenaRules.CreateBattle(player.Content.Options, rival.Defence));
        return Seat.Attackers.Max(team => BattleForecast.Foresee(content, team, defence, TrialDuels));
    }

    /// <summary>
    /// One of the two that come closest to the player in power and are a fair match, and not the one that he has refused or fought last. Where none is fair, as for
    /// somebody who has only a few dragons, one of the two that are nearest to it.
    /// </summary>
    private string? ChooseBot()
    {
        var (road, wanted, power) = (player.Content.Arena, Wanted, OwnPower * Wanted.Power);
        var lastMet = Seat.Shared.BattleHistory.Where(static battle => battle.IsOffensiveBattle())
            .Select(static battle => (Timestamp: battle.StartTimestamp, battle.BotId))
            .Concat(Own.RefusedMatchMakingData.Select(static refusal => (refusal.Timestamp, refusal.BotId)))
            .DefaultIfEmpty()
            .MaxBy(static met => met.Timestamp).BotId;
        var bots = road.GetAllBotIds().Except([Config.BotIdFtueBeforeReroll, Config.BotIdFtueAfterReroll])
            .Select(CreateBot)
            .OrderBy(bot => Math.Abs(Rival.PowerOf(bot.Defence, player.Content) - power)).ToList();
        var fair = bots.Where(bot => bot.BotId != lastMet && IsFair(bot, wanted)).Take(2).ToList();
        if (wanted == Daring && fair.Count == 0)
        {
            // No bot can outgrow a team that is fully grown, and there may be none but the last one.
            player.State.Arena.SeeksStronger = false;
            return ChooseBot();
        }

        return (fair.Count > 0 ? fair : bots.OrderBy(bot => wanted.MissedBy(Foresee(bot))).Take(2)).OrderBy(bot => bot.BotId == lastMet).ThenBy(_ => player.Random.Next()).First().BotId;
    }

    private void SetBot(string? botId) => Set(CreateBot(botId));

    private Rival CreateBot(string? id) => Rival.Bot(
        player.Content.Arena.GetBotArenaTeamDataById(id) ?? throw new CommandException($"There is no bot {id}.", ErrorType.ArenaMatchmakingOpponentFailToRead),
        player,
        isStronger: player.State.Arena.SeeksStronger);

    private void NoteRefusal(ArenaMatchmakingData opponent)
    {
        var forgottenBefore = player.Now - Math.Max(Config.SameOpponentRematchInHours * TimeSpan.MillisecondsPerHour, ArenaRules.RefusedDelay);
        Own.RefusedMatchMakingData.RemoveAll(refusal => refusal.Timestamp < forgottenBefore);
        Own.RefusedMatchMakingData.Insert(0, new() { Timestamp = player.Now, OpponentId = opponent.OpponentId, BotId = opponent.BotId });
    }

    /// <summary>Where the matchmaker's connection has broken, the answer takes the game's.</summary>
    private void Announce(MatchmakingAsynchronousOfflineAnswerReceived answer)
    {
        var queues = player.World.Online.SidesWith<MatchmakingQueue>().Where(side => side.Session.AccountId == player.Account.Id).ToList();
        queues.ForEach(side => player.World.Online.Push(side.Session, answer));
        if (queues.Count == 0)
        {
            player.Tell(answer);
        }
    }

    /// <summary>What an opponent has to be like.</summary>
    /// <param name="Power">As a share of the challenger's.</param>
    /// <param name="LeastVictories">Of somebody who plays without much thought.</param>
    private sealed record Match(double Power, double LeastVictories, double MostVictories)
    {
        /// <returns>By how much. 0 when an opponent is fair who lets himself be beaten that often.</returns>
        public double MissedBy(double victories) => Math.Max(0, Math.Max(LeastVictories - victories, victories - MostVictories));
    }
}

/// <summary>Marks a connection on which a player waits for the matchmaker.</summary>
internal sealed class MatchmakingQueue;
