namespace Kelvar.Data.OnlineOptions;

/// <summary>The resources of a new player.</summary>
[Record]
public partial class FtueResourcesConfig
{
    [Field(1)] public partial OrderedDictionary<ResourceType, int>? StartingResources { get; set; }
}
