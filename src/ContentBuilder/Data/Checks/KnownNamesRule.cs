using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The curves and tables that the game looks up by fixed names are there.</summary>
public sealed class KnownNamesRule : Rule
{
    private static readonly string[] Tables =
    [
        "coefGemPlayer", "coefAtkEnemy", "coefAtkPR", "coefDefPR", "coefHealthPR", "coefAbilityBase",
        .. Enumerable.Range(1, 10).Select(level => $"pr_abilityLevel_{level}"),
    ];

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var table in Tables.Where(table => content.Tables.GetTableById<DoubleTableData>(table) is null))
        {
            yield return (null, $"The table \"{table}\" is missing.");
        }

        foreach (var rarity in Enumerable.Range(1, 5).Where(rarity => content.Tables.GetTableById<IntTableData>($"pr_rarity_{rarity}") is null))
        {
            yield return (null, $"The table \"pr_rarity_{rarity}\" is missing.");
        }

        var levels = content.Curves.PlayerXpForLevelUpCurve;
        if (levels is not { Count: > 0 } || levels[0] <= 0)
        {
            yield return (null, "The curve \"xp required to level up\" is missing or begins with 0.");
        }

        foreach (var curve in new[] { "energy max", "egg capacity", "roster capacity" }.Where(curve => content.Curves.GetIntCurveById(curve) is null))
        {
            yield return (null, $"The curve \"{curve}\" is missing.");
        }

        if (content.Curves.GetIntCurveById("roster capacity") is { } roster && roster.Count < levels?.Count)
        {
            yield return (null, "The curve \"roster capacity\" needs one value for each player level.");
        }
    }
}
