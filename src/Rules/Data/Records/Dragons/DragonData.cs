namespace Kelvar.Data;

/// <summary>One kind of dragon.</summary>
[Record]
public partial class DragonData : IComponent, IIdentifiableData, IInspectable, IContentReader
{
    private const float GrowthOfLevel = 50f;
    public const int HighestRatedAbilityLevel = 10;

    private List<BattleSubtag>? _cachedSubtags;

    /// <summary>Also the key by which rewards name the kind.</summary>
    [Field(1)] public partial string? Guid { get; set; }

    /// <summary>The key by which everything else names the kind.</summary>
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial DragonSpecies Species { get; set; }
    [Field(4)] public partial DragonClass ClassType { get; set; }
    [Field(5)] public partial DragonRarity Rarity { get; set; }

    /// <summary>An alpha has exactly these hit points; others grow from them.</summary>
    [Field(6)] public partial int BaseValueHp { get; set; }
    [Field(7)] public partial int BaseValueAtk { get; set; }
    [Field(8)] public partial int BaseValueDef { get; set; }

    /// <summary>Each level adds 50 divided by this. Never 0.</summary>
    [Field(9), Usual(5, IsShared = true)] public partial int HpCoefficient { get; set; }

    /// <summary>Each level adds 50 divided by this. Never 0.</summary>
    [Field(10), Usual(10, IsShared = true)] public partial int AttackCoefficient { get; set; }

    /// <summary>Each level adds 50 divided by this. Never 0.</summary>
    [Field(11), Usual(10, IsShared = true)] public partial int DefenseCoefficient { get; set; }
    [Field(12)] public partial double BaseValueAcc { get; set; }
    [Field(13)] public partial int SpiritRegen { get; set; }

    /// <summary>The spirit that a cast takes.</summary>
    [Field(14), Usual(60, IsShared = true)] public partial int MaxSpirit { get; set; }

    /// <summary>Turns between two attacks.</summary>
    [Field(15), Usual(2, IsShared = true)] public partial int TurnSpeed { get; set; }
    [Field(16)] public partial int MaxTier { get; set; }
    [Field(17)] public partial int MaxLevel { get; set; }

    /// <summary>Hit points added by tier. The following curves are read by tier as well.</summary>
    [Field(18), Refers(To.Curve)] public partial string? HealthCurve { get; set; }
    [Field(19), Refers(To.Curve)] public partial string? AttackCurve { get; set; }
    [Field(20), Refers(To.Curve)] public partial string? DefenseCurve { get; set; }
    [Field(21), Refers(To.FractionCurve)] public partial string? CriticalChanceCurve { get; set; }
    [Field(22), Refers(To.FractionCurve)] public partial string? AccuracyCurve { get; set; }
    [Field(23), Refers(To.FractionCurve)] public partial string? SizeCurve { get; set; }
    [Field(24), Refers(To.Ability)] public partial string? Ability { get; set; }

    /// <summary>Experience to pass each level.</summary>
    [Field(25), Refers(To.Curve)] public partial string? XpCurve { get; set; }

    /// <summary>Fish for each dragon released into this one, by its level.</summary>
    [Field(26), Refers(To.Curve)] public partial string? FishCostCurve { get; set; }

    /// <summary>Experience that releasing it gives, by its level.</summary>
    [Field(27), Refers(To.Curve)] public partial string? ReleaseXpCurve { get; set; }

    /// <summary>A table, despite its name: it names the table of costs for each tier.</summary>
    [Field(28), Refers(To.TextTable)] public partial string? TrainingScaleCurve { get; set; }

    /// <summary>Coins to train to each tier.</summary>
    [Field(29), Refers(To.Curve)] public partial string? TrainingCoinCurve { get; set; }
    [Field(30), Refers(To.Table)] public partial string? SpeciesStatsModifiersTableId { get; set; }
    [Field(31), Refers(To.FractionCurve)] public partial string? ReleaseAbilityCurve { get; set; }
    [Field(32), Refers(To.Nothing)] public partial string? Tag1 { get; set; }
    [Field(33), Refers(To.Nothing)] public partial string? Tag2 { get; set; }

    /// <summary>Players can meet and own it. Others exist for battles only.</summary>
    [Field(34)] public partial bool InRelease { get; set; }

    /// <summary>Trust points that fill its gauge.</summary>
    [Field(35)] public partial int RequiredTrust { get; set; }

    /// <summary>Grades the strength of its ability.</summary>
    [Field(36)] public partial int Stars { get; set; }

    /// <summary>Never comes out of an egg.</summary>
    [Field(37)] public partial bool IsUnique { get; set; }
    [Field(38)] public partial bool IsVip { get; set; }

    /// <summary>Kinds of the same name count as one dragon: only one of them fits into a team.</summary>
    [Field(39), Refers(To.Nothing)] public partial string? MetaName { get; set; }
    [Field(40), Refers(To.Specialty)] public partial string? SpecialtyId { get; set; }
    [Field(41), Refers(To.Range)] public partial string? RangeId { get; set; }
    [Field(42), Refers(To.Specialty)] public partial string? SubspecialtyId { get; set; }
    [Field(43), Refers(To.Range)] public partial string? SubrangeId { get; set; }
    [Field(44), Refers(To.Subtag)] public partial List<string>? SubtagsId { get; set; }
    [Field(45)] public partial bool IsElite { get; set; }

    public IntCurveData? GetHealthCurve() => Content?.Curves.GetIntCurve(HealthCurve);

    public IntCurveData? GetAttackCurve() => Content?.Curves.GetIntCurve(AttackCurve);

    public IntCurveData? GetDefenseCurve() => Content?.Curves.GetIntCurve(DefenseCurve);

