namespace Kelvar.Data;

/// <summary>What a step of an ability does to dragons.</summary>
[Record]
public partial class DragonBehaviourData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial DragonBehaviourType Type { get; set; }
    [Field(3)] public partial DragonTargetType Target { get; set; }
    [Field(5)] public partial double PowerMulti { get; set; }
    [Field(6)] public partial double EffectMulti { get; set; }
}
