namespace Kelvar.Data.OnlineOptions;

/// <summary>Features that can be switched off or that unlock at a player level.</summary>
public enum Feature
{
    Invalid = -1,
    Quests = 0,
    Guild = 1,
    Guild_WorldAlpha = 2,
    Subscription = 3,
    Arena = 4,
    LevelUpOffers = 5,
    InterstitialImprovement = 6,
    RandomLoot = 7,
    RewardVideo = 8,
    IDFA = 9,
    DeepLinkIDFA = 10,
}
