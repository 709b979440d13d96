namespace Kelvar.Data;

/// <summary>What a dragon is best at.</summary>
[Record]
public partial class BattleSpecialty : IComponent, IBattleTag
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial string? NameLocKey { get; set; }
    [Field(3)] public partial string? InfoLocKey { get; set; }
    [Field(4)] public partial List<string>? TipTriggers { get; set; }
}
