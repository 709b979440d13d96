using System.Globalization;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What grows with a level or a tier never falls back on the way. A number that does is a slip of the pen.</summary>
public sealed class CurveRule : Rule
{
    private const int FewestOfRow = 4;

    /// <summary>Three series in one, and a greater gift at every fifth level.</summary>
    private static readonly string[] Uneven = ["ability chances", "runes by player level"];

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) => FindFallen(content).Concat(FindOutOfRow(content));

    /// <summary>Of values whose names end with a number, as "abilityLevel_4" does.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindOutOfRow(GameContent content) =>
        from table in All<DoubleTableData>(content.Tables)
        let name = table.Entry.Name!.TrimEnd([.. "0123456789"])
        where name != table.Entry.Name
        group (table.Entry, Value: table.Component.GetData()?.Values.FirstOrDefault() ?? 0) by name into row
        where row.Count() >= FewestOfRow
        let steps = row.OrderBy(step => int.Parse(step.Entry.Name![row.Key.Length..], CultureInfo.InvariantCulture)).ToList()
        let turn = NumberCheck.FindTurn(steps.ConvertAll(static step => step.Value))
        where turn is not null
        let after = steps.FindIndex(1, step => step.Value == turn.Value.After)
        select ((Entity?)steps[after].Entry, $"Its value is {turn.Value.After}, and that of {steps[after - 1].Entry.Name} {turn.Value.Before}. Check both.");

    private static IEnumerable<(Entity? Entry, string Reason)> FindFallen(GameContent content) =>
        from curve in All<IntCurveData>(content.Curves).Select(static curve => (curve.Entry, Numbers: curve.Component.Curve?.ConvertAll(static number => (double)number)))
            .Concat(All<DoubleCurveData>(content.Curves).Select(static curve => (curve.Entry, Numbers: curve.Component.Curve)))
        where !Uneven.Contains(curve.Entry.Name)
        let turn = NumberCheck.FindTurn(curve.Numbers ?? [])
        where turn is not null
        select ((Entity?)curve.Entry, $"After {turn.Value.Before} comes {turn.Value.After}, which is out of line. Check both.");
}
