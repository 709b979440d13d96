namespace Kelvar.Data;

/// <summary>The kinds of draw.</summary>
public enum GachaType
{
    Unset = 0,
    Daily = 1,
    Epic = 2,
    Color = 3,
    Event = 4,
}
