namespace Kelvar.Data;

/// <summary>Fractions that a reader picks by level, tier or count.</summary>
[Record]
public partial class DoubleCurveData : IComponent, IIdentifiableData
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<double>? Curve { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? ListIdentifier { get; set; }

    /// <summary>Stands in no file and no look-up; it exists for the common shape of identifiable content.</summary>
    public string? Id { get; set; }

    public int Count => Curve?.Count ?? 0;

    /// <summary>The value at a position from 0. The curve never clamps.</summary>
    public double this[int position] => (Curve ?? [])[position];

    public double Max => Curve is { Count: > 0 } ? Curve.Max() : double.MinValue;

    public double Min => Curve is { Count: > 0 } ? Curve.Min() : double.MaxValue;

    public void SetupFields() => Curve = [];

    /// <summary>Refers to a curve of fractions.</summary>
    public sealed class DoubleCurveDataReference : DataReference<DoubleCurveData>;
}
