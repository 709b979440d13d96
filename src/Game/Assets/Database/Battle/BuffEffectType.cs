namespace Kelvar;

/// <summary>What an effect does for its dragon.</summary>
public enum BuffEffectType
{
    Invalid = -1,
    Clear = 0,
    Heal = 1,
    Negative = 2,
    Positive = 3,
}
