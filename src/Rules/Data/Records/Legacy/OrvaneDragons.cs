namespace Kelvar.Data.OnlineOptions;

/// <summary>All dragons in one record.</summary>
[Record]
public partial class OrvaneDragons
{
    [Field(1)] public partial List<DragonData>? Dragons { get; set; }
}
