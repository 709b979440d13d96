namespace Kelvar.Battle;

/// <summary>What an enemy does next unless somebody changes it, and after how many moves of the player.</summary>
public readonly record struct EnemyTurn(int Moves, bool IsAbility)
{
    /// <summary>Goes through its coming turns without drawing anything. One in which the spirit has become full is spent on waiting.</summary>
    internal static EnemyTurn Foresee(BattleDragonModel enemy)
    {
        var rules = enemy.Battle.BattleSystem;
        var (countdown, spirit, pauses) = (enemy.CurrentAttackCountdown, enemy.Spirit, rules.CountPauses(enemy));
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
                return new EnemyTurn(move, spirit >= enemy.SpiritMax && enemy.TurnsLocked < move && !rules.IsDecoyOut() && enemy.Battle.HasTargets(enemy));
            }
        }
    }
}
