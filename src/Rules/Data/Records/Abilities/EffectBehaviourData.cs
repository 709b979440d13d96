namespace Kelvar.Data;

/// <summary>What a step of an ability does to a running effect.</summary>
[Record]
public partial class EffectBehaviourData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial EffectBehaviourType Type { get; set; }
}
