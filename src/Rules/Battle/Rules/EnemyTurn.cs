namespace Kelvar.Battle;

/// <summary>What an enemy does next unless somebody changes it, and after how many moves of the player.</summary>
/// <param name="IsAtDecoy">A decoy on the board catches it.</param>
public readonly record struct EnemyTurn(int Moves, bool IsAbility, bool IsAtDecoy = false)
{
    internal static EnemyTurn Foresee(BattleDragonModel enemy)
    {
        var (moves, isCharged) = FollowTurns(enemy).First();
        var isAtDecoy = IsCaughtByDecoy(enemy, moves);
        return new EnemyTurn(moves, isCharged && !isAtDecoy && enemy.Battle.HasTargets(enemy), isAtDecoy);
    }

    /// <summary>
    /// After which moves an enemy acts, without drawing anything, as long as a decoy keeps it at that. A turn in which its spirit has become full is
    /// spent on waiting.
    /// </summary>
    private static IEnumerable<(int Moves, bool IsCharged)> FollowTurns(BattleDragonModel enemy)
    {
        var (countdown, spirit, pauses) = (enemy.CurrentAttackCountdown, enemy.Spirit, enemy.Battle.BattleSystem.CountPauses(enemy));
        for (var move = enemy.TurnsStunned + 1; ; move++)
        {
            var gain = enemy.GetSpiritOfTurn(moves: move - 1);
            pauses += spirit < enemy.SpiritMax && spirit + gain >= enemy.SpiritMax ? 1 : 0;
            spirit = Math.Min(spirit + gain, enemy.SpiritMax);
            if (pauses > 0)
            {
                (pauses, countdown) = (pauses - 1, 1);
            }
            else if (--countdown <= 0)
            {
                yield return (move, spirit >= enemy.SpiritMax && enemy.TurnsLocked < move);
            }
        }
    }

    /// <summary>Each attack wears a decoy down, so it may be gone when this one comes.</summary>
    private static bool IsCaughtByDecoy(BattleDragonModel enemy, int moves)
    {
        var rules = enemy.Battle.BattleSystem;
        using var decoys = rules.FindDecoys();
        if (decoys.Count == 0)
        {
            return false;
        }

        // In the turn of its cast nothing wears it.
        var firstToWear = decoys.Exists(static decoy => decoy.Model.Age < 1) ? 2 : 1;
        var own = rules.ActiveEnemyDragons.IndexOf(enemy);
        var earlier = rules.ActiveEnemyDragons.Select((other, order) => FollowTurns(other)
            .TakeWhile(turn => turn.Moves < moves || (turn.Moves == moves && order < own))
            .Count(turn => turn.Moves >= firstToWear)).Sum();
        return moves < firstToWear || earlier < decoys.Sum(static decoy => decoy.GetBehaviour<DiminishOverloadEffectBehaviour>()?.BlowsLeft ?? (long)int.MaxValue);
    }
}
