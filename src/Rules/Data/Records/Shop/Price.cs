namespace Kelvar.Data;

/// <summary>A price in one of the currencies of the shop.</summary>
[Record]
public partial class Price
{
    [Field(1)] public partial Currency Currency { get; set; }
    [Field(2)] public partial double Amount { get; set; }
}
