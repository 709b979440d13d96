namespace Kelvar.Data;

/// <summary>The growth forms of a dragon.</summary>
public enum DragonForm
{
    Baby = 0,
    ShortWing = 1,
    BroadWing = 2,
    GorrumWing = 3,
}
