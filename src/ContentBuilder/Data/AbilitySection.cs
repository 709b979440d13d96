using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// Abilities. Each effect says what it does, to whom, for how many turns and how strongly; the steps that follow from it are added
/// here. An effect on the board names its tiles instead of dragons. "role" is what the dragons that have the ability are good at, and
/// "tags" name what is special about it.
/// </summary>
public sealed class AbilitySection : Section
{
    /// <summary>For damage that would fell a healthy dragon of the player at once, as enemies have a stronger attack.</summary>
    private const string PowerOfEnemies = "powerOfEnemies";

    private static readonly DragonBehaviourType[] ActEachTurn =
    [
        DragonBehaviourType.DamageOverTime, DragonBehaviourType.DrainOverTime, DragonBehaviourType.HealOverTime,
        DragonBehaviourType.SpiritDownOverTime, DragonBehaviourType.SpiritUpOverTime, DragonBehaviourType.Weakening,
    ];

    private static readonly Dictionary<string, string> FullNames = new()
    {
        ["to"] = nameof(AbilityEffectInfo.DragonTarget),
        ["hits"] = nameof(AbilityEffectInfo.BarrageTargetCount),
        ["tiles"] = nameof(AbilityEffectInfo.BoardTarget),
        ["count"] = nameof(AbilityEffectInfo.SpawnNumber),
        ["turns"] = nameof(AbilityEffectInfo.Duration),
        ["power"] = nameof(AbilityEffectInfo.PowerMulti),
        ["amount"] = nameof(AbilityEffectInfo.EffectMulti),
        ["drain"] = nameof(AbilityEffectInfo.DrainMulti),
        ["chance"] = nameof(AbilityEffectInfo.ChanceRev),
        ["health"] = nameof(AbilityEffectInfo.HealthOnRev),
    };

    public override string Name => "abilities";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var ability = RecordBinder.Bind<AbilityData>(value.Without("effects", "role", "tags"));
        ability.TestName ??= name;
        draft.RolesOfAbility[name] = [.. (value.Field("role")?.Elements ?? []).Select(role => role.RequireText().Split(' '))];
        draft.TagsOfAbility[name] = [.. (value.Field("tags")?.Elements ?? []).Select(static tag => $"tag_{tag.RequireText()}")];
        ability.Effects = [];
        foreach (var effect in value.Field("effects")?.Elements ?? [])
        {
            ability.Effects.Add(ReadEffect(effect.Spelled(FullNames), $"{name}_{ability.Effects.Count + 1}", ability.Effects.Count, draft));
        }

        draft.Add<AbilitiesDatabase>(place, name, ability);
    }

    /// <summary>An effect with everything set that would do harm when left out.</summary>
    internal static AbilityEffectInfo NewEffect(string guid, int step) => new()
    {
        Guid = guid,
        BehaviourInfoGuid = $"bi_{guid}",
        StepId = step,
        TargetType = AbilityContextType.Dragon,
        ActivationTrigger = TriggerType.AbilityCast,

        // Unset, these would freeze the tile of an effect on the board.
        CanMove = true,
        CanMatch = true,
        CanTap = true,
        IsRemovedAfterMatch = true,

        // Unset, a multiplier would grow by the first curve there is.
        PowerLevelUp = LevelPowerMultiplier.None,
        EffectLevelUp = LevelPowerMultiplier.None,
        DrainLevelUp = LevelPowerMultiplier.None,
        RevChancesLevelUp = LevelPowerMultiplier.None,
        HealthOnRevLevelUp = LevelPowerMultiplier.None,
    };

    private static AbilityEffectInfo ReadEffect(DataNode node, string guid, int step, ContentDraft draft)
    {
        var effect = NewEffect(guid, step);
        effect.TargetType = node.Field("boardTarget") is null ? AbilityContextType.Dragon : AbilityContextType.Board;
        SetGrowth(effect, node.Field("grows"));
        RecordBinder.Fill(effect, node.Without("does", "grows", "steps", PowerOfEnemies));

        // A special gem that can't go off would take the turn and do nothing.
        effect.CanTap &= effect.CanMatch;
        effect.TrackExpire = effect.IsSet(10) ? effect.TrackExpire : effect.Duration > 0;

        var steps = new AbilitySteps(effect);
        foreach (var behaviour in node.Field("does")?.Elements ?? [])
        {
            var ofPlayer = AddBehaviour(steps, behaviour, effect);
            if (node.Field(PowerOfEnemies) is { } power)
            {
                if (behaviour.RequireText() != nameof(DragonBehaviourType.Damage))
                {
                    throw power.Mistake($"Only \"{nameof(DragonBehaviourType.Damage)}\" can have another power in enemies.");
                }

                ofPlayer.TriggerTurn = TurnRestriction.Player;
                var ofEnemy = AddBehaviour(steps, behaviour, effect);
                (ofEnemy.TriggerTurn, ofEnemy.BehaviourInputAmount) = (TurnRestriction.Enemy, (double)RecordBinder.Value(power, typeof(double))!);
            }
        }

        foreach (var behaviour in node.Field("steps")?.Elements ?? [])
        {
            steps.Add(behaviour.Field("does") ?? throw behaviour.Mistake("A step needs \"does\"."), behaviour.Without("does"));
        }

        if (effect.Duration > 0)
        {
            steps.AddWearDown();
        }

        draft.Add<AbilitiesDatabase>(node, effect.BehaviourInfoGuid!, steps.Components);
        return effect;
    }

    private static AbilityBehaviourData AddBehaviour(AbilitySteps steps, DataNode behaviour, AbilityEffectInfo effect)
    {
        var step = steps.Add(behaviour, null);
        if (effect.TargetType == AbilityContextType.Dragon && ActEachTurn.Contains((DragonBehaviourType)RecordBinder.Value(behaviour, typeof(DragonBehaviourType))!))
        {
            step.ApplicationTrigger = TriggerType.NewTurnTick;
        }

        return step;
    }

    private static void SetGrowth(AbilityEffectInfo effect, DataNode? grows)
    {
        if (grows is not null)
        {
            var curve = (LevelPowerMultiplier)RecordBinder.Value(grows, typeof(LevelPowerMultiplier))!;
            effect.PowerLevelUp = curve;
            effect.EffectLevelUp = curve;
            effect.RevChancesLevelUp = curve;
        }
    }
}
