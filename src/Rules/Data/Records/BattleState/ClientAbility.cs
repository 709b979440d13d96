namespace Kelvar.Data;

/// <summary>An ability that the player cast between two moves.</summary>
[Record]
public partial class ClientAbility
{
    [Field(1)] public partial short CasterIndex { get; set; }

    /// <summary>-1 without focus.</summary>
    [Field(2)] public partial short FocusedDragon { get; set; }
}
