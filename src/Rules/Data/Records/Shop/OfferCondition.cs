namespace Kelvar.Data;

/// <summary>What makes an offer appear.</summary>
public enum OfferCondition
{
    LevelUp = 0,
    NewDragon = 1,
    NodeFinished = 2,
    MaxDragon = 3,
    AlphaDefeated = 4,
}