    public IntCurveData? GetXpRequirementCurve() => Content?.Curves.GetIntCurve(XpCurve);

    public IntCurveData? GetFishCostCurve() => Content?.Curves.GetIntCurve(FishCostCurve);

    public IntCurveData? GetReleaseXpCurve() => Content?.Curves.GetIntCurve(ReleaseXpCurve);

    public DoubleCurveData? GetSizeCurve() => Content?.Curves.GetDoubleCurve(SizeCurve);

    public DoubleCurveData? GetCriticalChanceCurve() => Content?.Curves.GetDoubleCurve(CriticalChanceCurve);

    public DoubleTableData? GetSpeciesStatsModifiers() => Content?.Tables.GetTable<DoubleTableData>(SpeciesStatsModifiersTableId);

    public AbilityData? GetAbility() => Content?.Abilities.GetAbilityData(Ability);

    public BattleSpecialty? GetSpecialty() => Content?.BattleRoles.GetBattleSpecialty(SpecialtyId);

    public BattleSpecialty? GetSubSpecialty() => Content?.BattleRoles.GetBattleSpecialty(SubspecialtyId);

    public BattleRange? GetRange() => Content?.BattleRoles.GetBattleRange(RangeId);

    public BattleRange? GetSubRange() => Content?.BattleRoles.GetBattleRange(SubrangeId);

    public List<BattleSubtag> GetSubtags() => SubtagsId is null
        ? []
        : _cachedSubtags ??= [.. SubtagsId.Select(id => Content?.BattleRoles.GetBattleSubtag(id)).OfType<BattleSubtag>()];

    /// <summary>All tags of the dragon's role: the main ones, the secondary ones, then the details.</summary>
    internal IEnumerable<IBattleTag> GetRoles() =>
        ((IBattleTag?[])[GetSpecialty(), GetRange(), GetSubSpecialty(), GetSubRange(), .. GetSubtags()]).OfType<IBattleTag>();

    /// <summary>Rare ones and those that have learned are worth more to the player than what others would learn from them.</summary>
    public bool IsTooGoodToTeach(int level = 1) => Species.CanBeTrained() && (Rarity > DragonRarity.Uncommon || level > 1);

    private GameContent? Content { get; set; }

    GameContent? IContentReader.Content { set => Content = value; }

    public int GetHp(IDragonProgress dragon) => GetHp(dragon.Level, dragon.Tier);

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
        var rarityValue = tables.GetTableById<IntTableData>(TablesDatabase.RatingOf(Rarity))?["value"] ?? 0;
        var effects = GetAbility()?.Effects?.Count ?? 1;
        var ofEffect = (float)tables.GetValue(TablesDatabase.RatingOfAbility) * (float)tables.GetValue(TablesDatabase.RatingOfRank(level));
        return rarityValue + (effects * (int)MathF.Round(ofEffect));
    }

    public int GetPowerRating(int level, int tier, int abilityLevel) => GetPowerRating(
        GetAttack(level, tier), GetDefense(level, tier), GetHp(level, tier), GetAbilityPowerRatingValue(abilityLevel));

    public int GetPowerRating(int attackValue, int defenseValue, int hpValue, int abilityValue)
    {
        var tables = Content?.Tables;
        var sum = attackValue * (float)(tables?.GetValue(TablesDatabase.RatingOfAttack) ?? 0);
        sum += defenseValue * (float)(tables?.GetValue(TablesDatabase.RatingOfDefense) ?? 0);
        sum += hpValue * (float)(tables?.GetValue(TablesDatabase.RatingOfHealth) ?? 0);
        return abilityValue + (int)MathF.Round(sum * 0.5f);
    }

    /// <summary>The rating of a fully grown and trained dragon.</summary>
    public int GetMaxPowerRating() => GetPowerRating(MaxLevel, MaxTier, Content?.Options.NurturingConfig?.AbilityRankMax ?? 0);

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

        var value = level * GrowthOfLevel / coefficient;
        value += baseValue;
        value += modifier * curve.Nearest(tier - 1);
        return (int)MathF.Floor(value);
    }

    private float GetSpeciesModifier(string column) => GetSpeciesStatsModifiers() is { } modifiers ? (float)modifiers[column] : 1f;

    /// <summary>The experience needed to pass a level.</summary>
    public int GetXpRequirement(int level) => GetXpRequirementCurve().Nearest(level - 1);

    /// <summary>The fish paid for each dragon released into one of this kind.</summary>
    public int GetFishCostToRelease(int level) => GetFishCostCurve().Nearest(level - 1);

    /// <summary>The experience that a released dragon of this kind gives.</summary>
    public int GetReleaseXp(int level) => GetReleaseXpCurve().Nearest(level - 1);

    /// <summary>What training to a tier costs.</summary>
    public OrderedDictionary<ResourceType, int> GetResourceTrainingRequirement(int tier)
    {
        if (Content?.Tables.GetTable<StringTableData>(TrainingScaleCurve) is null)
        {
            return [];
        }

        var resources = GetTrainingTable(tier) is { } table ? Content.Tables.GetRequiredResources(table) : [];
        if (tier >= 2)
        {
            resources[ResourceType.Coin] = Content.Curves.GetIntCurve(TrainingCoinCurve).Nearest(tier - 1);
        }

        return resources;
    }

    /// <summary>How many more dragons of this kind training to a tier consumes.</summary>
    public int GetDragonCopyTrainingRequirement(int tier) => GetTrainingTable(tier)?["dragon_copie"] ?? 0;

    private IntTableData? GetTrainingTable(int tier) =>
        Content?.Tables.GetTable<StringTableData>(TrainingScaleCurve)?[$"Tier{tier}"] is { } tableId
            ? Content.Tables.GetTableById<IntTableData>(tableId)
            : null;
}
