namespace Kelvar;

/// <summary>What a video was watched for. The server is told the name.</summary>
public enum RewardVideoContext
{
    Unknown = 0,
    HUD = 1,
    Exploration = 2,
    RestrictedQuest = 3,
    TieredQuest = 4,
    BreedingTimeBoost = 5,
    HatchingTimeBoost = 6,
    FreeDraft = 7,
}
