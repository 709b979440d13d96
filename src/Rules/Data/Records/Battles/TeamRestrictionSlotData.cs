namespace Kelvar.Data;

/// <summary>The restriction of one place of the team.</summary>
[Record]
public partial class TeamRestrictionSlotData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial TeamRestrictionSlotType TeamRestrictionSlotType { get; set; }

    /// <summary>A colour, a dragon, a species or a number, as the type asks.</summary>
    [Field(3), Refers(To.WhatItsTypeAsks)] public partial string? Parameter { get; set; }
}
