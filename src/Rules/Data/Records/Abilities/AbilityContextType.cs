namespace Kelvar.Data;

/// <summary>What an effect or a step acts on.</summary>
public enum AbilityContextType
{
    Invalid = -1,
    Dragon = 0,
    Board = 1,
    Effect = 2,
}
