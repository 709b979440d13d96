namespace Kelvar.Data;

/// <summary>A chapter of a region.</summary>
[Record]
public partial class Chapter
{
    /// <summary>Also its scene. The last two characters are the chapter's number.</summary>
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? ScenePath { get; set; }
    [Field(3)] public partial List<Node>? Nodes { get; set; }
    [Field(4), Refers(To.Text)] public partial string? NameLocKey { get; set; }
}
