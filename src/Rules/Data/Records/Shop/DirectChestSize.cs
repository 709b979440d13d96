namespace Kelvar.Data;

/// <summary>The sizes of chests.</summary>
public enum DirectChestSize
{
    Small = 0,
    Medium = 1,
    Large = 2,
}
