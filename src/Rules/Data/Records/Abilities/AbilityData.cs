namespace Kelvar.Data;

/// <summary>What a dragon casts in battle.</summary>
[Record]
public partial class AbilityData : IComponent, IContentReader
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? TestName { get; set; }
    [Field(3)] public partial List<AbilityEffectInfo>? Effects { get; set; }
    [Field(4)] public partial int SpiritCost { get; set; }

    /// <summary>"very slow", "slow", "average", "fast" or "very fast".</summary>
    [Field(5), Refers(To.Nothing)] public partial string? SpiritTag { get; set; }

    GameContent? IContentReader.Content
    {
        set => Effects?.ForEach(effect => effect.Content = value);
    }
}
