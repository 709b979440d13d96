using Kelvar.Core;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Everything that happens in a battle, for those who write it down. Battles report only while somebody has given them one.</summary>
public sealed class BattleLogsEventBus : EventBus
{
    /// <summary>Attacker, target, how it went and the wave.</summary>
    public readonly BusEvent<BattleDragonModel, BattleDragonModel, DamageType, int> LogBasicAttack = new();

    /// <summary>Caster and wave.</summary>
    public readonly BusEvent<BattleDragonModel, int> LogLaunchAbility = new();
    public readonly BusEvent<DamageLogParameters> LogDamage = new();

    /// <summary>Caster, receiver, value and wave.</summary>
    public readonly BusEvent<BattleDragonModel?, BattleDragonModel, int, int> LogHeal = new();

    /// <summary>Caster, receiver, the new shield and wave.</summary>
    public readonly BusEvent<BattleDragonModel, BattleDragonModel, int, int> LogShieldGiven = new();
    public readonly BusEvent<BattleDragonModel, int> LogExhaust = new();

    /// <summary>Caster, the revived dragon and wave.</summary>
    public readonly BusEvent<BattleDragonModel?, BattleDragonModel, int> LogRevive = new();
    public readonly BusEvent<int> LogNewWave = new();
    public readonly BusEvent<CellCoord, CellCoord> LogInput = new();

    /// <summary>The number of tiles, their colour, the special tile that matched them, and whether it was a cascade.</summary>
    public readonly BusEvent<int, int, TileType, bool> LogMatch = new();
    public readonly BusEvent<DragonBehaviourLogic> LogAddEffect = new();
    public readonly BusEvent<DragonBehaviourLogic> LogRemoveEffect = new();

    /// <summary>Attacker, chance and roll, both in percent.</summary>
    public readonly BusEvent<BattleDragonModel, double, double> LogCriticalChanceRoll = new();

    /// <summary>Caster, chance and roll, both from 0 to 1.</summary>
    public readonly BusEvent<BattleDragonModel, double, double> LogRevitalizeChanceRoll = new();
    public readonly BusEvent<IBattleDragon> LogDragonSelected = new();
}

/// <summary>One damage as it was computed, before shields and redirections. The attacker is missing when no dragon of the colour is there.</summary>
public sealed record DamageLogParameters(
    BattleDragonModel? Attacker, BattleDragonModel Target, int Damage, DamageType DamageType, DamageOrigin Origin, int WaveIndex);
