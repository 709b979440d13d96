/*
 * Turns the base values, curves and tables of a kind into hit points, attack, defence, size and
 * power rating. GetHp, GetAttack and GetDefense pass their own base value, coefficient, species
 * modifier and curve to Grow, which does the sums; GetPowerRating weighs the three results and
 * adds the ability's share. Content arrives through IContentReader and must be set first: without
 * it the curves are null and Grow returns the bare base value.
 */
namespace Kelvar.Data;

/// <content>
/// The stats of a dragon of this kind at any level and tier. Everything is reckoned in single precision and in this order, so
/// that the game and its server agree to the last point.
/// </content>
public partial class DragonData : IContentReader
{
    /// <summary>
    /// A float, so that the division in Grow keeps its fraction.
    /// </summary>
    private const float GrowthOfLevel = 50f;
    private const int HighestRatedAbilityLevel = 10;

    private GameContent? Content { get; set; }

    GameContent? IContentReader.Content { set => Content = value; }

    public int GetHp(IDragonProgress dragon) => GetHp(dragon.Level, dragon.Tier);

    /// <summary>
    /// The doubling comes after Grow has rounded down and also applies when Grow returns the bare
    /// base value; alphas skip both.
    /// </summary>
    public int GetHp(int level, int tier) => Species.IsAlphaSpecies()
        ? BaseValueHp
        : Grow(BaseValueHp, HpCoefficient, GetSpeciesStaminaModifier(), GetHealthCurve(), level, tier) * 2;

    public int GetAttack(IDragonProgress dragon) => GetAttack(dragon.Level, dragon.Tier);

    public int GetAttack(int level, int tier) =>
        Grow(BaseValueAtk, AttackCoefficient, GetSpeciesAttackModifier(), GetAttackCurve(), level, tier);

    public int GetDefense(IDragonProgress dragon) => GetDefense(dragon.Level, dragon.Tier);

    public int GetDefense(int level, int tier) =>
        Grow(BaseValueDef, DefenseCoefficient, GetSpeciesDefenseModifier(), GetDefenseCurve(), level, tier);

    public float GetSize(int tier) => GetSizeCurve() is { } curve ? (float)curve.Nearest(tier - 1) : 1f;

    /// <summary>In percent.</summary>
    public float GetCriticalChance(int tier) => (float)GetCriticalChanceCurve().Nearest(tier - 1);

    public float GetSpeciesStaminaModifier() => GetSpeciesModifier("specieHPMod");

    public float GetSpeciesAttackModifier() => GetSpeciesModifier("specieATKMod");

    public float GetSpeciesDefenseModifier() => GetSpeciesModifier("specieDEFMod");

    /// <summary>What the ability adds to the power rating.</summary>
    public int GetAbilityPowerRatingValue(int abilityLevel)
    {
        if (abilityLevel < 1 || Content?.Tables is not { } tables)
        {
            return 0;
        }

        var level = Math.Min(HighestRatedAbilityLevel, abilityLevel);
        var rarityValue = tables.GetTableById<IntTableData>($"pr_rarity_{(int)Rarity + 1}")?["value"] ?? 0;
        // A missing ability or effect list counts as one effect, an empty list as none.
        var effects = GetAbility()?.Effects?.Count ?? 1;
        var ofEffect = (float)tables.GetValue("coefAbilityBase") * (float)tables.GetValue($"pr_abilityLevel_{level}");
        // Rounded before multiplying: two effects of 10.4 add 20, not 21.
        return rarityValue + (effects * (int)MathF.Round(ofEffect));
    }

    public int GetPowerRating(int level, int tier, int abilityLevel) => GetPowerRating(
        GetAttack(level, tier), GetDefense(level, tier), GetHp(level, tier), GetAbilityPowerRatingValue(abilityLevel));

    public int GetPowerRating(int attackValue, int defenseValue, int hpValue, int abilityValue)
    {
        var tables = Content?.Tables;
        var sum = attackValue * (float)(tables?.GetValue("coefAtkPR") ?? 0);
        sum += defenseValue * (float)(tables?.GetValue("coefDefPR") ?? 0);
        sum += hpValue * (float)(tables?.GetValue("coefHealthPR") ?? 0);
        // Midpoints round to the even number, so a sum of 205 gives 102.
        return abilityValue + (int)MathF.Round(sum * 0.5f);
    }

    /// <summary>The rating of a fully grown and trained dragon.</summary>
    public int GetMaxPowerRating() => GetPowerRating(MaxLevel, MaxTier, Content?.Options.NurturingConfig?.AbilityRankMax ?? 0);

    /// <summary>
    /// The rarity guard lets other rarities of tier 3 and above fall through to BroadWing.
    /// </summary>
    public static DragonForm GetForm(int tier, DragonRarity rarity) => tier switch
    {
        < 1 => DragonForm.Baby,
        1 => DragonForm.ShortWing,
        >= 3 when rarity is DragonRarity.Epic or DragonRarity.Legendary => DragonForm.GorrumWing,
        _ => DragonForm.BroadWing,
    };

    public DragonForm GetForm(int tier) => GetForm(tier, Rarity);

    private static int Grow(int baseValue, int coefficient, float modifier, IntCurveData? curve, int level, int tier)
    {
        if (tier < 1 || curve is null)
        {
            return baseValue;
        }

        // Level 10 with coefficient 5 adds 100; with base 200, modifier 1 and a curve value of 30
        // the result is 330.
        var value = level * GrowthOfLevel / coefficient;
        value += baseValue;
        value += modifier * curve.Nearest(tier - 1);
        // Rounds down only once, at the end, so the fractions of the level and curve parts can add
        // up to a point.
        return (int)MathF.Floor(value);
    }

    /// <summary>
    /// Without a table the modifier is 1, which leaves the curve value unchanged.
    /// </summary>
    private float GetSpeciesModifier(string column) => GetSpeciesStatsModifiers() is { } modifiers ? (float)modifiers[column] : 1f;
}
