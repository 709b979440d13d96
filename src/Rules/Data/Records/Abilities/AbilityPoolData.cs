/*
 * Keeps a list of ability ids and looks them up in the game content handed over through
 * IContentReader. Content has to be set before the checks or the single-effect lookup run, because
 * both reach the abilities through it.
 */
namespace Kelvar.Data;

/// <summary>Abilities from which a multi-hit draws.</summary>
[Record]
public partial class AbilityPoolData : IComponent, IContentReader, ISelfValidating
{
    public const string ABILITY_POOL_PREFIX = "PL_";

    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? PoolID { get; set; }
    [Field(3), Refers(To.Ability)] public partial List<string>? ContainedDragonAbilityIDs { get; set; }

    private GameContent? Content { get; set; }

    GameContent? IContentReader.Content { set => Content = value; }

    /// <summary>The only effect of the only ability of the pool; null when there are more.</summary>
    public static AbilityEffectInfo? ExtractSingleEffectFromPool(AbilityPoolData pool) =>
        pool.ContainedDragonAbilityIDs is [var abilityId] && pool.Content?.Abilities.GetAbilityData(abilityId)?.Effects is [var effect]
            ? effect
            : null;

    /// <summary>
    /// The prefix is compared ordinally, so case counts and "pl_1" fails. The fallbackName has no
    /// influence on the result.
    /// </summary>
    public bool IsValid(string? fallbackName) =>
        (Guid ?? "").StartsWith(ABILITY_POOL_PREFIX, StringComparison.Ordinal) && AllAbilitiesExist(this);

    /// <summary>
    /// A null or empty list passes. While Content is null, a single id is enough to fail, since its
    /// lookup gives null.
    /// </summary>
    public static bool AllAbilitiesExist(AbilityPoolData pool) =>
        (pool.ContainedDragonAbilityIDs ?? []).TrueForAll(id => pool.Content?.Abilities.GetAbilityData(id) is not null);
}
