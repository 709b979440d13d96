/*
 * Names the dragon to give in DragonGuid; Guid is the reward's own.
 */
namespace Kelvar.Data;

/// <summary>Gives a dragon.</summary>
[Record]
public partial class DragonRewardData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Dragon)] public partial string? DragonGuid { get; set; }
}
