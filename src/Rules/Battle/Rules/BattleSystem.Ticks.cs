namespace Kelvar.Battle;

/// <content>What runs down turn by turn.</content>
public sealed partial class BattleSystem
{
    /// <summary>Effects of the player run down at the start of the player's turn, those of enemies at the end of theirs.</summary>
    public void RegisterEffectsForTick(List<ITickable> effects, bool isPlayer) =>
        _tickHandler.RegisterEffectsForTick(effects, isPlayer ? AbilityEffectTickType.PlayerTurnStart : AbilityEffectTickType.EnemyTurnEnd);

    /// <summary>The start of a player turn also makes abilities usable again.</summary>
    public BattleAction? TriggerTick(AbilityEffectTickType tickType)
    {
        if (tickType == AbilityEffectTickType.PlayerTurnStart)
        {
            ActivePlayerDragons.ForEach(static dragon => dragon.CanUseAbilityThisTurn = true);
            ActiveEnemyDragons.ForEach(static dragon => dragon.CanUseAbilityThisTurn = true);
            CurrentTurn++;
        }

        return _tickHandler.TriggerTick(tickType);
    }
}
