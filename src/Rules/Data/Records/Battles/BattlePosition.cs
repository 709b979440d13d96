namespace Kelvar.Data;

/// <summary>One place of a formation.</summary>
[Record]
public partial class BattlePosition
{
    /// <summary>The size of the dragon that fits here.</summary>
    [Field(1)] public partial int Size { get; set; }
    [Field(2)] public partial BattleRow Row { get; set; }

    /// <summary>A half column widens the coverage.</summary>
    [Field(3)] public partial double Column { get; set; }

    /// <summary>The column above which the dragon is seen.</summary>
    public double Middle => Column + ((Size - 1) / 2.0);
}
