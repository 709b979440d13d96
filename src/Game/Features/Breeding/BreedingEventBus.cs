using Kelvar.Core;

namespace Kelvar;

/// <summary>Breeding dragons and collecting their eggs.</summary>
public sealed class BreedingEventBus : EventBus
{
    /// <summary>Payload: breedingId, dragonAId, dragonBId.</summary>
    public readonly BusEvent<string, string, string> BreedDragons = new();

    /// <summary>Payload: success.</summary>
    public readonly BusEvent<bool> BreedDragonsCompleted = new();

    /// <summary>Payload: breedingId.</summary>
    public readonly BusEvent<string> SpeedUpBreeding = new();

    /// <summary>Payload: breedingId.</summary>
    public readonly BusEvent<string> SpeedUpBreedingVideo = new();

    public readonly BusEvent SpeedUpBreedingVideoCompleted = new();

    /// <summary>Payload: breedingId.</summary>
    public readonly BusEvent<string> CollectEgg = new();

    /// <summary>Payload: the child; none when it could not be fetched.</summary>
    public readonly BusEvent<PlayerDragonData?> CollectEggCompleted = new();
    public readonly BusEvent<string> OpenSelection = new();

    /// <summary>Payload: dragonAId, dragonBId, goToBreeding.</summary>
    public readonly BusEvent<string, string, bool> SetTwoBreedingDragons = new();

    /// <summary>Payload: breedingId, dragonUId.</summary>
    public readonly BusEvent<string, string> SetDragonToBreedingSpot = new();

    public readonly BusEvent RestoreBreedSpot = new();
}
