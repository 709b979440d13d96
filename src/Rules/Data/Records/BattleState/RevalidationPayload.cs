namespace Kelvar.Data;

/// <summary>A whole battle, sent again after a reconnection.</summary>
[Record]
public partial class RevalidationPayload
{
    [Field(1)] public partial BatchClientMove? ClientMoves { get; set; }
    [Field(2)] public partial int Match3Seed { get; set; }
    [Field(3)] public partial int BattleSeed { get; set; }
    [Field(4)] public partial BattleSetupInfo? SetupInfo { get; set; }
}
