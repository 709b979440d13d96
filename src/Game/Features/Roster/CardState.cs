namespace Kelvar;

/// <summary>What a card says about its kind of dragon.</summary>
public enum CardState
{
    Invalid = 0,

    /// <summary>The kind is not released.</summary>
    Undiscovered = 1,
    Owned = 2,

    /// <summary>The kind is released, and the player has none of it.</summary>
    ParentsKnown = 3,
    Inactive = 4,
    SoldOut = 5,
}
