namespace Kelvar.Data;

/// <content>Whether a pool is usable, and what it shows on the card of a multi-hit.</content>
public partial class AbilityPoolData : IContentReader, ISelfValidating
{
    public const string ABILITY_POOL_PREFIX = "PL_";

    private GameContent? Content { get; set; }

    GameContent? IContentReader.Content { set => Content = value; }

    /// <summary>The only effect of the only ability of the pool; null when there are more.</summary>
    public static AbilityEffectInfo? ExtractSingleEffectFromPool(AbilityPoolData pool) =>
        pool.ContainedDragonAbilityIDs is [var abilityId] && pool.Content?.Abilities.GetAbilityData(abilityId)?.Effects is [var effect]
            ? effect
            : null;

    public bool IsValid(string? fallbackName) =>
        (Guid ?? "").StartsWith(ABILITY_POOL_PREFIX, StringComparison.Ordinal) && AllAbilitiesExist(this);

    public static bool AllAbilitiesExist(AbilityPoolData pool) =>
        (pool.ContainedDragonAbilityIDs ?? []).TrueForAll(id => pool.Content?.Abilities.GetAbilityData(id) is not null);
}
