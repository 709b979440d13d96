namespace Kelvar.Data;

/// <summary>A cast ability whose effects last.</summary>
[Record]
public partial class ActiveAbilityState
{
    [Field(1)] public partial List<EffectState>? Effects { get; set; }
    [Field(2)] public partial int CasterIndex { get; set; }
}
