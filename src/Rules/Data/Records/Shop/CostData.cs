namespace Kelvar.Data;

/// <summary>A cost in one resource.</summary>
[Record]
public partial class CostData
{
    [Field(1)] public partial ResourceType ResourceType { get; set; }
    [Field(2)] public partial int Amount { get; set; }
}
