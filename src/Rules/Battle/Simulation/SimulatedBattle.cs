namespace Kelvar.Battle;

/// <summary>How a simulated battle went. Two runs that agree in the hash have ended in the same state.</summary>
public readonly record struct SimulatedBattle(bool IsWon, int Attempts, int Turns, ulong StateHash);
