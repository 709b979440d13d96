/*
 * Reports training tables that are missing, hold columns that are no resources, use another
 * class's scales, or ask for unusual amounts. Check pairs the class of each dragon that can be
 * trained with the table names of its training curve. It first compares all the tables with one
 * another through FindUneven and FindGreedy, then looks at each table alone. The comparisons take
 * the last character of a table's name as its step, so names must end in it.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Training takes all that its tables name, and only scales of the dragon's own class.</summary>
public sealed class TrainingRule : Rule
{
    /// <summary>
    /// Left out when columns are matched with resources, and compared by FindGreedy instead.
    /// </summary>
    private const string Copies = "dragon_copie";
    /// <summary>
    /// Works in both directions: where 10 is usual, 2 to 50 pass, while 1 and 51 are reported.
    /// </summary>
    private const int MostTimes = 5;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        // A dragon whose curve is not found adds no names. Dragons of one class can share a curve,
        // hence the Distinct at each use.
        var tables =
            from dragon in content.Dragons.GetTable<DragonData>()
            where dragon.Species.CanBeTrained() && !dragon.Species.IsAlphaSpecies()
            from name in content.Tables.GetTable<StringTableData>(dragon.TrainingScaleCurve)?.Data?.Values ?? Enumerable.Empty<string>()
            select (dragon.ClassType, Name: name);
        // Both take the element at count / 2 of the sorted amounts as usual: of copies 1, 1 and 2,
        // the 2 is reported. Of just two amounts, the larger counts as usual.
        foreach (var mistake in FindUneven(tables.Distinct().ToList(), content).Concat(FindGreedy(tables.Distinct().Select(static table => table.Name), content)))
        {
            yield return mistake;
        }

        foreach (var (type, name) in tables.Distinct())
        {
            // The comparisons above pass over a missing table silently, so it is reported only
            // here.
            if (content.Tables.GetTableById<IntTableData>(name) is not { } table)
            {
                yield return (null, $"The table \"{name}\" is missing, which says what training takes.");
                continue;
            }

            var taken = content.Tables.GetRequiredResources(table).Keys;
            // Fewer resources than columns means that some column was not recognised. Without data
            // the right side is 0 and the test fails, so Data is not null in the message.
            if (taken.Count < (table.Data ?? []).Keys.Count(static column => column != Copies))
            {
                yield return (content.Tables.GetEntity(table), $"It has a column that is no resource: {string.Join(", ", table.Data!.Keys)}. Check their names.");
            }

            // Only the first foreign scale of a table is named, so another may show up once it is
            // corrected.
            if (taken.Select(static resource => $"{resource}").FirstOrDefault(resource => resource.StartsWith("Scale", StringComparison.Ordinal) && !resource.Contains($"{type}")) is { } foreign)
            {
                yield return (content.Tables.GetEntity(table), $"{type} dragons are trained with {foreign}. Take the scales of their own class.");
            }
        }
    }

    /// <summary>Dragons of the same kind are hard to come by, so no class takes more of them than the others.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindGreedy(IEnumerable<string> tables, GameContent content) =>
        from step in tables.GroupBy(static name => name[^1])
        let needs = step.Select(name => content.Tables.GetTableById<IntTableData>(name)).OfType<IntTableData>().Select(static table => (Table: table, Copies: table.Data?.GetValueOrDefault(Copies) ?? 0)).ToList()
        where needs.Count > 0
        let usual = needs.Select(static need => need.Copies).Order().ElementAt(needs.Count / 2)
        from need in needs
        where need.Copies != usual
        select ((Entity?)content.Tables.GetEntity(need.Table), $"Its {Copies} is {need.Copies}, and that of other classes {usual}. Check the number.");

    /// <summary>Each class has its own scales, but about as many of them for the same step.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindUneven(List<(DragonClass Type, string Name)> tables, GameContent content) =>
        from table in tables
        let data = content.Tables.GetTableById<IntTableData>(table.Name)
        where data is not null
        from need in content.Tables.GetRequiredResources(data)
        group (Entry: content.Tables.GetEntity(data), need.Key, need.Value) by (Step: table.Name[^1], Kind: $"{need.Key}".Replace($"{table.Type}", "")) into needs
        let usual = needs.Select(static need => need.Value).Order().ElementAt(needs.Count() / 2)
        from need in needs
        where need.Value > MostTimes * usual || need.Value * MostTimes < usual
        select ((Entity?)need.Entry, $"It takes {need.Value} {need.Key}, and the same step of other classes {usual}. Check the number.");
}
