namespace Kelvar.Data;

/// <summary>How large the enemies of a wave can be.</summary>
public enum WaveSize
{
    Small = 0,
    Medium = 1,
    Large = 2,
}
