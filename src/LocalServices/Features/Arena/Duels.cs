/*
 * Runs an attack from its opening to its payment. Join uses up the opponent, opens the battle and
 * logs a row; KeepAlive pushes the deadline on; End or Abandon leads to Settle, which lets the
 * battle engine decide and then pays. The state is spread over three places that belong together:
 * the Duel in the player's state, the current battle in player.Battles, and the log row, found by
 * the loop's id. IsOver on the Duel makes sure that an attack is settled only once.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The course of a player's attack: it costs energy, has to be kept alive, and ends once, the way the server's engine has seen it.</summary>
public sealed class Duels(Player player)
{
    /// <summary>None when no attack is running.</summary>
    public Duel? Running => player.State.Arena.Duel is { IsOver: false } duel ? duel : null;

    private ArenaSeat Seat => player.Arena;

    /// <summary>None when another battle has been begun since.</summary>
    private StartedBattle? Battle => player.Battles.Current is { Type: BattleType.PvP } battle ? battle : null;

    /// <summary>Begins the battle against the chosen opponent, who is used up by that. An attack that was left open is lost.</summary>
    public JoinArenaLoopResponse Join(int teamIndex, ArenaBattleType type)
    {
        var (own, team) = (Seat.Own, player.Game.TeamState.Teams.ElementAtOrDefault(teamIndex));
        // An opponent waiting for another type of battle counts as none here; the refusal below
        // tells the two cases apart.
        var opponent = own.GetActiveBattleType() == type ? own.GetActiveMatchmakingData() : null;
        if (team == null)
        {
            throw new CommandException($"The player has no team {teamIndex}.", ErrorType.ArenaJoinBattleSave);
        }

        player.Game.TeamState.CurrentTeamIndex = teamIndex;

        // The answer was lost, and is asked for again.
        if (opponent == null && Running is { } begun && begun.Type == type && Battle is { Moves: null, Outcome: null })
        {
            // The first request has already used up the opponent and paid the energy, so this one
            // is free and keeps the Duel and its row. Once a move or an outcome is recorded, a
            // request no longer counts as a repeat.
            return Open(begun.Opponent, team, cost: 0);
        }

        Seat.RequireRunningSeason();
        if (opponent == null)
        {
            throw new CommandException(
                $"The player has no opponent for a battle of the type {type}.",
                own.GetActiveMatchmakingData() == null ? ErrorType.ArenaJoinBattleNotMatched : ErrorType.ArenaMatchmakingWrongBattleType);
        }

        // Must come before Open, since Settle needs the old battle to be the current one still. It
        // may also change the trophies and the high score, which the new duel and its row are to
        // start from.
        Abandon();
        var answer = Open(opponent, team, player.Content.Options.ArenaConfig?.ArenaBattleEnergyCost ?? 0);
        // Assigned only after Open has returned, so a refusal there, as for lack of energy, leaves
        // no new duel behind.
        var duel = player.State.Arena.Duel = new Duel(ServiceWorld.MakeSecret(), type, opponent, Seat.Shared.HighScoreSeason);
        // Any attack uses up a pending revenge or retry, but only a usual one uses up the matched
        // opponent, who otherwise goes on waiting.
        own.RevengeData = null;
        own.RetryData = null;
        if (type == ArenaBattleType.Offensive)
        {
            own.MatchmakingData = null;
        }

        // Logged at once, because Settle pays only an attack whose row it finds. Empty places in
        // the team are left out.
        Seat.Log(DuelLog.Begin(duel.LoopId, type, Battle!.Team.OfType<PlayerDragonData>(), Seat.Trophies, opponent, player.Now));
        // Needs the new Duel in place, as Find looks it up.
        KeepAlive(duel.LoopId);
        return answer;
    }

    /// <summary>Coming back costs nothing, and the game has all that it needs to go on.</summary>
    public JoinArenaLoopResponse Rejoin(string loopId, ArenaBattleType type)
    {
        if (Find(loopId, ErrorType.ArenaJoinBattleNotMatched).Type != type)
        {
            throw new CommandException($"The battle is not of the type {type}.", ErrorType.ArenaMatchmakingWrongBattleType);
        }

        // Also refuses a duel that is over, so nobody can come back to one.
        KeepAlive(loopId);
        return new() { Remote = Seat.Shared };
    }

    public void KeepAlive(string loopId)
    {
        if (Find(loopId, ErrorType.ArenaJoinBattleOverLoop).IsOver)
        {
            throw new CommandException("The battle is over.", ErrorType.ArenaJoinBattleOver);
        }

        var silence = player.Now + (ArenaSetup.Current.SilenceSeconds * TimeSpan.MillisecondsPerSecond);
        // While the season runs, the deadline never lies past its end: with 90 seconds of allowed
        // silence and 30 left in the season, it is 30 seconds away. After the season, as in a
        // tutorial battle, only the silence counts, because the other limit has already passed.
        ArenaClock.SetDeadline(player, Seat.IsSeasonOver ? silence : Math.Min(silence, Seat.Season.DownTime));
    }

    /// <summary>What the game reports doesn't count. Who asks again gets the same answer, and nothing more.</summary>
    public EndArenaBattleLoopResponse End(string loopId)
    {
        var duel = Find(loopId, ErrorType.ArenaEndBattleNoOffensiveBattle);
        if (!duel.IsOver)
        {
            Settle(duel);
        }

        // The high score comes from the Duel, where it was noted at the start, so a repeated
        // request reports the same one although payment has raised the current one.
        return new() { UpdatedResources = player.Game.Resources, PreviousHighscore = duel.HighScoreBefore, Private = Seat.Own, Remote = Seat.Shared };
    }

    /// <summary>Ends the running attack without the player. It is lost, unless his last move has won it.</summary>
    /// <returns>Whether one was lost by this.</returns>
    public bool Abandon() => Running is { } duel && !Settle(duel);

    private Duel Find(string loopId, ErrorType otherwise) =>
        player.State.Arena.Duel is { } duel && duel.LoopId == loopId ? duel : throw new CommandException("This is not the player's battle.", otherwise);

    private JoinArenaLoopResponse Open(ArenaMatchmakingData opponent, PlayerTeamData team, int cost)
    {
        // Energy is spent first, so that a player without enough of it gets no battle.
        var energy = player.Energies.Spend(ResourceType.PvPEnergy, cost, ErrorType.ArenaJoinBattleNotEnoughEnergy);
        var enemies = ArenaRules.CreateBattle(player.Content.Options, opponent.OpponentTeam, opponent.BotId);
        var battle = player.Battles.Open(new BattlePlan(BattleType.PvP, "", "", enemies, Energy: null), team);
        return new()
        {
            Remote = Seat.Shared,
            UpdatedResources = [energy],
            IsAuthoritative = battle.IsAuthoritative,
            GameState = battle.GameState,
            SetupInfo = battle.SetupInfo,
        };
    }

    private bool Settle(Duel duel)
    {
        // This empty report, a defeat without wounds, stands if another battle has replaced this
        // one or playing it again yields nothing.
        var report = new ArenaEndBattleLoopData();
        if (Battle is { } battle)
        {
            player.Battles.SettleIfFoughtOut(battle);
            // An outcome already recorded as a defeat rules out a win here; with none recorded, or
            // a victory, the replay decides.
            report = player.Battles.PlayAgain(battle, check => check.GetArenaReport(mayBeWon: battle.Outcome is not { IsVictory: false })) ?? report;
            // An outcome that is already there is kept. The payload is empty because Pay hands out
            // what the duel earns.
            battle.Outcome ??= new BattleOutcome(report.BattleWon, 0, new RewardPayload());
        }

        duel.IsOver = true;
        ArenaClock.SetDeadline(player, null);
        if (Seat.Shared.BattleHistory.Find(row => row.LoopUuid == duel.LoopId) is { } row)
        {
            // Pay reads the result and the wounds that this writes, so it can't go first.
            DuelLog.Finish(row, report, player.Content, player.Now);
            Pay(row, duel);
            DuelLog.TellDefender(row, duel.Opponent, Rival.Of(player), player.World);
            CountStreak(row.PlayerWon);
        }

        return report.BattleWon;
    }

    private void Pay(ArenaBattleData row, Duel duel)
    {
        // The trophies are read once, before SetTrophies changes them, so stake and medals both
        // follow from the standing before the payment.
        var (rules, trophies, isRevenge) = (Seat.Rules, Seat.Trophies, duel.Type == ArenaBattleType.OffensiveRevenge);
        var (win, loss) = rules.GetTrophiesAtStake(duel.Opponent, trophies);
        row.TrophiesPlayer = row.PlayerWon ? win : loss;
        // A lost attack still earns medals for each enemy dragon that fell: two of them at 5
        // medals each bring 10.
        row.MedalsPlayer = row.PlayerWon
            ? rules.GetMedalsForWin(trophies, row.OpponentTeam.Count, isRevenge, player.Account.IsCheater)
            : DuelLog.CountFallen(row.OpponentTeam, player.Content) * (player.Content.Options.ArenaConfig?.MedalsOpponentDragonDeafeated ?? 0);
        Seat.SetTrophies(trophies + row.TrophiesPlayer);
        player.Wallet[ResourceType.Medal] += row.MedalsPlayer;
        player.Missions.Count(MissionType.EarnTrophies, row.TrophiesPlayer);
        player.Missions.Count(MissionType.PvpRevenge, isRevenge && row.PlayerWon ? 1 : 0);
    }

    private void CountStreak(bool isWon)
    {
        var own = Seat.Own;
        // Reads the streak before it grows below, so the first win doesn't count for the mission
        // and the second does. The timestamp likewise marks only the win that starts a streak.
        player.Missions.Count(MissionType.PvpWinStreak, isWon && own.CurrentWinStreak > 0 ? 1 : 0);
        // A loss moves the streak to PreviousWinStreak, from where RestoreStreak can bring it
        // back. After four wins, one loss leaves 0 and 4, but a second leaves 0 and 0, and a win
        // instead leaves 1 and 0.
        own.WinStreakTimestamp = isWon && own.CurrentWinStreak == 0 ? player.Now : own.WinStreakTimestamp;
        (own.CurrentWinStreak, own.PreviousWinStreak) = isWon ? (own.CurrentWinStreak + 1, 0) : (0, own.CurrentWinStreak);
    }
}

/// <summary>The report that every battle sends is taken, but a duel is paid at its own end.</summary>
internal sealed class ArenaBattles : BattleKind
{
    public override bool Covers(BattleType type) => type == BattleType.PvP;

    /// <summary>
    /// Empty, because Settle pays trophies and medals; a reward here would come on top of them.
    /// </summary>
    public override RewardPayload End(Player player, StartedBattle battle, BattleEndData result) => new();

    public override void PayContinue(Player player, StartedBattle battle, ContinueBattleResponse answer) =>
        throw new CommandException("A lost duel stays lost.", ErrorType.ArenaJoinBattleOver);
}
