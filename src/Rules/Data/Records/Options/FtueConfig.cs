namespace Kelvar.Data.OnlineOptions;

/// <summary>What a new player starts with.</summary>
[Record]
public partial class FtueConfig
{
    [Field(1)] public partial FtueDragonsConfig? FtueDragonsConfig { get; set; }
    [Field(2)] public partial FtueResourcesConfig? FtueResourcesConfig { get; set; }
}
