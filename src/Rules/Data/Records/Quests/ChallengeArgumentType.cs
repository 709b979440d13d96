namespace Kelvar.Data;

/// <summary>What a challenge asks the team to bring.</summary>
public enum ChallengeArgumentType
{
    Invalid = 0,
    Crossbreed = 1,
    Unique = 2,
    Color = 3,
    Species = 4,
    Dragon = 5,
    Rarity = 6,
}
