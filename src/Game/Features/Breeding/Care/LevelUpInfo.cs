/*
 * Compares two states of one dragon and carries the new values together with what was gained.
 * Between fills it from the state before and the state after; NurturingController then clears the
 * uid where neither level nor rank rose, and adds what an earlier step of the same deed brought.
 */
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

    /// <summary>
    /// The order matters: gains are now minus old, so attack going from 120 to 135 gives 15, and
    /// swapped arguments would give -15. The uid is filled in here even when nothing has risen.
    /// </summary>
    public static LevelUpInfo Between(PlayerDragonData old, PlayerDragonData now) => new()
    {
        DragonUid = now.Uid,
        NewLevel = now.FakeLevel,
        NewPower = now.GetPowerRating(),
        PowerDifference = now.GetPowerRating() - old.GetPowerRating(),
        CurrentXp = now.ExpPoints,
        XpCap = now.ExpRequirementForNextLevel,
        NewAttack = now.Attack,
        AttackDifference = now.Attack - old.Attack,
        NewDefense = now.Defense,
        DefenseDifference = now.Defense - old.Defense,
        NewHealth = now.MaxHp,
        HealthDifference = now.MaxHp - old.MaxHp,
        CurrentTier = now.Tier,
        MaxTier = now.Data?.MaxTier ?? 0,
        AbilityUpgraded = old.AbilityRank < now.AbilityRank,
        ReachedTrainLevel = now.IsReadyToTrain,
        ReachedMaxLevel = now.IsAtMaxLevel,
        RankedUp = old.Tier < now.Tier,
    };
}
