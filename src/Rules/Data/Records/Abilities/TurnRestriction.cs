namespace Kelvar.Data;

/// <summary>In whose turn a step runs.</summary>
public enum TurnRestriction
{
    Any = 0,
    Player = 1,
    Enemy = 2,
}
