using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Progress that counts for missions and quests.</summary>
public sealed class TrackingEventBus : EventBus
{
    public readonly BusEvent BattleWon = new();
    public readonly BusEvent<DragonSpecies> DragonDefeated = new();

    /// <summary>Payload: battleType, resource, amount.</summary>
    public readonly BusEvent<BattleType, ResourceType, int> BattleResourceEarned = new();

    /// <summary>Payload: type, amount.</summary>
    public readonly BusEvent<ResourceType, int> HomeResourceEarned = new();

    public readonly BusEvent DragonLevelUp = new();
    public readonly BusEvent DragonTrain = new();
    public readonly BusEvent DragonBreed = new();

    /// <summary>Payload: type, amount.</summary>
    public readonly BusEvent<ResourceType, int> SpendEnergy = new();
}
