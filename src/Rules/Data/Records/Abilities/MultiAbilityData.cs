/*
 * Describes a multi-hit by its cost, type and ordered pools, and checks itself against the game
 * content. IsValid relies on AllPoolsExist, which needs Content to have been set through
 * IContentReader. IsMultiAbility needs no such record: it takes an AbilityData and asks
 * EffectsContainMultiHitBehaviour about its effects.
 */
namespace Kelvar.Data;

/// <summary>An ability that plays several ability pools one after the other.</summary>
[Record]
public partial class MultiAbilityData : IComponent, IContentReader, ISelfValidating
{
    public const string MULTI_ABILITY_PREFIX = "MH_";

    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? MultihitID { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? Testname { get; set; }
    [Field(4)] public partial MultihitType MultihitType { get; set; }
    [Field(5)] public partial int SpiritCost { get; set; }
    [Field(6), Refers(To.Nothing)] public partial string? SpiritTag { get; set; }

    /// <summary>The names of the pools, in order.</summary>
    [Field(7), Refers(To.AbilityPool)] public partial List<string>? ContainedPoolIDs { get; set; }

    private GameContent? Content { get; set; }

    GameContent? IContentReader.Content { set => Content = value; }

    public bool IsValid(string? fallbackName) =>
        (Guid ?? "").StartsWith(MULTI_ABILITY_PREFIX, StringComparison.Ordinal) && AllPoolsExist(this);

    public static bool AllPoolsExist(MultiAbilityData testedMultiability) => (testedMultiability.ContainedPoolIDs ?? [])
        .TrueForAll(id => testedMultiability.Content?.Abilities.GetAbilityPoolData(id) is not null);

    /// <summary>
    /// Exactly one effect is required, so two effects give false even if one of them is a
    /// multi-hit, and null data gives false too.
    /// </summary>
    public static bool IsMultiAbility(AbilityData? data) => data?.Effects is { Count: 1 } effects && EffectsContainMultiHitBehaviour(effects);

    /// <summary>
    /// An effect without Content, or one whose behaviour lookup gives null, compares null with
    /// Multihit and so does not match.
    /// </summary>
    public static bool EffectsContainMultiHitBehaviour(IEnumerable<AbilityEffectInfo> effects) => effects.Any(effect =>
        effect.Content?.Abilities.GetDragonBehaviour(effect.BehaviourInfoGuid, null)?.Type == DragonBehaviourType.Multihit);
}
