namespace Kelvar.Data;

/// <summary>A region of the map.</summary>
[Record]
public partial class RegionData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial ExplorationMode Mode { get; set; }

    /// <summary>Counts within the mode. Rewards and dialogues of its nodes are named by it.</summary>
    [Field(3)] public partial int Number { get; set; }
    [Field(4)] public partial EnvironmentId EnvironmentId { get; set; }

    /// <summary>The name's text.</summary>
    [Field(5), Refers(To.Text)] public partial string? Name { get; set; }
    [Field(6)] public partial List<Chapter>? Chapters { get; set; }
    [Field(7), Refers(To.Nothing)] public partial string? LoadingImageName { get; set; }

    public void SetupFields() => Chapters = [];
}
