using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>An effect that comes again and again wears down. Otherwise a battle has more of them with every move, and gets slower and slower.</summary>
public sealed class EndlessEffectRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) =>
        from ability in All<AbilityData>(content.Abilities)
        from effect in ability.Component.Effects ?? []
        where Lasts(effect)
        let steps = content.Abilities.GetBehaviourEntity(effect.BehaviourInfoGuid)
        where steps is not null && !WearsDown(steps) && (ComesAgain(effect.ActivationTrigger) || Multiplies(steps))
        select ((Entity?)ability.Entry, "An effect comes again and again but never wears down: let a step take off its turns (Diminish).");

    private static bool Lasts(AbilityEffectInfo effect) => effect.Duration > 0 || !string.IsNullOrEmpty(effect.DurationCurve);

    private static bool WearsDown(Entity steps) => HasStep<EffectBehaviourData>(
        steps, static (step, behaviour) => !step.IsLocked && (behaviour.Type.IsFinite() || behaviour.Type == EffectBehaviourType.Destroy));

    /// <summary>Whether the effect itself puts copies on other tiles, more than once.</summary>
    private static bool Multiplies(Entity steps) => HasStep<BoardBehaviourData>(
        steps, static (step, behaviour) => behaviour.Type == BoardBehaviourType.Duplicate && ComesAgain(step.ApplicationTrigger));

    private static bool HasStep<T>(Entity steps, Func<AbilityBehaviourData, T, bool> condition)
        where T : class, IComponent =>
        steps.GetComponents<AbilityBehaviourData>()
            .Exists(step => steps.GetComponent<T>(step.BehaviourGuid) is { } behaviour && condition(step, behaviour));

    /// <summary>The other triggers come once, at the beginning or the end of something.</summary>
    private static bool ComesAgain(TriggerType trigger) => trigger
        is TriggerType.Match or TriggerType.FirstMatch or TriggerType.AdjacentMatch or TriggerType.FirstAdjacentMatch
        or TriggerType.NewTurnTick or TriggerType.CastAndTick or TriggerType.ProjectileHit or TriggerType.Shuffle
        or TriggerType.TileReachedTopRow or TriggerType.DragonAttack;
}
