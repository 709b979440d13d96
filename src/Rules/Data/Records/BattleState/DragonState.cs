namespace Kelvar.Data;

/// <summary>One dragon in the middle of a battle.</summary>
[Record]
public partial class DragonState
{
    [Field(1)] public partial int Stamina { get; set; }
    [Field(2)] public partial int Spirit { get; set; }
    [Field(3)] public partial int TurnCount { get; set; }

    /// <summary>The behaviours of its running effects.</summary>
    [Field(4)] public partial List<int>? BuffsList { get; set; }
    [Field(5)] public partial int Shield { get; set; }
}
