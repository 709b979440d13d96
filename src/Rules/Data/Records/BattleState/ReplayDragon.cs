/*
 * Describes a dragon by what it brings into battle; values that change during the fight belong to
 * DragonState.
 */
namespace Kelvar.Data;

/// <summary>One dragon of a recorded battle.</summary>
[Record]
public partial class ReplayDragon
{
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2)] public partial int Level { get; set; }
    [Field(3)] public partial int Tier { get; set; }
    [Field(4)] public partial int AbilityLevel { get; set; }
}
