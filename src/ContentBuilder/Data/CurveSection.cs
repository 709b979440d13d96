/*
 * Stores an entry as one curve in the curves database, as fractions or whole numbers depending on
 * how its elements are written.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Series of numbers: "name: [1, 2, 3]". One decimal point makes it a series of fractions.</summary>
public sealed class CurveSection : Section
{
    public override string Name => "curves";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        // The text decides, not the value: [1, 2.0] becomes a series of doubles, [1, 2] one of
        // ints.
        var isFraction = value.Elements.Any(element => element.Text?.Contains('.') ?? false);
        draft.Add<CurvesDatabase>(place, name, isFraction
            ? new DoubleCurveData { Curve = (List<double>?)RecordBinder.Value(value, typeof(List<double>)) }
            : new IntCurveData { Curve = (List<int>?)RecordBinder.Value(value, typeof(List<int>)) });
    }
}
