namespace Kelvar.Data.OnlineOptions;

/// <summary>Settings of the map.</summary>
[Record]
public partial class ExplorationConfig
{
    [Field(1), Usual(24)] public partial int HoursBeforeNextVuzezovid { get; set; }
}
