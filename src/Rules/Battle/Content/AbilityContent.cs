using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>An ability with the effects it has when a dragon of some number of stars casts it.</summary>
public sealed class AbilityContent
{
    public AbilityContent(BattleContent content, string abilityId, int stars)
    {
        Id = abilityId;
        Data = content.Game.Abilities.GetAbilityData(abilityId);
        Effects = [.. (Data?.Effects ?? []).Select(info => new EffectContent(content, info, stars)).OrderBy(effect => effect.Info.StepId)];
        HasDragonEffects = Effects.Any(static effect => effect.Info.TargetType == AbilityContextType.Dragon);
        HasBoardEffects = Effects.Any(static effect => effect.Info.TargetType == AbilityContextType.Board);
    }

    public string Id { get; }

    /// <summary>Null for a dragon without an ability.</summary>
    public AbilityData? Data { get; }

    /// <summary>In the order in which they are applied.</summary>
    public IReadOnlyList<EffectContent> Effects { get; }

    public bool HasDragonEffects { get; }

    public bool HasBoardEffects { get; }
}
