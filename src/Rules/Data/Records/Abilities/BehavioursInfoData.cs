/*
 * Groups behaviour guids under one Guid, as plain data without checks of its own.
 */
namespace Kelvar.Data;

/// <summary>A list of behaviours.</summary>
[Record]
public partial class BehavioursInfoData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial List<string>? BehaviourGuids { get; set; }
}
