namespace Kelvar.Data;

/// <summary>What the shop takes.</summary>
public enum Currency
{
    RealCash = 0,
    HardCash = 1,
    SoftCash = 2,
    Fish = 3,
    Free = 4,
    Token = 5,
    Medal = 6,
}
