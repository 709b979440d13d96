namespace Kelvar.Data;

/// <summary>The kinds of challenge.</summary>
public enum ChallengeType
{
    Invalid = 0,
    Bring = 1,
}
