/*
 * Names the sheep to give in SheepGuid; Guid is the reward's own.
 */
namespace Kelvar.Data;

/// <summary>Gives a sheep.</summary>
[Record]
public partial class SheepRewardData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.DragonOrSheep)] public partial string? SheepGuid { get; set; }
}
