namespace Kelvar.Data;

/// <summary>The running abilities of both sides.</summary>
[Record]
public partial class AbilityState
{
    [Field(1)] public partial List<ActiveAbilityState>? PlayerAbilities { get; set; }
    [Field(2)] public partial List<ActiveAbilityState>? EnemyAbilities { get; set; }
}
