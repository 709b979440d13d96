namespace Kelvar.Data;

/// <summary>A cell of the board.</summary>
[Record]
public partial class Coordinates
{
    [Field(1)] public partial short X { get; set; }
    [Field(2)] public partial short Y { get; set; }
}
