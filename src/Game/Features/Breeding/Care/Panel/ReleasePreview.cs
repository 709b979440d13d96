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

    /// <summary>The best of the teachers without whom the others would teach the pupil as many levels.</summary>
    public static PlayerDragonData? FindSpareTeacher(PlayerDragonData pupil, List<PlayerDragonData> released)
    {
        var walk = Of(pupil, released).Walk;
        return walk.Level <= Math.Min(pupil.Level, pupil.Data!.MaxLevel) ? null
            : released.Where(teacher => Of(pupil, [teacher]).Yield.Experience <= walk.Lost).MaxBy(teacher => Of(pupil, [teacher]).Yield.Experience);
    }

    /// <summary>In fish.</summary>
    public static int GetCost(PlayerDragonData pupil, int count) => count * pupil.Data!.GetFishCostToRelease(Math.Min(pupil.Level, pupil.Data!.MaxLevel));
}
