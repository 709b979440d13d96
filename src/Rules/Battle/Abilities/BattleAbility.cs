using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>The ability as its dragon owns it. Every cast places copies of its effects.</summary>
public sealed class BattleAbility(BattleDragonModel caster, string? abilityId)
{
    /// <summary>The share of its health above which a dragon has only scratches.</summary>
    private const float WorthHealing = 0.8f;

    private readonly AbilityContent _content = caster.Battle.Content.GetAbility(abilityId, caster.Data.Data.Stars);
    private List<EffectModel>? _effectModels;

    public BattleDragonModel Caster => caster;

    public string AbilityId => _content.Id;

    public string TestName => _content.Data?.TestName ?? "";

    /// <summary>The templates in step order. Most dragons fall before they cast, so they are made when first needed.</summary>
    public IReadOnlyList<EffectModel> EffectModels => _effectModels ??= [.. _content.Effects.Select(CreateEffectModel)];

    /// <summary>What the ability begins with; null when its first effect has no behaviour.</summary>
    public IBehaviourModel? FirstBehaviour => EffectModels is [{ BehaviourModels: [var first, ..] }, ..] ? first : null;

    public bool HasDragonEffects() => _content.HasDragonEffects;

    /// <summary>Whether it harms everybody on the other side at once, unless somebody there draws all attacks.</summary>
    public bool StrikesAll => EffectModels.Any(StrikesSide);

    /// <summary>Whether it would do so if it were cast now.</summary>
    public bool WouldStrikeAll()
    {
        var opponents = caster.Battle.GetStandardEnvironmentParameters(caster.IsPlayer).Enemies;
        return EffectModels.Any(effect => StrikesSide(effect) && caster.Battle.FindTargets(effect).Count == opponents.Count);
    }

    public bool HasBoardEffects() => _content.HasBoardEffects;

    /// <summary>Whether it goes to an enemy that the player can choose, and to nobody before. Abilities of several hits choose for each of them.</summary>
    public bool BeginsWithOneEnemy() =>
        FirstBehaviour is not (null or DragonMultiAbilityBehaviourModel)
        && EffectModels[0].Data is { TargetType: AbilityContextType.Dragon, DragonTarget: var target } && target.GoesToChosenEnemy();

    /// <summary>It only helps others, and nobody else of the team stands any more.</summary>
    public bool LacksCompany() =>
        HasDragonEffects() && EffectModels[0].Data is { TargetType: AbilityContextType.Dragon, DragonTarget: DragonTargetType.ExcludeSelf }
        && !caster.Battle.BattleSystem.ActivePlayerDragons.Exists(ally => ally != caster);

    /// <summary>Whether it would do the player's team any good now: while everybody is well, there is nothing to heal or to wash off.</summary>
    public bool IsWorthCasting() =>
        !HasDragonEffects() || EffectModels.Any(effect => effect.Data.TargetType == AbilityContextType.Dragon && effect.BehaviourModels.Exists(IsOfUse));

    private bool IsOfUse(IBehaviourModel behaviour)
    {
        var allies = caster.Battle.BattleSystem.AllPlayerDragons;
        return behaviour is DragonBehaviourModel { LogicType: var type } && type switch
        {
            DragonBehaviourType.Heal or DragonBehaviourType.HealOverTime => allies.Exists(static ally => !ally.Exhausted && ally.Stamina < WorthHealing * ally.StaminaMax),
            DragonBehaviourType.Revitalize => allies.Exists(static ally => ally.Exhausted),
            DragonBehaviourType.Cleanse => allies.Exists(static ally => ally.ActiveEffects.Exists(HarmsLastingly)),
            _ => true,
        };
    }

    private static bool StrikesSide(EffectModel effect) => effect is { DoesDamage: true, Data: { TargetType: AbilityContextType.Dragon, DragonTarget: DragonTargetType.AllEnemies } };

    private static bool HarmsLastingly(EffectLogic effect) =>
        effect.Model.BehaviourModels.Exists(static behaviour => behaviour is DragonBehaviourModel { LogicType: var type } && type.IsCleanseRelevant());

    private EffectModel CreateEffectModel(EffectContent effect) => BattleUtil.CreateEffectModel(effect, AbilityId, caster);
}
