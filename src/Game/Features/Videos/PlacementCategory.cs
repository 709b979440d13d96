namespace Kelvar;

/// <summary>A place in the game where a video can be watched for a reward.</summary>
/// <param name="Value">Its id in the options and on the wire.</param>
public sealed record PlacementCategory(string Value)
{
    public static PlacementCategory HomeView { get; } = new("HomeView");

    public static PlacementCategory HatcherySpeedup { get; } = new("HatcherySpeedup");

    public static PlacementCategory BreederySpeedup { get; } = new("BreederySpeedup");

    public static PlacementCategory FreeDraft { get; } = new("FreeDraft");
}
