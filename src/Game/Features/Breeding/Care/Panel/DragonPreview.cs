namespace Kelvar;

/// <summary>How far a dragon has come, and how far it would come by the dragons that are chosen to be released. The levels are those that the player sees.</summary>
public record struct DragonPreview
{
    public int PreviewLevel { get; set; }

    public int PreviewXpRequirement { get; set; }

    /// <summary>As much as is required when the level is the last for now.</summary>
    public int PreviewCurrentXp { get; set; }

    public int RealLevel { get; set; }

    public int RealXpRequirement { get; set; }

    public int RealCurrentXp { get; set; }

    public readonly int LevelDifference => PreviewLevel - RealLevel;

    /// <summary>Back to where the dragon really is.</summary>
    public void Reset() => (PreviewLevel, PreviewXpRequirement, PreviewCurrentXp) = (RealLevel, RealXpRequirement, RealCurrentXp);
}
