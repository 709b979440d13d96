/*
 * Turns the events of a battle into sentences for a reader. The constructor does all the setup: it
 * subscribes one formatter to each event, and from then on lines arrive only as the two buses
 * raise them. Lines about a dragon go through AddDragonLog, which puts its side and id in front,
 * and the others go straight to AddLog. Both buses share the inherited Connections, so one call to
 * Clear ends every subscription.
 */
using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>Tells a battle line by line.</summary>
public sealed class BattleCombatLog : TimedBattleLog
{
    public BattleCombatLog(BattleManager battle, BattleLogsEventBus eventBus)
    {
        Connections.Connect(eventBus.LogLaunchAbility, (caster, _) => AddDragonLog(caster, $"cast {caster.Ability.TestName}"));
        // The sentence names the target as USER, so it only fits attacks by enemies. A null in
        // place of a player's dragon makes AddDragonLog drop the line.
        Connections.Connect(eventBus.LogBasicAttack, (attacker, target, _, _) =>
            AddDragonLog(attacker.IsPlayer ? null : attacker, $"attacks {GetTag(isPlayer: true)} {target.DragonId}"));
        Connections.Connect(eventBus.LogDamage, LogDamage);
        Connections.Connect(eventBus.LogHeal, (caster, receiver, value, _) => AddDragonLog(receiver, $"is healed for {value} HP ({Describe(caster)})"));
        Connections.Connect(eventBus.LogShieldGiven, (caster, receiver, value, _) => AddDragonLog(receiver, $"received {value} Shield ({Describe(caster)})"));
        Connections.Connect(eventBus.LogExhaust, (dragon, _) => AddDragonLog(dragon, "has fainted"));
        Connections.Connect(eventBus.LogRevive, (_, revived, _) => AddDragonLog(revived, "is revitalized"));
        // The index counts from 0, so the first wave is told as #1.
        Connections.Connect(eventBus.LogNewWave, index => AddLog($"Starting Wave #{index + 1}"));
        Connections.Connect(eventBus.LogInput, (from, to) => AddLog($"Swapped tiles ({from.x},{from.y}) and ({to.x},{to.y})"));
        Connections.Connect(eventBus.LogMatch, LogMatch);
        Connections.Connect(eventBus.LogAddEffect, behaviour => LogEffect(behaviour, behaviour.Model.LogicType.IsPositive() ? "has gained" : "is affected by"));
        Connections.Connect(eventBus.LogRemoveEffect, behaviour => LogEffect(behaviour, "is no longer affected by"));
        Connections.Connect(battle.EventBus.FocusedDragonChanged, actor => AddLog(actor == null ? "Focus removed" : $"Focus changed to {actor.Model.DragonId}"));
        Connections.Connect(battle.EventBus.TeamDefeated, (isVictory, _) => AddLog($"Game Over: {GetTag(isVictory)} wins!"));
        AddLog($"Game Starts! Seed = {battle.Rng.InitialSeed}");
    }

    /// <summary>
    /// Without a caster this gives "?, ?", so heals and effects that come from nobody still get a
    /// line.
    /// </summary>
    private static string Describe(BattleDragonModel? caster) => $"{caster?.DragonId ?? "?"}, {caster?.Ability.TestName ?? "?"}";

    private void LogDamage(DamageLogParameters damage)
    {
        // Ability damage is explained by the dragon and its ability, other damage by the
        // attacker's colour and the damage type. A weak hit without an attacker reads "?, Weak".
        var cause = damage.Origin == DamageOrigin.Ability
            ? Describe(damage.Attacker)
            : $"{damage.Attacker?.ElementColor.ToString() ?? "?"}, {damage.DamageType}";
        AddDragonLog(damage.Target, $"suffered {damage.Damage} dmg ({cause})");
    }

    /// <summary>
    /// The four special kinds are tested first, so the count and the cascade flag show only for
    /// other tiles, as in "CASCADE-4". The colour is added after the whole switch and therefore
    /// ends every variant.
    /// </summary>
    private void LogMatch(int count, int color, TileType type, bool isCascade) => AddLog(type switch
    {
        TileType.Row => "User activated HORIZONTAL",
        TileType.Column => "User activated VERTICAL",
        TileType.Bomb => "User activated BOMB",
        TileType.Color => "User activated CRYSTAL",
        _ => $"{(isCascade ? "CASCADE" : "MATCH")}-{count}",
    } + $" {(TileColor)color}");

    private void LogEffect(DragonBehaviourLogic behaviour, string verb) => AddDragonLog(
        behaviour.ParentEffect.DragonRecipient,
        $"{verb} {behaviour.Model.LogicType} ({Describe(behaviour.ParentEffect.Model.Caster)}, {behaviour.ParentEffect.Duration})");
}
