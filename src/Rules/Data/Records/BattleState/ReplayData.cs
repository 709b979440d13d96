/*
 * Holds the seeds, moves and teams of a battle.
 */
namespace Kelvar.Data;

/// <summary>A recorded battle.</summary>
[Record]
public partial class ReplayData
{
    [Field(1)] public partial int Match3Seed { get; set; }
    [Field(2)] public partial int BattleSeed { get; set; }
    /// <summary>
    /// The moves can carry their resulting GameState, which gives a replay something to compare
    /// with step by step.
    /// </summary>
    [Field(3)] public partial List<ClientMove>? ClientMoves { get; set; }
    [Field(4)] public partial List<ReplayDragon>? PlayerDragons { get; set; }
    [Field(5)] public partial List<ReplayDragon>? EnemyDragons { get; set; }
    [Field(6)] public partial BattleData? PveData { get; set; }
}
