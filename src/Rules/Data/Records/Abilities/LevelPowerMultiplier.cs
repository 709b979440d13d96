namespace Kelvar.Data;

/// <summary>Names the curve by which a multiplier grows with the rank of the ability.</summary>
public enum LevelPowerMultiplier
{
    None = -1,
    Min10 = 0,
    Min9 = 1,
    Min8 = 2,
    Min7 = 3,
    Min6 = 4,
    Min5 = 5,
    Min4 = 6,
    Min3 = 7,
    Min2 = 8,
    Min1 = 9,
    Add1 = 10,
    Add2 = 11,
    Add3 = 12,
    Add4 = 13,
    Add5 = 14,
    Add6 = 15,
    Add7 = 16,
    Add8 = 17,
    Add9 = 18,
    Add10 = 19,
}
