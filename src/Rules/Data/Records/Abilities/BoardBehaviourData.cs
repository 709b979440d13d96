namespace Kelvar.Data;

/// <summary>What a step of an ability does to tiles.</summary>
[Record]
public partial class BoardBehaviourData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial BoardBehaviourType Type { get; set; }
    [Field(3)] public partial BoardTargetType Target { get; set; }
}
