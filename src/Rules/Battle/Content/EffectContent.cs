/*
 * Prepares an effect of an ability for casters of one number of stars, so that battles only look
 * numbers up. The constructor first puts the values of the star curves into the effect's data,
 * then reads each multiplier at every ability rank into a RankedValue, and last pairs each step
 * with the behaviour record it points to. Data that a curve changes is copied first, because the
 * content's own records are shared between star counts.
 */
using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>An effect of an ability with its numbers and its behaviours looked up.</summary>
public sealed class EffectContent
{
    public EffectContent(BattleContent content, AbilityEffectInfo info, int stars)
    {
        // Must come first: the multipliers below and ReadSteps all read Info, and would otherwise
        // miss the star curves.
        Info = WithStarCurves(content, info, stars);
        Power = new RankedValue(Info.GetPowerMultiplier);
        PowerModifier = new RankedValue(Info.GetPowerModifierValue);
        Effect = new RankedValue(Info.GetEffectMultiplier);
        Drain = new RankedValue(Info.GetDrainMultiplier);
        RevitalizeChance = new RankedValue(Info.GetRevitalizeChance);
        RevitalizedHealth = new RankedValue(Info.GetRevitalizedHealthRatio);
        Steps = ReadSteps(content, stars);
    }

    /// <summary>An effect that the rules make themselves: all its multipliers are 0.</summary>
    public EffectContent(AbilityEffectInfo info)
    {
        // The RankedValue properties stay at their default, without an array, and At answers 0 for
        // those.
        Info = info;
        Steps = [];
    }

    /// <summary>
    /// May be the content's own record when no star curve applies, so it must not be changed.
    /// </summary>
    public AbilityEffectInfo Info { get; }

    public RankedValue Power { get; }

    /// <summary>What the rank alone adds to the power.</summary>
    public RankedValue PowerModifier { get; }

    public RankedValue Effect { get; }

    public RankedValue Drain { get; }

    public RankedValue RevitalizeChance { get; }

    public RankedValue RevitalizedHealth { get; }

    /// <summary>The behaviours in content order.</summary>
    public IReadOnlyList<BehaviourContent> Steps { get; }

    private static AbilityEffectInfo WithStarCurves(BattleContent content, AbilityEffectInfo info, int stars)
    {
        var spawnNumber = content.ReadStarCurve(info.SpawnCurve, stars);
        var duration = content.ReadStarCurve(info.DurationCurve, stars);
        var damage = content.ReadStarCurve(info.DamageCurve, stars);
        // Without curves there is nothing to fill in, and the shared record serves as it is.
        if (spawnNumber is null && duration is null && damage is null)
        {
            return info;
        }

        var own = info.Copy();
        // The cast cuts off the fraction, so 2.9 from a curve spawns 2. Where a curve is missing,
        // the record's own number stays.
        own.SpawnNumber = (int)(spawnNumber ?? info.SpawnNumber);
        own.Duration = (int)(duration ?? info.Duration);
        // The damage curve replaces both multipliers with the same value.
        own.PowerMulti = damage ?? info.PowerMulti;
        own.EffectMulti = damage ?? info.EffectMulti;
        return own;
    }

    private List<BehaviourContent> ReadSteps(BattleContent content, int stars)
    {
        var abilities = content.Game.Abilities;
        // The lookups below use the entity without a null check, so they rely on GetBehaviours
        // giving no steps when there is none.
        var entity = abilities.GetBehaviourEntity(Info.BehaviourInfoGuid);
        var steps = new List<BehaviourContent>();
        foreach (var step in abilities.GetBehaviours(entity))
        {
            IComponent? behaviour = step.BehaviourType switch
            {
                AbilityContextType.Dragon => entity!.GetComponent<DragonBehaviourData>(step.BehaviourGuid),
                AbilityContextType.Board => entity!.GetComponent<BoardBehaviourData>(step.BehaviourGuid),
                AbilityContextType.Effect => entity!.GetComponent<EffectBehaviourData>(step.BehaviourGuid),
                _ => null,
            };
            // A step of another type, or one whose component isn't found, is left out; the others
            // keep their order.
            if (behaviour is not null)
            {
                steps.Add(new BehaviourContent(WithStarCurves(content, step, stars), behaviour));
            }
        }

        return steps;
    }

    /// <summary>
    /// Works as for the effect itself, but the amounts keep their fractions. ReadStarCurve counts
    /// from 0, so 3 stars read the curve at 2.
    /// </summary>
    private static AbilityBehaviourData WithStarCurves(BattleContent content, AbilityBehaviourData step, int stars)
    {
        var input = content.ReadStarCurve(step.BehaviourInput, stars);
        var triggerInput = content.ReadStarCurve(step.TriggerInput, stars);
        if (input is null && triggerInput is null)
        {
            return step;
        }

        var own = step.Copy();
        own.BehaviourInputAmount = input ?? step.BehaviourInputAmount;
        own.TriggerInputAmount = triggerInput ?? step.TriggerInputAmount;
        return own;
    }
}

/// <summary>One behaviour of an effect: when it acts, and the record of what it does.</summary>
public sealed record BehaviourContent(AbilityBehaviourData Step, IComponent Behaviour);

/// <summary>A multiplier at every ability rank of the caster.</summary>
public readonly struct RankedValue(Func<int, float> valueAt)
{
    /// <summary>
    /// Filled at once for ranks 0 to MaxAbilityLevel, hence the + 1; valueAt isn't called again
    /// later.
    /// </summary>
    private readonly float[] _values = [.. Enumerable.Range(0, BattleDragonData.MaxAbilityLevel + 1).Select(valueAt)];

    /// <summary>
    /// A default struct has no array and gives 0. Ranks out of range take the nearest end: -1 reads
    /// rank 0, and anything above the maximum reads the last one.
    /// </summary>
    public float At(int abilityRank) => _values is null ? 0f : _values[Math.Clamp(abilityRank, 0, BattleDragonData.MaxAbilityLevel)];
}
