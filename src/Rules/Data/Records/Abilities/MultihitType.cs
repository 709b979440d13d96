namespace Kelvar.Data;

/// <summary>How a multi-hit picks its targets.</summary>
public enum MultihitType
{
    Invalid = -1,
    DifferentTargets = 0,
}
