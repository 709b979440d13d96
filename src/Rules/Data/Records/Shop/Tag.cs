namespace Kelvar.Data;

/// <summary>What the shop points out about an offer. Several can hold at once.</summary>
[Flags]
public enum Tag
{
    None = 0,
    Vip = 1,
    BestValue = 2,
    New = 4,
    OnSale = 8,
}
