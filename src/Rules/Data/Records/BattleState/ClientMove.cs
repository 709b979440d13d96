namespace Kelvar.Data;

/// <summary>A move of the player with the state it led to.</summary>
[Record]
public partial class ClientMove
{
    /// <summary>Equals the other cell for a tap; absent when only abilities were cast.</summary>
    [Field(1)] public partial Coordinates? FromCoords { get; set; }
    [Field(2)] public partial Coordinates? ToCoords { get; set; }
    [Field(3)] public partial GameState? ResultGameState { get; set; }
    [Field(4)] public partial List<ClientAbility>? AbilityCasts { get; set; }
    [Field(5)] public partial int MoveIndex { get; set; }
}
