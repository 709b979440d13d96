using Kelvar.Data;

namespace Kelvar;

/// <summary>What the chosen dragons would bring their pupil, by the same rules as on the server.</summary>
public readonly record struct ReleasePreview(ReleaseYield Yield, LevelWalk Walk, int Cost)
{
    private const double ChanceWorthATeacher = 0.25;
    private const double MuchToLose = 0.25;

    /// <summary>So much of the experience goes beyond the pupil's limit that the player may rather wait for smaller teachers.</summary>
    public bool IsWasteful => Walk.Lost > MuchToLose * Yield.Experience;

    public static ReleasePreview Of(PlayerDragonData pupil, List<PlayerDragonData> released)
    {
        var (content, kind) = (DatabaseManager.Content, pupil.Data!);
        var gain = ReleaseYield.Of(content, kind, released);
        return new(gain, LevelWalk.Of(content, kind, pupil, pupil.ExpPoints + gain.Experience), GetCost(pupil, released.Count));
    }

    /// <summary>The teachers without whom the others would teach the pupil as many levels, and hardly less of its ability. The best ones are spared first.</summary>
    public static List<PlayerDragonData> FindSpareTeachers(PlayerDragonData pupil, List<PlayerDragonData> released)
    {
        var (gain, walk, _) = Of(pupil, released);
        var spare = new List<PlayerDragonData>();
        if (walk.Level > Math.Min(pupil.Level, pupil.Data!.MaxLevel))
        {
            foreach (var teacher in released.OrderByDescending(teacher => Of(pupil, [teacher]).Yield.Experience).Where(teacher => CanDoWithout([.. spare, teacher])))
            {
                spare.Add(teacher);
            }
        }

        return spare;

        bool CanDoWithout(List<PlayerDragonData> some)
        {
            var own = Of(pupil, some).Yield;
            var missing = Math.Min(gain.Chance, 1) - Math.Min(gain.Chance - own.Chance, 1);
            return own.Experience <= walk.Lost && (pupil.IsAtMaxAbilityRank || missing < ChanceWorthATeacher);
        }
    }

    /// <summary>What the pupil's power rises by for sure. Should its ability get better as well, it is more.</summary>
    public int GetPowerGain(PlayerDragonData pupil)
    {
        var rank = pupil.AbilityRank + (!pupil.IsAtMaxAbilityRank && Yield.Chance >= 1 ? 1 : 0);
        return pupil.Data!.GetPowerRating(Walk.Level, pupil.Tier, rank) - pupil.GetPowerRating();
    }

    /// <summary>In fish.</summary>
    public static int GetCost(PlayerDragonData pupil, int count) => count * pupil.Data!.GetFishCostToRelease(Math.Min(pupil.Level, pupil.Data!.MaxLevel));
}
