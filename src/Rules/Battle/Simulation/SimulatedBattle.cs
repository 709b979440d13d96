namespace Kelvar.Battle;

/// <summary>How a simulated battle went. Two runs that agree in the hash have ended in the same state.</summary>
/// <param name="Moves">Of the player.</param>
/// <param name="LostMoves">Those of which no gem hit an enemy.</param>
/// <param name="AlphaDamage">What a great dragon has lost by the end. That of a raid tells only its wounds of this battle.</param>
/// <param name="Fallen">How many of the player's dragons have fallen.</param>
/// <param name="Health">The share that is left of their health.</param>
public readonly record struct SimulatedBattle(bool IsWon, int Attempts, int Turns, ulong StateHash, int Moves = 0, int LostMoves = 0, int AlphaDamage = 0, int Fallen = 0, float Health = 0);
