/*
 * Reports curves and tables that are missing, or too short or wrongly begun to be used. Check
 * looks each one up by its fixed name and yields a sentence for each failure, with no entry,
 * because what is missing has no entity to point at. The searches run one after another as the
 * caller enumerates, and share just the level curve, which the last one reads again.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The curves and tables that the game looks up by fixed names are there.</summary>
public sealed class KnownNamesRule : Rule
{
    private static readonly string[] Tables =
    [
        TablesDatabase.PlayerCounterAttack, TablesDatabase.EnemyCounterAttack,
        TablesDatabase.RatingOfAttack, TablesDatabase.RatingOfDefense, TablesDatabase.RatingOfHealth, TablesDatabase.RatingOfAbility,
        .. Enumerable.Range(1, DragonData.HighestRatedAbilityLevel).Select(TablesDatabase.RatingOfRank),
    ];

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var table in Tables.Where(table => content.Tables.GetTableById<DoubleTableData>(table) is null))
        {
            yield return (null, $"The table \"{table}\" is missing.");
        }

        // These tables hold whole numbers, unlike those in Tables, so they are looked up as
        // another type. Invalid is no real rarity and has no table to ask for.
        foreach (var table in Enum.GetValues<DragonRarity>().Where(rarity => rarity != DragonRarity.Invalid).Select(TablesDatabase.RatingOf)
            .Where(table => content.Tables.GetTableById<IntTableData>(table) is null))
        {
            yield return (null, $"The table \"{table}\" is missing.");
        }

        var levels = content.Curves.PlayerXpForLevelUpCurve;
        // A curve that is null, empty or starts at 0 or less gives this one message.
        if (levels is not { Count: > 0 } || levels[0] <= 0)
        {
            yield return (null, "The curve \"xp required to level up\" is missing or begins with 0.");
        }

        foreach (var curve in CurvesDatabase.Capacities.Where(curve => content.Curves.GetIntCurveById(curve) is null))
        {
            yield return (null, $"The curve \"{curve}\" is missing.");
        }

        // If the level curve is null the comparison is false, so its absence isn't reported twice.
        // With 50 levels, 49 roster values are reported and 50 or more pass.
        if (content.Curves.GetIntCurveById(CurvesDatabase.RosterCapacity) is { } roster && roster.Count < levels?.Count)
        {
            yield return (null, $"The curve \"{CurvesDatabase.RosterCapacity}\" needs one value for each player level.");
        }
    }
}
