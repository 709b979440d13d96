namespace Kelvar.Data;

/// <summary>How an amount is given.</summary>
public enum AmountType
{
    Value = 0,
    Range = 1,
    Curve = 2,
}
