/*
 * Splits curves by number type, so a lookup must know whether it wants whole or fractional values.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>All curves in one record.</summary>
[Record]
public partial class OrvaneCurves
{
    [Field(1)] public partial OrderedDictionary<string, IntCurveData>? IntCurves { get; set; }
    [Field(2)] public partial OrderedDictionary<string, DoubleCurveData>? DoubleCurves { get; set; }
}
