using Kelvar.Core;

namespace Kelvar;

/// <summary>Energies that refill with time.</summary>
public sealed class RefillEventBus : EventBus
{
    public readonly BusEvent ForceUpdateEnergies = new();
    public readonly BusEvent EnergiesUpdated = new();

    /// <summary>Energies that the answer to another command carried.</summary>
    public readonly BusEvent<List<BattleEnergyResourceData>> UpdateBattleEnergies = new();
    public readonly BusEvent ForceUpdateArenaReroll = new();
    public readonly BusEvent ArenaRerollUpdated = new();
}
