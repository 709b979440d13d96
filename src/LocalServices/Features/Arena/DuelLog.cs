/*
 * Turns an attack into rows of the battle log. Begin makes the attacker's row when the battle
 * opens, Finish adds outcome and wounds, and TellDefender settles the other side, with a mirrored
 * row if the defender is a player with an account. The order matters: the attacker's trophies and
 * medals must be in the row before TellDefender runs, because Mirror copies them.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Writes an attack down: first as the attacker sees it, then mirrored for the defender, with what it does to his trophies.</summary>
internal static class DuelLog
{
    /// <summary>
    /// Until Finish runs, the row has the same start and end time and counts as not won.
    /// </summary>
    public static ArenaBattleData Begin(string loopId, ArenaBattleType type, IEnumerable<PlayerDragonData> team, int trophies, ArenaMatchmakingData opponent, long time) => new()
    {
        LoopUuid = loopId,
        BattleTypeIndex = (int)type,
        PlayerTeam = [.. team.Select(ArenaRules.Describe)],
        TotalPlayerTrophies = trophies,
        OpponentId = opponent.OpponentId,
        BotId = opponent.BotId,
        OpponentAdjective = opponent.OpponentAdjective,
        OpponentNoun = opponent.OpponentNoun,
        OpponentTeam = opponent.OpponentTeam,
        TotalOpponentTrophies = opponent.OpponentTrophies,
        OpponentHighScore = opponent.OpponentHighScore,
        StartTimestamp = time,
        EndTimestamp = time,
    };

    public static void Finish(ArenaBattleData row, ArenaEndBattleLoopData report, GameContent content, long time)
    {
        (row.PlayerWon, row.EndTimestamp) = (report.BattleWon, time);
        // Tables that the report lacks become empty ones, as happens when a battle is settled
        // without having been played again.
        row.DamageDealtPerPlayerDragon = new(report.DamageDealtPerPlayerDragon ?? []);
        row.DamageDealtPerEnemyDragon = new(report.DamageDealtPerEnemyDragon ?? []);
        row.PointsHealedPerPlayerDragon = new(report.PointsHealedPerPlayerDragon ?? []);
        row.PointsHealedPerEnemyDragon = new(report.PointsHealedPerEnemyDragon ?? []);
        NoteWounds(row.PlayerTeam, report.PlayerDragonsStamina, content);
        NoteWounds(row.OpponentTeam, report.EnemyDragonsStamina, content);
    }

    /// <summary>
    /// Reads the damage that NoteWounds has written, so it means something only after Finish. A
    /// dragon that the content doesn't know has a health of 0 and counts as fallen.
    /// </summary>
    public static int CountFallen(List<ArenaDragonData> team, GameContent content) => team.Count(dragon => dragon.DamageReceived >= HealthOf(dragon, content));

    /// <summary>Less is at stake for the defender, who didn't ask for the battle. Fills in his side of the attacker's row.</summary>
    public static void TellDefender(ArenaBattleData attack, ArenaMatchmakingData stakes, Rival attacker, ServiceWorld world)
    {
        // The sign turns round, as the defender loses what the attacker wins. A stake of 25 with a
        // share of 0.5 makes -12 after a won attack, because Math.Round takes 12.5 to the even
        // number; a stake of -20 after a lost one makes +10.
        var change = -(int)Math.Round((attack.PlayerWon ? stakes.TrophiesWin : stakes.TrophiesLost) * ArenaSetup.Current.DefenderShare);
        if (Neighbourhood.IsNeighbour(attack.OpponentId))
        {
            // The loss stops at the trophies that the row noted when the attack began, so that
            // they can't fall below zero.
            attack.TrophiesOpponent = Math.Max(change, -attack.TotalOpponentTrophies);
            new Ladder(world, Season.At(attack.StartTimestamp)).Shift(attack.OpponentId, attack.TrophiesOpponent);
        }
        else if (world.Accounts.Find(attack.OpponentId) is { Player: not null })
        {
            // An opponent who is neither a neighbour nor an account with a player is passed over,
            // and his side of the row stays as it was.
            world.ChangePlayer(attack.OpponentId, defender => Defend(defender, attack, change, attacker));
        }
    }

    private static void Defend(Player defender, ArenaBattleData attack, int change, Rival attacker)
    {
        var (seat, config) = (defender.Arena, defender.Content.Options.ArenaConfig ?? new());
        // A defender who is in another season than the one the attack began in neither gains nor
        // loses, and gets no row.
        if (seat.Season != Season.At(attack.StartTimestamp))
        {
            return;
        }

        // What counts is protection at the end of the attack, not at its start.
        attack.OpponentProtected = seat.IsProtectedAt(attack.EndTimestamp);
        // Protection only stops losses; a gain still goes through. Without it, a defender with 8
        // trophies and a change of -15 loses 8.
        attack.TrophiesOpponent = Math.Max(change, attack.OpponentProtected ? 0 : -seat.Trophies);
        // Medals are only for a defence that held: a fixed sum, and more for each of the
        // attacker's dragons that fell.
        attack.MedalsOpponent = attack.PlayerWon ? 0 : config.MedalsOpponentWin + (CountFallen(attack.PlayerTeam, defender.Content) * config.MedalsPlayerDragonDefeated);
        seat.SetTrophies(seat.Trophies + attack.TrophiesOpponent);
        defender.Wallet[ResourceType.Medal] += attack.MedalsOpponent;
        // Comes last, because the mirrored row copies the trophies and medals set above.
        seat.Log(Mirror(attack, attacker));
    }

    /// <summary>
    /// Swaps the two sides field by field, so a field added to one side's data needs its
    /// counterpart here. Both rows carry the same LoopUuid.
    /// </summary>
    private static ArenaBattleData Mirror(ArenaBattleData attack, Rival attacker) => new()
    {
        // Each defensive type follows its offensive one.
        BattleTypeIndex = attack.BattleTypeIndex + 1,
        LoopUuid = attack.LoopUuid,
        PlayerWon = !attack.PlayerWon,
        PlayerTeam = attack.OpponentTeam,
        OpponentTeam = attack.PlayerTeam,
        OpponentId = attacker.Id,
        OpponentAdjective = attacker.Name.Adjective,
        OpponentNoun = attacker.Name.Noun,
        OpponentHighScore = attacker.HighScore,
        TotalPlayerTrophies = attack.TotalOpponentTrophies,
        TotalOpponentTrophies = attack.TotalPlayerTrophies,
        TrophiesPlayer = attack.TrophiesOpponent,
        TrophiesOpponent = attack.TrophiesPlayer,
        MedalsPlayer = attack.MedalsOpponent,
        MedalsOpponent = attack.MedalsPlayer,
        StartTimestamp = attack.StartTimestamp,
        EndTimestamp = attack.EndTimestamp,
        DamageDealtPerPlayerDragon = attack.DamageDealtPerEnemyDragon,
        DamageDealtPerEnemyDragon = attack.DamageDealtPerPlayerDragon,
        PointsHealedPerPlayerDragon = attack.PointsHealedPerEnemyDragon,
        PointsHealedPerEnemyDragon = attack.PointsHealedPerPlayerDragon,
    };

    /// <summary>
    /// A dragon without an entry, or a missing table, counts as unhurt. Of 100 health, 30 stamina
    /// left means 70 damage; the clamp keeps stamina above the health or below zero from giving
    /// impossible wounds.
    /// </summary>
    private static void NoteWounds(List<ArenaDragonData> team, OrderedDictionary<string, int>? stamina, GameContent content)
    {
        foreach (var dragon in team)
        {
            var health = HealthOf(dragon, content);
            dragon.DamageReceived = Math.Clamp(health - (stamina?.GetValueOrDefault(dragon.Id, health) ?? health), 0, health);
        }
    }

    private static int HealthOf(ArenaDragonData dragon, GameContent content) => content.Dragons.GetDragonById(dragon.Id)?.GetHp(dragon.Level, dragon.Tier) ?? 0;
}
