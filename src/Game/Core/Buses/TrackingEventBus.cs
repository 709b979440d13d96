using Kelvar.Core;

namespace Kelvar;

/// <summary>Progress that counts for missions and quests.</summary>
public sealed class TrackingEventBus : EventBus
{
    public readonly BusEvent BattleWon = new();
    public readonly BusEvent DragonLevelUp = new();
    public readonly BusEvent DragonTrain = new();
    public readonly BusEvent DragonBreed = new();
}
