/*
 * Explains a subtag and names its tip triggers; unlike BattleSpecialty it has no name key.
 */
namespace Kelvar.Data;

/// <summary>A detail of a dragon's role.</summary>
[Record]
public partial class BattleSubtag : IComponent, IBattleTag
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Text)] public partial string? InfoLocKey { get; set; }
    [Field(3), Refers(To.TipTrigger)] public partial List<string>? TipTriggers { get; set; }
}
