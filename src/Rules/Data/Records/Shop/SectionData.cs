/*
 * Groups offers under an id as a component of the content database.
 */
namespace Kelvar.Data;

/// <summary>A section of the shop.</summary>
[Record]
public partial class SectionData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial List<Offer>? Offers { get; set; }

    /// <summary>
    /// Reading never calls this, so Offers can be null in a section that was read.
    /// </summary>
    public void SetupFields() => Offers = [];
}
