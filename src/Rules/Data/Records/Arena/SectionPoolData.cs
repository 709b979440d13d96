namespace Kelvar.Data;

/// <summary>The featured offers of the arena's shop, one pool after the other.</summary>
[Record]
public partial class SectionPoolData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }

    /// <summary>One list of offers for each pool.</summary>
    [Field(3)] public partial List<List<Offer>>? Offers { get; set; }

    public void SetupFields() => Offers = [];
}
