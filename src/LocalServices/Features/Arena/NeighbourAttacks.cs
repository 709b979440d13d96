using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// Neighbours attack the players near them on the ladder whom they haven't outgrown, while those are away, and come back for revenge or another try.
/// Nobody attacks his own guild, or somebody who stays away for so long that he couldn't take revenge. The engine plays each battle.
/// </summary>
internal sealed class NeighbourAttacks : NeighbourDoings
{
    /// <summary>Plays a team against a defence, and gives the attacker's row with the trophies that were at stake.</summary>
    public static ArenaBattleData Fight(Player attacker, ArenaBattleType type, ArenaMatchmakingData opponent, long time, Random dice)
    {
        var content = attacker.Content;
        var team = attacker.Game.Dragons.Take(PlayerTeamData.TeamSize).ToList();
        var enemies = ArenaRules.CreateBattle(content.Options, opponent.OpponentTeam);
        BattleManager? played = null;
        var isWon = new BattleSimulator(CheckedBattle.ContentOf(content), [.. team], enemies, BattleType.TestPvP).Play(dice.Next(), battle => played = battle).IsWon;
        var row = DuelLog.Begin($"{attacker.Account.Id}-{time}", type, team, attacker.Arena.Trophies, opponent, time);
        DuelLog.Finish(row, ArenaReport.Of(played!, isWon), content, time);
        row.TrophiesPlayer = isWon ? opponent.TrophiesWin : Math.Max(opponent.TrophiesLost, -row.TotalPlayerTrophies);
        return row;
    }

    public static void Attack(Neighbour neighbour, Player defender, ArenaBattleType type, long time, Random dice)
    {
        var attacker = new Player(defender.World.Accounts.Find(neighbour.Id)!, defender.World);
        var stakes = Rival.Of(defender).OfferTo(attacker.Arena.Trophies, time);
        var row = Fight(attacker, type, stakes, time, dice);
        DuelLog.TellDefender(row, stakes, Rival.Of(attacker), defender.World);
        new Ladder(defender.World, Season.At(time)).Shift(neighbour.Id, row.TrophiesPlayer);
    }

    protected override double TimesADay(Neighbour doer) => ArenaSetup.Current.Neighbours.AttacksADay * doer.Zeal;

    protected override void Do(Deed deed, ServiceWorld world)
    {
        var season = Season.At(deed.Time);
        var ladder = new Ladder(world, season);
        var power = new Player(world.Accounts.Find(deed.Doer.Id)!, world).Arena.Matchmaker.OwnPower;
        var target = ladder.Players
            .Where(entry => deed.Time < season.DownTime && Math.Abs(entry.Value - ladder.TrophiesOf(deed.Doer)) <= ArenaSetup.Current.SearchRanges[^1])
            .Where(entry => !world.Guilds.AreTogether(entry.Key, deed.Doer.Id) && !world.Online.HadAt(deed.Time, entry.Key))
            .Select(entry => world.Accounts.Find(entry.Key))
            .FirstOrDefault(account => account is { Player: not null } && new Player(account, world) is var player
                && IsOpenToAttack(player, season, deed.Time) && power <= player.Arena.Matchmaker.OwnPower);
        if (target == null)
        {
            return;
        }

        world.ChangePlayer(target.Id, defender =>
        {
            var (attacker, type) = ChooseAttacker(deed, defender);
            Attack(attacker, defender, type, deed.Time, deed.Dice);
            defender.State.Arena.RestsUntil = deed.Time + (ArenaSetup.Current.Neighbours.HoursBetweenAttacks * TimeSpan.MillisecondsPerHour);
        });
    }

    private static bool IsOpenToAttack(Player player, Season season, long time) =>
        player.State.Arena.RestsUntil <= time && player.Arena is { Defence.Count: > 0, Duels.Running: null } seat && seat.Season == season && !seat.IsProtectedAt(time)
        && IsNearLastLogin(player, time);

    /// <summary>Either he had left a short time before, or he comes back a short time after: what the services have missed is only done then.</summary>
    private static bool IsNearLastLogin(Player player, long time) =>
        player.Account.LastLogin is { } login && Math.Abs(time - login.ToUnixTimeMilliseconds() - player.World.TimeOffset) < RevengeTimeOf(player);

    private static long RevengeTimeOf(Player player) => (player.Content.Options.ArenaMatchmakingConfig?.RevengeMaxInHours ?? 0) * TimeSpan.MillisecondsPerHour;

    /// <summary>Somebody who has lately lost to the player may come in the doer's place, but only once.</summary>
    private static (Neighbour Attacker, ArenaBattleType Type) ChooseAttacker(Deed deed, Player defender)
    {
        var log = defender.Arena.Shared.BattleHistory;
        var since = deed.Time - RevengeTimeOf(defender);
        var grudge = log.Find(row => row.PlayerWon && row.EndTimestamp > since && Neighbourhood.IsNeighbour(row.OpponentId)
            && !defender.World.Guilds.AreTogether(defender.Account.Id, row.OpponentId)
            && !log.Exists(other => other.OpponentId == row.OpponentId && (other.IsRevenge() || other.IsRetry())));
        return grudge != null && deed.Dice.NextDouble() < ArenaSetup.Current.Neighbours.GrudgeShare
            ? (defender.World.Neighbours.Find(grudge.OpponentId)!, grudge.IsOffensiveBattle() ? ArenaBattleType.OffensiveRevenge : ArenaBattleType.OffensiveRetry)
            : (deed.Doer, ArenaBattleType.Offensive);
    }
}
