/*
 * Says only which resource is given; the amount stands in RewardTypeData.
 */
namespace Kelvar.Data;

/// <summary>Gives a resource.</summary>
[Record]
public partial class ResourceRewardData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Icon)] public partial ResourceType ResourceType { get; set; }
}
