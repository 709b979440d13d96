namespace Kelvar.Data;

/// <summary>Which level of which building a record describes, and what reaching it takes.</summary>
[Record]
public partial class Upgrade
{
    [Field(1)] public partial int Level { get; set; }
    [Field(2), Refers(To.PlayerLevel)] public partial int PlayerMinLevel { get; set; }

    /// <summary>In coins.</summary>
    [Field(3)] public partial int Cost { get; set; }

    /// <summary>In minutes.</summary>
    [Field(4)] public partial int Time { get; set; }
    [Field(5)] public partial BuildingType BuildingType { get; set; }
}
