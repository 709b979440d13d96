namespace Kelvar.Data;

/// <summary>The classes of dragons. Each has a colour of the board.</summary>
public enum DragonClass
{
    Invalid = -1,
    Defender = 0,
    Tactical = 1,
    Savage = 2,
    Cunning = 3,
    Valorous = 4,
}
