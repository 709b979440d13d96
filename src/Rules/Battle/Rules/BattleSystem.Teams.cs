/*
 * Keeps the lists of standing dragons, the player's chosen enemy and the battle's totals in step
 * with what happens to the dragons. ConnectEnemy and AddEnemy bring an enemy in, and
 * DismissEnemies undoes both when the wave ends. In between, the dragons' events call the handlers
 * here. A tap goes through OnDragonSelected and Focus to ShowFocus, which decides what the screen
 * is told, since a taunting enemy takes precedence over the choice.
 */
using Kelvar.Data;

namespace Kelvar.Battle;

/// <content>What the rules do when something happens to a dragon, and the enemy that the player has chosen.</content>
public sealed partial class BattleSystem
{
    internal void ConnectEnemy(BattleDragonModel dragon)
    {
        dragon.EventBus.Damaged.Connect(OnDragonDamaged);
        dragon.EventBus.Healed.Connect(OnDragonHealed);
        dragon.EventBus.Exhausted.Connect(DragonExhausted);
        // Connected for enemies only: it feeds the list that makes an enemy let a turn pass before
        // it casts.
        dragon.EventBus.SpiritMaxed.Connect(DragonSpiritMaxed);
    }

    /// <summary>An enemy that arrives without health, because earlier battles took it, is beaten at once.</summary>
    internal void AddEnemy(BattleDragonModel dragon)
    {
        if (!AllEnemyDragons.Contains(dragon))
        {
            AllEnemyDragons.Add(dragon);
        }

        // Only the full list is checked for duplicates, so an enemy that is already active must
        // not be passed again.
        if (!dragon.Exhausted)
        {
            ActiveEnemyDragons.Add(dragon);
        }
    }

    /// <summary>The wave is over: nothing that happens to its dragons counts any more.</summary>
    internal void DismissEnemies()
    {
        foreach (var dragon in AllEnemyDragons)
        {
            dragon.EventBus.Damaged.Disconnect(OnDragonDamaged);
            dragon.EventBus.Healed.Disconnect(OnDragonHealed);
            dragon.EventBus.Exhausted.Disconnect(DragonExhausted);
            dragon.EventBus.SpiritMaxed.Disconnect(DragonSpiritMaxed);
            dragon.EventBus.Revived.Disconnect(DragonRevived);
        }

        AllEnemyDragons.Clear();
        ActiveEnemyDragons.Clear();
    }

    /// <summary>
    /// Adds without looking, so Revived must only be raised for a dragon that isn't in its active
    /// list.
    /// </summary>
    internal void DragonRevived(BattleDragonModel dragon) => (dragon.IsPlayer ? ActivePlayerDragons : ActiveEnemyDragons).Add(dragon);

    /// <summary>The player tapped an enemy. Tapping the chosen one again, or a fallen one, chooses none.</summary>
    public void OnDragonSelected(BattleDragonModel? dragon)
    {
        using (var taunting = BattleAbilityHandler.GetTaunting(ActiveEnemyDragons))
        {
            if (taunting.Count > 0)
            {
                _battle.EventBus.ShowNotification.Invoke("battle_taunt_target");
            }
        }

        Focus(dragon != null && dragon != FocusedDragon && ActiveEnemyDragons.Contains(dragon) ? dragon : null);
        if (dragon?.DragonInstance is { } actor)
        {
            _battle.Logs?.LogDragonSelected.Invoke(actor);
        }
    }

    /// <summary>
    /// The choice is stored even while an enemy taunts, but then nothing is announced. It comes
    /// into view with a ResetFocusDragon after the taunt has ended.
    /// </summary>
    internal void Focus(BattleDragonModel? enemy)
    {
        FocusedDragon = enemy;
        ShowFocus(onlyChosen: true);
    }

    /// <summary>Shows which enemy abilities go to: one that taunts, otherwise the chosen one.</summary>
    internal void ResetFocusDragon() => ShowFocus(onlyChosen: false);

    /// <summary>
    /// Without a taunt the chosen enemy is announced, or null if there is none. With one,
    /// onlyChosen true keeps silent and false announces the first taunting enemy.
    /// </summary>
    private void ShowFocus(bool onlyChosen)
    {
        using var taunting = BattleAbilityHandler.GetTaunting(ActiveEnemyDragons);
        if (taunting.Count == 0)
        {
            _battle.EventBus.FocusedDragonChanged.Invoke(FocusedDragon?.DragonInstance);
        }
        else if (!onlyChosen)
        {
            _battle.EventBus.FocusedDragonChanged.Invoke(taunting[0].DragonInstance);
        }
    }

    private void DragonExhausted(BattleDragonModel dragon)
    {
        if (dragon.IsPlayer)
        {
            ActivePlayerDragons.Remove(dragon);
            return;
        }

        // Removed before ShowFocus runs, which looks for taunting enemies in this list and would
        // otherwise still find the fallen one.
        ActiveEnemyDragons.Remove(dragon);
        FocusOfLastCast = FocusOfLastCast == dragon ? null : FocusOfLastCast;
        if (FocusedDragon == dragon)
        {
            FocusedDragon = null;
            ShowFocus(onlyChosen: true);
        }

        // Reached by enemies only, so the player's own losses don't enter the totals of defeated
        // dragons.
        _battle.Model.BossesDefeated += dragon.Type.IsBossCharacter() ? 1 : 0;
        Count(_battle.Model.DragonsDefeated, dragon.Data.Data.Species);
        _battle.EventBus.DragonDefeated.Invoke(dragon.Data.Data.Species);
    }

    private void OnDragonDamaged(BattleDragonModel target, BattleDragonModel? attacker, int damage)
    {
        if (target.IsAlpha)
        {
            AlphaCurrentDamageDealt += damage;
        }

        // Shots from tiles come without an attacker, as their shares are already booked as basic
        // damage.
        if (attacker is not null)
        {
            TrackedDataStats.RegisterAbilityDamage(CurrentTurn, attacker, damage);
        }
    }

    private void OnDragonHealed(BattleDragonModel? caster, int health)
    {
        if (caster is not null)
        {
            TrackedDataStats.RegisterHeal(CurrentTurn, caster, health);
        }
    }

    /// <summary>
    /// A dragon can be entered more than once. CountsDownToAttack takes out one entry at a time, so
    /// two entries cost two turns.
    /// </summary>
    private void DragonSpiritMaxed(BattleDragonModel dragon) => _newlyMaxedSpiritEnemies.Add(dragon);
}
