using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>The ability as its dragon owns it. Every cast places copies of its effects.</summary>
public sealed class BattleAbility(BattleDragonModel caster, string? abilityId)
{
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

    public bool HasBoardEffects() => _content.HasBoardEffects;

    private EffectModel CreateEffectModel(EffectContent effect) => BattleUtil.CreateEffectModel(effect, AbilityId, caster);
}
