namespace Kelvar.Data;

/// <summary>The kinds of reward.</summary>
public enum RewardType
{
    Invalid = -1,
    Resource = 0,
    List = 1,
    Weighted = 2,
    Dragon = 3,
    Trust = 4,
    Sheep = 5,
}
