namespace Kelvar;

/// <summary>What a new level or rank has made of a dragon.</summary>
public readonly record struct LevelUpInfo
{
    /// <summary>Empty when neither level nor rank have changed.</summary>
    public string? DragonUid { get; init; }

    public int NewLevel { get; init; }
    public int NewPower { get; init; }
    public int PowerDifference { get; init; }
    public int CurrentXp { get; init; }
    public int XpCap { get; init; }
    public int NewAttack { get; init; }
    public int AttackDifference { get; init; }
    public int NewDefense { get; init; }
    public int DefenseDifference { get; init; }
    public int NewHealth { get; init; }
    public int HealthDifference { get; init; }
    public int CurrentTier { get; init; }
    public int MaxTier { get; init; }
    public bool AbilityUpgraded { get; init; }
    public bool ReachedTrainLevel { get; init; }
    public bool ReachedMaxLevel { get; init; }
    public bool RankedUp { get; init; }
}
