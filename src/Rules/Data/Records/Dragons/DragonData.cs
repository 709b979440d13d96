namespace Kelvar.Data;

/// <summary>One kind of dragon.</summary>
[Record]
public partial class DragonData : IComponent, IIdentifiableData, IInspectable
{
    /// <summary>Also the key by which rewards name the kind.</summary>
    [Field(1)] public partial string? Guid { get; set; }

    /// <summary>The key by which everything else names the kind.</summary>
    [Field(2)] public partial string? Id { get; set; }
    [Field(3)] public partial DragonSpecies Species { get; set; }
    [Field(4)] public partial DragonClass ClassType { get; set; }
    [Field(5)] public partial DragonRarity Rarity { get; set; }

    /// <summary>An alpha has exactly these hit points; others grow from them.</summary>
    [Field(6)] public partial int BaseValueHp { get; set; }
    [Field(7)] public partial int BaseValueAtk { get; set; }
    [Field(8)] public partial int BaseValueDef { get; set; }

    /// <summary>Each level adds 50 divided by this. Never 0.</summary>
    [Field(9)] public partial int HpCoefficient { get; set; }

    /// <summary>Each level adds 50 divided by this. Never 0.</summary>
    [Field(10)] public partial int AttackCoefficient { get; set; }

    /// <summary>Each level adds 50 divided by this. Never 0.</summary>
    [Field(11)] public partial int DefenseCoefficient { get; set; }
    [Field(12)] public partial double BaseValueAcc { get; set; }
    [Field(13)] public partial int SpiritRegen { get; set; }

    /// <summary>The spirit that a cast takes.</summary>
    [Field(14)] public partial int MaxSpirit { get; set; }

    /// <summary>Turns between two attacks.</summary>
    [Field(15)] public partial int TurnSpeed { get; set; }
    [Field(16)] public partial int MaxTier { get; set; }
    [Field(17)] public partial int MaxLevel { get; set; }

    /// <summary>Hit points added by tier. The following curves are read by tier as well.</summary>
    [Field(18)] public partial string? HealthCurve { get; set; }
    [Field(19)] public partial string? AttackCurve { get; set; }
    [Field(20)] public partial string? DefenseCurve { get; set; }
    [Field(21)] public partial string? CriticalChanceCurve { get; set; }
    [Field(22)] public partial string? AccuracyCurve { get; set; }
    [Field(23)] public partial string? SizeCurve { get; set; }
    [Field(24)] public partial string? Ability { get; set; }

    /// <summary>Experience to pass each level.</summary>
    [Field(25)] public partial string? XpCurve { get; set; }

    /// <summary>Fish for each dragon released into this one, by its level.</summary>
    [Field(26)] public partial string? FishCostCurve { get; set; }

    /// <summary>Experience that releasing it gives, by its level.</summary>
    [Field(27)] public partial string? ReleaseXpCurve { get; set; }

    /// <summary>A table, despite its name: it names the table of costs for each tier.</summary>
    [Field(28)] public partial string? TrainingScaleCurve { get; set; }

    /// <summary>Coins to train to each tier.</summary>
    [Field(29)] public partial string? TrainingCoinCurve { get; set; }
    [Field(30)] public partial string? SpeciesStatsModifiersTableId { get; set; }
    [Field(31)] public partial string? ReleaseAbilityCurve { get; set; }
    [Field(32)] public partial string? Tag1 { get; set; }
    [Field(33)] public partial string? Tag2 { get; set; }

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
    [Field(39)] public partial string? MetaName { get; set; }
    [Field(40)] public partial string? SpecialtyId { get; set; }
    [Field(41)] public partial string? RangeId { get; set; }
    [Field(42)] public partial string? SubspecialtyId { get; set; }
    [Field(43)] public partial string? SubrangeId { get; set; }
    [Field(44)] public partial List<string>? SubtagsId { get; set; }
    [Field(45)] public partial bool IsElite { get; set; }
}
