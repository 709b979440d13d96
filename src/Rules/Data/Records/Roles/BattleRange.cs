namespace Kelvar.Data;

/// <summary>How a dragon reaches its targets.</summary>
[Record]
public partial class BattleRange : IComponent, IBattleTag
{
    [Field(1)] public partial string? Guid { get; set; }

    /// <summary>The name's text.</summary>
    [Field(2), Refers(To.Text)] public partial string? NameLocKey { get; set; }
    [Field(3), Refers(To.TipTrigger)] public partial List<string>? TipTriggers { get; set; }

    /// <summary>Ranges have no explanation in the content; it exists for the common shape of battle tags.</summary>
    public string? InfoLocKey { get; set; }
}
