namespace Kelvar;

/// <summary>What a dragon at home is doing.</summary>
public enum NurturingState
{
    IdleNeutral = 0,
    IdleBreak = 1,
    IdleBreakIn = 2,
    IdleBreakOut = 3,
    PettingIntro = 4,
    PettingLoop = 5,
    PettingOutro = 6,
    TapReact = 7,
    LevelUp = 8,
}
