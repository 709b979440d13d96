/*
 * Casts one ability from each pool of a multi-ability as a separate hit. The model looks the pools
 * up once, by the end of its guid, and hands them to the logic, whose OnApply lets
 * ApplyAbilityPool resolve them one by one. DifferentTargetDragonMetaBehaviour picks an ability
 * there, applies its effects and remembers whom it has hit, so the pools have to be resolved in
 * order and on the same instance. The static helpers of MultipleHitDragonMetaBehaviour judge an
 * ability by its first pool without casting it.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>A behaviour that casts further abilities: one hit for each pool, drawn from its abilities.</summary>
public sealed class DragonMultiAbilityBehaviourModel : DragonBehaviourModel
{
    private const string MultiAbilityPrefix = "MH_";

    public DragonMultiAbilityBehaviourModel(AbilityBehaviourData genericData, DragonBehaviourData specificData, BattleDragonModel caster)
        : this(genericData, specificData, InitializeAbilityPools(specificData, caster))
    {
    }

    private DragonMultiAbilityBehaviourModel(
        AbilityBehaviourData genericData, DragonBehaviourData specificData, IReadOnlyList<IReadOnlyList<BattleAbility>> pools)
        : base(genericData, specificData) => AbilityPools = pools;

    public IReadOnlyList<IReadOnlyList<BattleAbility>> AbilityPools { get; }

    /// <summary>
    /// Hands the same pools on through the private constructor, so a copy does no second lookup and
    /// does not need the content to be loaded still.
    /// </summary>
    protected override IBehaviourModel Copy() => new DragonMultiAbilityBehaviourModel(BehaviourData, SpecificData, AbilityPools);

    /// <summary>The name of the multi-ability is the end of the behaviour's guid.</summary>
    private static List<IReadOnlyList<BattleAbility>> InitializeAbilityPools(DragonBehaviourData data, BattleDragonModel caster)
    {
        // A guid "spark_MH_Twin" gives 6, and the name looked up is "MH_Twin". A null guid, or one
        // without the prefix, gives -1 and ends in an empty list of pools.
        var start = data.Guid?.IndexOf(MultiAbilityPrefix, StringComparison.Ordinal) ?? -1;
        var abilities = caster.Battle.Content.Game.Abilities;
        if (start < 0 || abilities.GetMultiAbilityData(data.Guid![start..]) is not { } multiAbility)
        {
            // A duel that is played beside the frames may outlast the content.
            if (abilities.Loaded)
            {
                Log.Error($"The behaviour \"{data.Guid}\" names no multi-ability: its guid has to end with one whose name begins with {MultiAbilityPrefix}.");
            }

            return [];
        }

        // An unknown pool id becomes an empty pool instead of being left out, so the pools after
        // it keep their index, from which OnApply makes their delay.
        return
        [
            .. (multiAbility.ContainedPoolIDs ?? []).Select(id => (IReadOnlyList<BattleAbility>)
                [.. (abilities.GetAbilityPoolData(id)?.ContainedDragonAbilityIDs ?? []).Select(abilityId => new BattleAbility(caster, abilityId))]),
        ];
    }
}

/// <summary>Hits once for each pool, one after the other.</summary>
public abstract class MultipleHitDragonMetaBehaviour(DragonMultiAbilityBehaviourModel model) : DragonBehaviourLogic(model)
{
    protected IReadOnlyList<IReadOnlyList<BattleAbility>> AbilityPools { get; } = model.AbilityPools;

    /// <summary>Whether the ability starts with such hits.</summary>
    public static bool BattleAbilityIsMultiHit(BattleAbility ability) => FirstPool(ability) is not null;

    /// <summary>Whether the first hit would find someone.</summary>
    public static bool HasValidTargets(IReadOnlyList<BattleAbility> firstAbilityPool, BattleAbilityHandler handler)
    {
        foreach (var ability in firstAbilityPool)
        {
            if (handler.AbilityHasValidTargets(ability))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>
    /// Null means that the ability does not start with such hits. An empty list means that it does
    /// but has no pools, and HasValidTargets then answers false.
    /// </summary>
    internal static IReadOnlyList<BattleAbility>? FirstPool(BattleAbility ability) =>
        ability.FirstBehaviour is DragonMultiAbilityBehaviourModel { AbilityPools: var pools } ? (pools.Count > 0 ? pools[0] : []) : null;

    /// <summary>
    /// The target is not used, since each pool finds its own.
    /// </summary>
    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        for (var i = 0; i < AbilityPools.Count; i++)
        {
            // A pool without a hit adds nothing, yet its index still counts: if only pools 0 and 2
            // hit, their delays are given 0 and 2.
            if (ApplyAbilityPool(AbilityPools[i]) is { } hit)
            {
                var chain = new BattleActionChain(canSoftComplete: false);
                chain.Add(new SubAbilityDelayBattleAction(Caster, i));
                chain.Add(hit);
                group.Add(chain);
            }
        }

        return group;
    }

    protected abstract BattleAction? ApplyAbilityPool(IReadOnlyList<BattleAbility> abilityPool);
}

/// <summary>Prefers dragons that it has not hit yet.</summary>
public sealed class DifferentTargetDragonMetaBehaviour(DragonMultiAbilityBehaviourModel model, BattleDragonModel caster)
    : MultipleHitDragonMetaBehaviour(model)
{
    /// <summary>The most projectiles that are shown; further hits show only what they do.</summary>
    public const int MAX_NUMBER_OF_SLASHES = 3;

    /// <summary>
    /// Grows with the targets of each effect, over all pools, and may hold a dragon more than once.
    /// A deep copy starts with an empty list.
    /// </summary>
    private readonly List<BattleDragonModel> _previousTargets = [];
    /// <summary>
    /// Counts over all pools of this instance, once for each target of a hostile effect: one such
    /// effect on two dragons uses up two.
    /// </summary>
    private int _projectilesSentQty;

    public override IBehaviourLogic DeepCopy() =>
        new DifferentTargetDragonMetaBehaviour((DragonMultiAbilityBehaviourModel)CopyOf(Model), caster);

    protected override BattleAction? ApplyAbilityPool(IReadOnlyList<BattleAbility> abilityPool)
    {
        if (ChooseAbilityFromPool(abilityPool) is not { } ability)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        foreach (var effectModel in ability.EffectModels)
        {
            // Targets are chosen anew for each effect and remembered only afterwards, so the
            // second effect of an ability already sees the targets of the first as hit.
            using var targets = Battle.AbilityHandler.ProcessTargets(ability, _previousTargets);
            _previousTargets.AddRange(targets);
            foreach (var target in targets)
            {
                Hit(effectModel, target, targets, actions);
            }
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>The bound of the draw leaves the last ability out, unless it is the only one.</summary>
    private BattleAbility? ChooseAbilityFromPool(IReadOnlyList<BattleAbility> abilityPool)
    {
        using var valid = ListPool.GetList<BattleAbility>();
        foreach (var ability in abilityPool)
        {
            if (Battle.AbilityHandler.AbilityHasValidTargets(ability))
            {
                valid.Add(ability);
            }
        }

        return valid.Count == 0 ? null : valid[Battle.Rng.Next(0, valid.Count - 1)];
    }

    private void Hit(EffectModel effectModel, BattleDragonModel target, List<BattleDragonModel> targets, List<BattleAction> actions)
    {
        using var ticked = ListPool.GetList<ITickable>();
        var step = Battle.AbilityHandler.ApplyEffectOnTarget(EffectLogic.FromModel(effectModel), target, ticked, out _);
        Battle.BattleSystem.RegisterEffectsForTick(ticked, caster.IsPlayer);
        // The effect has been applied by now, so the limit touches only what is shown: of four
        // hostile hits the first three get an impact, and the fourth adds its bare step.
        if (_projectilesSentQty >= MAX_NUMBER_OF_SLASHES || !IsHostile(effectModel))
        {
            actions.AddIfNotNull(step);
            return;
        }

        _projectilesSentQty++;
        // The targets are copied because their pooled list is given back when ApplyAbilityPool
        // ends, while the action lives on.
        var impact = new PlayDragonAbilityProjectileImpactBattleAction([.. targets], caster, canSoftComplete: true);
        impact.Add(step);
        actions.Add(impact);
    }

    /// <summary>
    /// Only the first dragon behaviour of the effect decides; an effect without one is not hostile
    /// and shows no projectile.
    /// </summary>
    private static bool IsHostile(EffectModel effectModel) =>
        effectModel.BehaviourModels.Find(static model => model is DragonBehaviourModel) is DragonBehaviourModel dragon
        && dragon.LogicType.IsHostile();
}
