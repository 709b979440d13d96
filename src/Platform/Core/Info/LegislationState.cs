namespace OmbrelNet.Framework;

/// <summary>What the server knows of the player's age.</summary>
public enum LegislationState
{
    [WireName("N")]
    Unknown = 0,

    [WireName("Disabled")]
    Inactive = 1,

    [WireName("U")]
    Underage = 2,

    [WireName("O")]
    Overage = 3,
}
