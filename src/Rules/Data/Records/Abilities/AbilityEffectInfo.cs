namespace Kelvar.Data;

/// <summary>One effect of an ability: what it reaches, how long it lasts and how strong it is.</summary>
[Record]
public partial class AbilityEffectInfo
{
    [Field(1)] public partial string? Guid { get; set; }

    /// <summary>Names the entity that holds the steps of this effect.</summary>
    [Field(2), Refers(To.Behaviour)] public partial string? BehaviourInfoGuid { get; set; }
    [Field(3)] public partial AbilityContextType TargetType { get; set; }
    [Field(4)] public partial DragonTargetType DragonTarget { get; set; }
    [Field(5)] public partial BoardTargetType BoardTarget { get; set; }
    [Field(6)] public partial TriggerType ActivationTrigger { get; set; }

    /// <summary>In turns; damage is spread over them.</summary>
    [Field(7)] public partial int Duration { get; set; }

    /// <summary>How many tiles an effect on the board picks.</summary>
    [Field(8)] public partial int SpawnNumber { get; set; }
    [Field(9)] public partial int StepId { get; set; }

    /// <summary>The ability ends when the last effect with this flag ends.</summary>
    [Field(10)] public partial bool TrackExpire { get; set; }
    [Field(11)] public partial double PowerMulti { get; set; }
    [Field(12)] public partial LevelPowerMultiplier PowerLevelUp { get; set; }
    [Field(13)] public partial double EffectMulti { get; set; }
    [Field(14)] public partial LevelPowerMultiplier EffectLevelUp { get; set; }
    [Field(15)] public partial double DrainMulti { get; set; }
    [Field(16)] public partial LevelPowerMultiplier DrainLevelUp { get; set; }

    /// <summary>The chance to revive, 0 to 1.</summary>
    [Field(17)] public partial double ChanceRev { get; set; }
    [Field(18)] public partial LevelPowerMultiplier RevChancesLevelUp { get; set; }

    /// <summary>The share of health that a revived dragon gets.</summary>
    [Field(19)] public partial double HealthOnRev { get; set; }
    [Field(20)] public partial LevelPowerMultiplier HealthOnRevLevelUp { get; set; }
    [Field(21)] public partial int BarrageTargetCount { get; set; }
    [Field(22)] public partial double BarragePowerIncrease { get; set; }

    /// <summary>False freezes the tile under the effect. So do the next three.</summary>
    [Field(23)] public partial bool CanMove { get; set; }
    [Field(24)] public partial bool CanMatch { get; set; }
    [Field(25)] public partial bool CanTap { get; set; }
    [Field(26)] public partial bool IsRemovedAfterMatch { get; set; }

    /// <summary>The effect follows its tile.</summary>
    [Field(27)] public partial bool TrackTile { get; set; }
    [Field(28)] public partial bool BlockProjectile { get; set; }

    /// <summary>Names a curve over the caster's stars that replaces the number of tiles. The next two do the same.</summary>
    [Field(29), Refers(To.FractionCurve)] public partial string? SpawnCurve { get; set; }
    [Field(30), Refers(To.FractionCurve)] public partial string? DurationCurve { get; set; }
    [Field(31), Refers(To.FractionCurve)] public partial string? DamageCurve { get; set; }
    [Field(32)] public partial bool PrioritizeSpecialTiles { get; set; }
    [Field(33)] public partial bool ReplaceGem { get; set; }

    internal AbilityEffectInfo Copy() => (AbilityEffectInfo)MemberwiseClone();

    internal GameContent? Content { get; set; }

    public float GetPowerMultiplier(int abilityRank) => Scale(PowerMulti, PowerLevelUp, abilityRank);

    public float GetEffectMultiplier(int abilityRank) => Scale(EffectMulti, EffectLevelUp, abilityRank);

    public float GetDrainMultiplier(int abilityRank) => Scale(DrainMulti, DrainLevelUp, abilityRank);

    public float GetRevitalizeChance(int abilityRank) => Scale(ChanceRev, RevChancesLevelUp, abilityRank);

    public float GetRevitalizedHealthRatio(int abilityRank) => Scale(HealthOnRev, HealthOnRevLevelUp, abilityRank);

    /// <summary>What the rank alone adds to the power.</summary>
    public float GetPowerModifierValue(int abilityRank) => GetLevelPowerModifierValue(PowerLevelUp, abilityRank);

    public float GetLevelPowerModifierValue(LevelPowerMultiplier modifier, int abilityRank)
    {
        if (abilityRank < 1 || modifier == LevelPowerMultiplier.None)
        {
            return 0;
        }

        return (float)(Content?.Curves.GetDoubleCurveById(GetCurveId(modifier))).Nearest(abilityRank - 1);
    }

    /// <summary>The curve by which an effect grows with the rank of its ability.</summary>
    public static string GetCurveId(LevelPowerMultiplier growth) => $"c_{growth.ToString().ToLowerInvariant()}";

    private float Scale(double value, LevelPowerMultiplier modifier, int abilityRank) =>
        GetLevelPowerModifierValue(modifier, abilityRank) + (float)value;
}
