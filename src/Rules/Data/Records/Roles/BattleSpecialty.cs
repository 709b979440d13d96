/*
 * Gives a specialty its name and explanation as text keys, and names the triggers that decide when
 * its tips are shown.
 */
namespace Kelvar.Data;

/// <summary>What a dragon is best at.</summary>
[Record]
public partial class BattleSpecialty : IComponent, IBattleTag
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Text)] public partial string? NameLocKey { get; set; }
    [Field(3), Refers(To.Text)] public partial string? InfoLocKey { get; set; }
    [Field(4), Refers(To.TipTrigger)] public partial List<string>? TipTriggers { get; set; }
}
