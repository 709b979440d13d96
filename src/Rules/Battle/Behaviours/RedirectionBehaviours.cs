/*
 * Shares out damage that the bearer of an effect receives. RedirectDamage asks the subclass for
 * the targets and for the amount the bearer is spared, splits the share evenly and lets the
 * subclass turn it into actions. Nurture sends the share to the original caster and spares the
 * bearer as much, while Retaliation spares nothing and strikes the bearer's opponents. OnApply
 * listens for the fall of the casters, and OnDoneAction has to run at the end to stop listening.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>
/// Passes a share of the damage that its bearer takes on to others. It ends as soon as its caster falls.
/// </summary>
public abstract class DamageRedirectionDragonBehaviour(DragonBehaviourModel model, float redirectionPerc, BattleDragonModel originalCaster)
    : DragonBehaviourLogic(model)
{
    /// <summary>
    /// Set exactly while the handlers are connected. It keeps the dragon that was connected, so
    /// that OnDoneAction disconnects the same one, whatever Caster gives by then.
    /// </summary>
    private BattleDragonModel? _watchedCaster;

    public BattleDragonModel OriginalCaster => originalCaster;

    /// <summary>As a fraction.</summary>
    public float PercentRedirect { get; } = BattleMath.KeepThreeDecimals(redirectionPerc);

    internal override bool OnlyLinks => true;

    /// <summary>Deals the share to the others; what the bearer is spared comes out.</summary>
    public BattleAction? RedirectDamage(BattleDamageParameters damageParams, out int preventedAmount)
    {
        preventedAmount = 0;
        using var targets = GetRedirectionTargets();
        // Without targets nothing is spared, and the division by their count below is never
        // reached.
        if (targets.Count == 0)
        {
            return null;
        }

        preventedAmount = GetPreventedAmount(damageParams.Value);
        // The share is rounded down before it is split, and the split drops its remainder: 0.25 of
        // 101 is 25, which gives two targets 12 each.
        var redirected = damageParams.PassOn(BattleMath.Floor(PercentRedirect * damageParams.Value) / targets.Count, this);
        using var actions = ListPool.GetList<BattleAction>();
        GenerateBehaviourSpecificActions(targets, redirected, actions);
        return BattleAction.ConsolidateToChain(actions, canSoftComplete: true);
    }

    protected sealed override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: true);

    protected sealed override BattleAction? OnApply(BattleDragonModel target)
    {
        // Drops any earlier connection first, so that applying the behaviour again does not leave
        // two.
        OnDoneAction();
        _watchedCaster = Caster;
        _watchedCaster.EventBus.Exhausted.Connect(OnCasterExhausted);
        OriginalCaster.EventBus.Exhausted.Connect(OnCasterExhausted);
        return null;
    }

    /// <summary>
    /// Does nothing if no connection is open, so it may be called more than once.
    /// </summary>
    protected sealed override void OnDoneAction()
    {
        if (_watchedCaster is { } caster)
        {
            _watchedCaster = null;
            caster.EventBus.Exhausted.Disconnect(OnCasterExhausted);
            OriginalCaster.EventBus.Exhausted.Disconnect(OnCasterExhausted);
        }
    }

    protected abstract int GetPreventedAmount(int damageTaken);

    /// <summary>The caller disposes the list.</summary>
    protected abstract ListPool.List<BattleDragonModel> GetRedirectionTargets();

    /// <summary>
    /// The list of targets goes back to its pool after the call, so an action that keeps them needs
    /// a copy. The order in which actions are added is their order in the chain.
    /// </summary>
    protected abstract void GenerateBehaviourSpecificActions(
        List<BattleDragonModel> redirectionTargets, BattleDamageParameters redirectedDamageParams, List<BattleAction> actions);

    /// <summary>
    /// The fallen caster can be the bearer itself, and then the effect ends in the ordinary way;
    /// otherwise it is lost early because its helper fell. No caller takes an action from an event,
    /// so the result goes to the battle system.
    /// </summary>
    private void OnCasterExhausted(BattleDragonModel dragon) =>
        Battle.BattleSystem.ShowWithEvent(ParentEffect.DragonRecipient == dragon ? ParentEffect.EndEffect(unregisterEndSelf: false) : ParentEffect.EndEarly(EffectLoss.HelperFallen));
}

/// <summary>The caster takes a share of the damage in the bearer's place.</summary>
public sealed class NurtureDragonBehaviour(DragonBehaviourModel model, float redirectionPerc, BattleDragonModel originalCaster)
    : DamageRedirectionDragonBehaviour(model, redirectionPerc, originalCaster)
{
    public override IBehaviourLogic DeepCopy() => new NurtureDragonBehaviour(CopyOf(Model), PercentRedirect, OriginalCaster);

    /// <summary>
    /// The same rounding as in RedirectDamage. With a single target both amounts agree: of 101
    /// damage at 0.25, the bearer is spared 25 and the caster receives 25.
    /// </summary>
    protected override int GetPreventedAmount(int damageTaken) => BattleMath.Floor(PercentRedirect * damageTaken);

    protected override ListPool.List<BattleDragonModel> GetRedirectionTargets()
    {
        // Not disposed here, because RedirectDamage does that once the actions are made.
        var targets = ListPool.GetList<BattleDragonModel>();
        targets.Add(OriginalCaster);
        return targets;
    }

    protected override void GenerateBehaviourSpecificActions(
        List<BattleDragonModel> redirectionTargets, BattleDamageParameters redirectedDamageParams, List<BattleAction> actions)
    {
        // The trails go in before the damage, so the chain shows the share travelling before it
        // lands.
        foreach (var target in redirectionTargets)
        {
            actions.Add(new DragonToDragonTrailAction(ParentEffect.DragonRecipient!, target, DragonBehaviourType.Nurture));
        }

        foreach (var target in redirectionTargets)
        {
            actions.AddIfNotNull(target.ReceiveDamage(redirectedDamageParams));
        }
    }
}

/// <summary>The bearer takes its damage, and a share of it strikes back at every opponent.</summary>
public sealed class RetaliationDragonBehaviour(DragonBehaviourModel model, float redirectionPerc, BattleDragonModel originalCaster)
    : DamageRedirectionDragonBehaviour(model, redirectionPerc, originalCaster)
{
    public override IBehaviourLogic DeepCopy() => new RetaliationDragonBehaviour(CopyOf(Model), PercentRedirect, OriginalCaster);

    protected override int GetPreventedAmount(int damageTaken) => 0;

    /// <summary>
    /// The opponents are those of the bearer, whichever side the caster is on.
    /// </summary>
    protected override ListPool.List<BattleDragonModel> GetRedirectionTargets() =>
        Battle.GetStandardEnvironmentParameters(ParentEffect.DragonRecipient!.IsPlayer).Enemies.ToPooledList();

    protected override void GenerateBehaviourSpecificActions(
        List<BattleDragonModel> redirectionTargets, BattleDamageParameters redirectedDamageParams, List<BattleAction> actions)
    {
        actions.Add(new DragonToDragonTrailAction(ParentEffect.DragonRecipient!, OriginalCaster, DragonBehaviourType.Retaliation));
        // The trail runs from the bearer to the original caster, and the strike starts from there.
        // At 0.5, 100 damage gives each of three opponents 16.
        var impact = new PlayDragonAbilityProjectileImpactBattleAction([.. redirectionTargets], OriginalCaster, canSoftComplete: false);
        foreach (var target in redirectionTargets)
        {
            impact.Add(target.ReceiveDamage(redirectedDamageParams));
        }

        actions.Add(impact);
    }
}
