namespace Kelvar.Data.OnlineOptions;

/// <summary>Settings of the map.</summary>
[Record]
public partial class ExplorationConfig
{
    [Field(1)] public partial int HoursBeforeNextVuzezovid { get; set; }
}
