namespace Kelvar.Data;

/// <summary>How rare a kind is.</summary>
public enum DragonRarity
{
    Invalid = -1,
    Common = 0,
    Uncommon = 1,
    Rare = 2,
    Epic = 3,
    Legendary = 4,
}
