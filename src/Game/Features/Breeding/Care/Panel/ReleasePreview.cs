using Kelvar.Data;

namespace Kelvar;

/// <summary>What the chosen dragons would bring their pupil, by the same rules as on the server.</summary>
public readonly record struct ReleasePreview(ReleaseYield Yield, LevelWalk Walk, int Cost)
{
    public static ReleasePreview Of(PlayerDragonData pupil, List<PlayerDragonData> released)
    {
        var (content, kind) = (DatabaseManager.Content, pupil.Data!);
        var gain = ReleaseYield.Of(content, kind, released);
        return new(gain, LevelWalk.Of(content, kind, pupil, pupil.ExpPoints + gain.Experience), GetCost(pupil, released.Count));
    }

    /// <summary>In fish.</summary>
    public static int GetCost(PlayerDragonData pupil, int count) => count * pupil.Data!.GetFishCostToRelease(Math.Min(pupil.Level, pupil.Data!.MaxLevel));
}
