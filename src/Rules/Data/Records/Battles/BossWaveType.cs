namespace Kelvar.Data;

/// <summary>How many bosses a wave has.</summary>
public enum BossWaveType
{
    Single = 0,
    Duo = 1,
}
