namespace Kelvar;

/// <summary>Where a reward has come from.</summary>
public enum RewardSource
{
    RealMoney = 0,
    Shop = 1,
    Gift = 2,
    Node = 3,
    DragonHatch = 4,
    HallrimChest = 5,
    Battle = 6,
    Overflow = 7,
    Mission = 8,
}
