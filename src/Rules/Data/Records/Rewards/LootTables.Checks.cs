/*
 * Checks the loot tables and totals their weights. A table needs a guid and asks its entries to
 * check themselves; rare loot must first receive its GameContent, which the table hands on to its
 * entries.
 */
namespace Kelvar.Data;

public partial class NoiseTableData : ISelfValidating
{
    public bool IsValid(string? fallbackName) => !string.IsNullOrEmpty(Guid) && (Entries ?? []).TrueForAll(entry => entry.IsValid(fallbackName));

    /// <summary>
    /// Weights of 5, 3 and 2 give 10; a missing list gives 0, and a sum beyond int throws.
    /// </summary>
    public int GetMaxRoll() => (Entries ?? []).Sum(entry => entry.Weight);
}

public partial class NoiseTableDataEntry : ISelfValidating
{
    /// <summary>
    /// A multiplier of exactly -1 passes, but a weight of 0 does not.
    /// </summary>
    public bool IsValid(string? fallbackName) => Weight > 0 && !(Multiplier < -1);
}

public partial class ConditionalDropChanceTableData : ISelfValidating
{
    public bool IsValid(string? fallbackName) => !string.IsNullOrEmpty(Guid) && (Entries ?? []).TrueForAll(entry => entry.IsValid(fallbackName));
}

public partial class ConditionalDropChanceTableDataEntry : ISelfValidating
{
    public bool IsValid(string? fallbackName) => !(DropChance < 0);
}

public partial class RareLootTableData : IContentReader, ISelfValidating
{
    GameContent? IContentReader.Content
    {
        // Reaches only the entries present now, so the list has to be filled first.
        set => Entries?.ForEach(entry => entry.Content = value);
    }

    public bool IsValid(string? fallbackName) => !string.IsNullOrEmpty(Guid) && (Entries ?? []).TrueForAll(entry => entry.IsValid(fallbackName));

    public int GetMaxRoll() => (Entries ?? []).Sum(entry => entry.Weight);
}

public partial class RareLootTableDataEntry : ISelfValidating
{
    internal GameContent? Content { get; set; }

    /// <summary>
    /// Without Content no reward is found, so an entry checked too early is invalid.
    /// </summary>
    public bool IsValid(string? fallbackName) => RewardExists() && Quantity > 0 && Weight > 0;

    /// <summary>Whether the reward is one that can be given.</summary>
    public bool RewardExists() => Content?.Rewards.GetEntityByName(RewardId)?.GetComponent<RewardTypeData>() is not null;
}
