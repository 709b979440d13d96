namespace Kelvar.Data;

/// <summary>What varies between missions of one type.</summary>
public enum MissionVariableType
{
    Resources = 0,
    GameMode = 1,
    Amount = 2,
    Building = 3,
    Species = 4,
    SpeciesA = 5,
    SpeciesB = 6,
    Rarity = 7,
    Color = 8,
    ColorA = 9,
    ColorB = 10,
    Chest = 11,
}
