namespace Kelvar.Data;

/// <summary>The drop chance at one difference in power.</summary>
[Record]
public partial class ConditionalDropChanceTableDataEntry : ISelfValidating
{
    [Field(1), Graded] public partial int PowerDiff { get; set; }
    [Field(2), Graded] public partial double DropChance { get; set; }

    public bool IsValid(string? fallbackName) => !(DropChance < 0);
}
