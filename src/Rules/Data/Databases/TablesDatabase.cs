/*
 * Looks up balancing tables by guid or by name, and builds the names under which some of them are
 * asked for. Missing tables come back as null, or as 0 from GetValue. Training costs take a
 * further step: a static map, filled once by ScaleColumns, turns the column names of a cost row
 * into resources.
 */
namespace Kelvar.Data;

/// <summary>Rows of values that balance the game.</summary>
[EcsDatabase("Tables", "BIN_TABLES")]
public sealed class TablesDatabase : EcsDatabase<TablesDatabase>
{
    public const string PlayerCounterAttack = "coefGemPlayer";
    public const string EnemyCounterAttack = "coefAtkEnemy";
    public const string RatingOfAttack = "coefAtkPR";
    public const string RatingOfDefense = "coefDefPR";
    public const string RatingOfHealth = "coefHealthPR";
    public const string RatingOfAbility = "coefAbilityBase";

    private static readonly Dictionary<string, ResourceType> ResourceOfColumn = ScaleColumns();

    public override bool KeepEntityNameCache => true;

    public TTable? GetTable<TTable>(string? entityGuid) where TTable : class, IComponent => FindByGuid<TTable>(entityGuid);

    public TTable? GetTableById<TTable>(string? tableId) where TTable : class, IComponent => FindByName<TTable>(tableId);

    public static string RatingOfRank(int abilityRank) => $"pr_abilityLevel_{abilityRank}";

    /// <summary>
    /// The names count from 1 but the enum's number is used as it is, so a rarity of value 0 gives
    /// "pr_rarity_1".
    /// </summary>
    public static string RatingOf(DragonRarity rarity) => $"pr_rarity_{(int)rarity + 1}";

    /// <summary>The column "value" of a table of one number; 0 without the table.</summary>
    public double GetValue(string tableId) => GetTableById<DoubleTableData>(tableId)?["value"] ?? 0;

    /// <summary>What a row of training costs asks for. Columns that are no resource are left out.</summary>
    public OrderedDictionary<ResourceType, int> GetRequiredResources(IntTableData requirementsTable)
    {
        var resources = new OrderedDictionary<ResourceType, int>();
        foreach (var (column, amount) in requirementsTable.Data ?? [])
        {
            // The column name must match exactly, case included.
            if (ResourceOfColumn.TryGetValue(column, out var resource))
            {
                resources[resource] = amount;
            }
        }

        return resources;
    }

    private static Dictionary<string, ResourceType> ScaleColumns()
    {
        var columns = new Dictionary<string, ResourceType> { ["Fish cost"] = ResourceType.Fish };
        // The counter walks the enum from here, so ResourceType must keep the fifteen scales in
        // one unbroken run, class by class and grade by grade in the order of these arrays. For
        // example, "savage_polishedScale" gets the start value plus 2 * 3 + 1 = 7. Reordering
        // either side would silently charge the wrong scales.
        var scale = ResourceType.ScaleDefenderStandard;
        foreach (var dragonClass in (string[])["defender", "tactical", "savage", "cunning", "valorous"])
        {
            foreach (var grade in (string[])["standard", "polished", "flawless"])
            {
                columns.Add($"{dragonClass}_{grade}Scale", scale++);
            }
        }

        return columns;
    }
}
