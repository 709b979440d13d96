namespace Kelvar.Data;

/// <summary>What a place of the team asks for.</summary>
public enum TeamRestrictionSlotType
{
    None = 0,
    Disabled = 1,
    Color = 2,
    Guest = 3,
    SpecificDragon = 4,
    MaxRarity = 5,
    MinRarity = 6,
    SpecificRarity = 7,
    Species = 8,
}
