/*
 * Answers two separate questions: whether a multi-hit's own name and pools hold up, and whether
 * some AbilityData is a multi-hit. The first needs Content set on the record, while the second
 * reads the Content of the effects it is given.
 */
namespace Kelvar.Data;

/// <content>Whether a multi-hit is usable, and how to tell one from a plain ability.</content>
public partial class MultiAbilityData : IContentReader, ISelfValidating
{
    public const string MULTI_ABILITY_PREFIX = "MH_";

    private GameContent? Content { get; set; }

    GameContent? IContentReader.Content { set => Content = value; }

    public bool IsValid(string? fallbackName) =>
        (Guid ?? "").StartsWith(MULTI_ABILITY_PREFIX, StringComparison.Ordinal) && AllPoolsExist(this);

    /// <summary>
    /// A null list counts as no pools and passes, while one unknown id fails the whole record.
    /// </summary>
    public static bool AllPoolsExist(MultiAbilityData testedMultiability) => (testedMultiability.ContainedPoolIDs ?? [])
        .TrueForAll(id => testedMultiability.Content?.Abilities.GetAbilityPoolData(id) is not null);

    public static bool IsMultiAbility(AbilityData? data) => data?.Effects is { Count: 1 } effects && EffectsContainMultiHitBehaviour(effects);

    public static bool EffectsContainMultiHitBehaviour(IEnumerable<AbilityEffectInfo> effects) => effects.Any(effect =>
        effect.Content?.Abilities.GetDragonBehaviour(effect.BehaviourInfoGuid, null)?.Type == DragonBehaviourType.Multihit);
}
