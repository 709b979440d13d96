namespace Kelvar.Data;

/// <summary>Says, place by place, which dragons the player may bring into a battle.</summary>
[Record]
public partial class TeamRestrictionData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial List<TeamRestrictionSlotData>? TeamRestrictionSlots { get; set; }

    public void SetupFields() => TeamRestrictionSlots = [];
}
