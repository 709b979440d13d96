namespace Kelvar.Data;

/// <summary>Fractions that a reader picks by level, tier or count.</summary>
[Record]
public partial class DoubleCurveData : IComponent, IIdentifiableData
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<double>? Curve { get; set; }
    [Field(3)] public partial string? ListIdentifier { get; set; }

    public string? Id { get; set; }

    public void SetupFields() => Curve = [];
}
