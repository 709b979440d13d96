using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>One dragon as it enters a battle, with its numbers worked out from the content.</summary>
public sealed class BattleDragonData(
    DragonData data, int level, int tier, int abilityRank, CharacterType type, int initialDamage = 0, string uid = "") : IInspectable
{
    public const int MaxDragonLevel = 250;
    public const int MaxAbilityLevel = 10;

    public DragonData Data => data;

    public string DragonId => data.Id ?? "";

    public int Level => level;

    public int Tier => tier;

    public int AbilityRank => abilityRank;

    public CharacterType Type => type;

    public int InitialDamage => initialDamage;

    /// <summary>The owned dragon, for the player's team and arena opponents.</summary>
    public string Uid => uid;

    public BattleRow Row { get; set; } = BattleRow.Middle;

    /// <summary>The left end of the dragon, in columns of the board.</summary>
    public float Column { get; set; }

    /// <summary>Makes an enemy stronger or larger than its kind.</summary>
    public BossAdjustmentData? BossAdjustment { get; init; }

    /// <summary>The health of an alpha, which its battles share; 0 for other dragons.</summary>
    public int AlphaHp { get; init; }

    public bool HasAbility => type.CanUseAbility();

    public int MaxHp { get => field != 0 ? field : field = AlphaHp > 0 ? AlphaHp : data.GetHp(level, tier); private set; }

    public int AdjustedHp => Adjust(MaxHp, BossAdjustment?.StaminaIncrease);

    /// <summary>Spirit gained for each point of base spirit.</summary>
    public float AdjustedSpiritGenerationRate => BossAdjustment is { } adjustment
        ? BattleMath.KeepThreeDecimals(adjustment.SpiritGenerationIncrease / 100f + 1f)
        : 1f;

    public int DefaultAttack => data.GetAttack(level, tier);

    public int AdjustedAttack => Adjust(DefaultAttack, BossAdjustment?.AttackIncrease);

    public int DefaultDefense => data.GetDefense(level, tier);

    public int AdjustedDefense => Adjust(DefaultDefense, BossAdjustment?.DefenseIncrease);

    public float Size => data.GetSize(tier);

    public float AdjustedSize => Size + (BossAdjustment?.SizeIncrease ?? 0);

    /// <summary>In percent.</summary>
    public float CriticalChance => data.GetCriticalChance(tier);

    public int GetPowerRating() => BossAdjustment is null
        ? data.GetPowerRating(level, tier, abilityRank)
        : data.GetPowerRating(AdjustedAttack, AdjustedDefense, AdjustedHp, data.GetAbilityPowerRatingValue(abilityRank));

    private static int Adjust(int value, int? percent) => percent is { } increase ? value + BattleMath.Floor(increase / 100f * value) : value;
}
