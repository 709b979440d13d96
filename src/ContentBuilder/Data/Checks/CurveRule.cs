using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What grows with a level or a tier never falls back on the way. A number that does is a slip of the pen.</summary>
public sealed class CurveRule : Rule
{
    /// <summary>Three series in one, and a greater gift at every fifth level.</summary>
    private static readonly string[] Uneven = ["ability chances", "runes by player level"];

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) =>
        from curve in All<IntCurveData>(content.Curves).Select(static curve => (curve.Entry, Numbers: curve.Component.Curve?.ConvertAll(static number => (double)number)))
            .Concat(All<DoubleCurveData>(content.Curves).Select(static curve => (curve.Entry, Numbers: curve.Component.Curve)))
        where !Uneven.Contains(curve.Entry.Name)
        let turn = NumberCheck.FindTurn(curve.Numbers ?? [])
        where turn is not null
        select ((Entity?)curve.Entry, $"After {turn.Value.Before} comes {turn.Value.After}, which is out of line. Check both.");
}
