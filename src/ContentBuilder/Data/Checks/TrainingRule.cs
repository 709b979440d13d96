using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Training takes all that its tables name, and only scales of the dragon's own class.</summary>
public sealed class TrainingRule : Rule
{
    private const string Copies = "dragon_copie";

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        var tables =
            from dragon in content.Dragons.GetTable<DragonData>()
            where dragon.Species.CanBeTrained() && !dragon.Species.IsAlphaSpecies()
            from name in content.Tables.GetTable<StringTableData>(dragon.TrainingScaleCurve)?.Data?.Values ?? Enumerable.Empty<string>()
            select (dragon.ClassType, Name: name);
        foreach (var (type, name) in tables.Distinct())
        {
            if (content.Tables.GetTableById<IntTableData>(name) is not { } table)
            {
                yield return (null, $"The table \"{name}\" is missing, which says what training takes.");
                continue;
            }

            var taken = content.Tables.GetRequiredResources(table).Keys;
            if (taken.Count < (table.Data ?? []).Keys.Count(static column => column != Copies))
            {
                yield return (content.Tables.GetEntity(table), $"It has a column that is no resource: {string.Join(", ", table.Data!.Keys)}. Check their names.");
            }

            if (taken.Select(static resource => $"{resource}").FirstOrDefault(resource => resource.StartsWith("Scale", StringComparison.Ordinal) && !resource.Contains($"{type}")) is { } foreign)
            {
                yield return (content.Tables.GetEntity(table), $"{type} dragons are trained with {foreign}. Take the scales of their own class.");
            }
        }
    }
}
