using Kelvar.Core;

namespace Kelvar.Battle;

/// <summary>What happens to one dragon, told at the very moment it is computed.</summary>
public sealed class BattleDragonModelEventBus
{
    /// <summary>The victim, the attacker if there is one, and the damage.</summary>
    public readonly BusEvent<BattleDragonModel, BattleDragonModel?, int> Damaged = new();

    /// <summary>The caster and the health it offered.</summary>
    public readonly BusEvent<BattleDragonModel?, int> Healed = new();
    public readonly BusEvent<BattleDragonModel> SpiritMaxed = new();
    public readonly BusEvent<BattleDragonModel> Exhausted = new();
    public readonly BusEvent<BattleDragonModel> Revived = new();
}
