/*
 * Gathers the random generators, the board, both teams and the running abilities, so that a
 * ClientMove can carry the state it led to.
 */
namespace Kelvar.Data;

/// <summary>A battle at one instant.</summary>
[Record]
public partial class GameState
{
    /// <summary>
    /// Kept apart from BtlRandom, so draws from one generator do not shift the other's sequence.
    /// </summary>
    [Field(1)] public partial RandomState? M3Random { get; set; }
    [Field(2)] public partial RandomState? BtlRandom { get; set; }
    [Field(3)] public partial GridState? Grid { get; set; }
    [Field(4)] public partial PlayerState? Players { get; set; }
    [Field(5)] public partial EnemyState? Enemies { get; set; }
    [Field(6)] public partial AbilityState? Abilities { get; set; }
    [Field(7)] public partial int StunCounter { get; set; }
    [Field(8)] public partial int TurnsRemaining { get; set; }
}
