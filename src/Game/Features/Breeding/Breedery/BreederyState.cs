namespace Kelvar;

/// <summary>Where the breeding screen stands.</summary>
public enum BreederyState
{
    /// <summary>There is no pair on the spot that could breed.</summary>
    Idle = 0,

    ReadyToBreed = 1,
    Breeding = 2,
    ReadyToCollect = 3,
    Upgrading = 4,

    /// <summary>The screen is hidden.</summary>
    Null = 5,
}
