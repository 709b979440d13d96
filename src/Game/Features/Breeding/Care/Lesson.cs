using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a dragon can learn at once from those that the player would hardly miss, with no more of them than its new level takes.</summary>
/// <param name="Cost">In fish.</param>
internal sealed record Lesson(List<PlayerDragonData> Teachers, int Level, int Cost)
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>Those that exist to teach.</summary>
    public static IEnumerable<PlayerDragonData> Sheep => Player.Dragons.AllDragons.Where(static dragon => dragon.Data?.Species == DragonSpecies.Sheep);

    /// <summary>The second battle brings the first ones. Before that nobody would know which sheep are meant.</summary>
    public static bool AreSheepKnown =>
        Sheep.Any() || ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedNode(ExplorationMode.Normal, 1, 0, 1, NodeState.BattleWon);

    /// <summary>All sheep, and what hatches every day and the player has more than once.</summary>
    public static List<PlayerDragonData> FindTeachers()
    {
        var dragons = Player.Dragons.TrainableDragons;
        var doubles = dragons.GroupBy(static dragon => dragon.Id)
            .Where(static kind => !Player.Dragons.NeedsOthers(kind.Key))
            .SelectMany(static kind => kind.OrderByDescending(static dragon => dragon.GetPowerRating()).Skip(1))
            .Where(static dragon => !dragon.Data!.IsTooGoodToTeach(dragon.Level) && dragon is { IsLocked: false, BusySpot: null, IsInTeam: false, IsInDefenseTeam: false })
            .Take(Math.Max(dragons.Count - ReleaseYield.DragonsToKeep, 0));
        return [.. Sheep, .. doubles];
    }

    /// <summary>With the sheep alone, whom nobody misses.</summary>
    /// <returns>None where they bring no level.</returns>
    public static Lesson? FindWithSheep(PlayerDragonData pupil, int fish) =>
        Find(pupil, Sheep.Where(static teacher => !teacher.IsLocked), fish);

    /// <returns>None where it would bring no level.</returns>
    public static Lesson? Find(PlayerDragonData pupil, IEnumerable<PlayerDragonData> teachers, int fish)
    {
        if (pupil.IsAtMaxLevel || pupil.IsReadyToTrain)
        {
            return null;
        }

        var able = teachers
            .Where(teacher => teacher.Uid != pupil.Uid && (!teacher.Data!.Species.CanBeTrained() || teacher.Data!.MaxTier <= pupil.Data!.MaxTier))
            .OrderByDescending(GetExperience)
            .ToList();
        var most = able
            .Take(OrvaneConfig.LoadedConfig?.NurturingConfig?.ReleasingDragonsMaxCount ?? 0)
            .TakeWhile((_, index) => ReleasePreview.GetCost(pupil, index + 1) <= fish)
            .Count();
        var level = LevelAfter(able[..most]);
        if (level <= LevelAfter([]))
        {
            return null;
        }

        // As long as it is the same level, those stay whom another member of the team needs more.
        var claimed = FindClaimedColors(pupil);
        var sparing = able.OrderBy(static teacher => teacher.Data!.Species.CanBeTrained()).ThenBy(IsClaimed).ToList();
        able = LevelAfter(sparing[..most]) == level ? sparing : able;
        var chosen = able[..most];
        for (var index = most - 1; index >= 0; index--)
        {
            if (LevelAfter([.. chosen[..index], .. chosen[(index + 1)..]]) == level)
            {
                chosen.RemoveAt(index);
            }
        }

        if (ReleasePreview.Of(pupil, chosen) is { Walk.Lost: > 0 and var lost, Yield.Experience: var gain })
        {
            var unclaimed = FindThriftiestOf(able.FindAll(teacher => !IsClaimed(teacher)), gain - lost);
            var thriftiest = unclaimed.Count > 0 && !ReleasePreview.Of(pupil, unclaimed).IsWasteful ? unclaimed : FindThriftiestOf(able, gain - lost);
            return new(thriftiest, level, ReleasePreview.GetCost(pupil, thriftiest.Count));
        }

        // Where little is missing, nobody goes who could teach another much more.
        var others = chosen[..^1];
        var last = able.Except(others)
            .Where(teacher => LevelAfter([.. others, teacher]) == level)
            .OrderBy(static teacher => teacher.Data!.Species.CanBeTrained())
            .ThenBy(IsClaimed)
            .ThenBy(GetExperience)
            .First();
        return new([.. others, last], level, ReleasePreview.GetCost(pupil, chosen.Count));

        int GetExperience(PlayerDragonData teacher) => ReleasePreview.Of(pupil, [teacher]).Yield.Experience;

        List<PlayerDragonData> FindThriftiestOf(List<PlayerDragonData> some, int needed) =>
            FindThriftiest(some.ConvertAll(teacher => (teacher, GetExperience(teacher))), needed, most, ReleasePreview.GetCost(pupil, 1));

        bool IsClaimed(PlayerDragonData teacher) => claimed.Contains(teacher.Data!.ClassType);

        int LevelAfter(List<PlayerDragonData> some) => ReleasePreview.Of(pupil, some).Walk.Level;
    }

    /// <summary>Those of other members of the team, who learn more from sheep of their colour and can still get a star.</summary>
    private static HashSet<DragonClass> FindClaimedColors(PlayerDragonData pupil) =>
    [
        .. Player.Dragons.TrainableDragons
            .Where(dragon => dragon is { IsInTeam: true, NextTier: >= 1 } && dragon.Data!.ClassType != pupil.Data!.ClassType)
            .Select(static dragon => dragon.Data!.ClassType),
    ];

    /// <summary>
    /// A dragon keeps nothing of what is left over at its limit, so those teach it of whom the least is lost. Each of them costs fish as well, and for a
    /// trifle no more of them go.
    /// </summary>
    /// <param name="needed">The experience up to the limit.</param>
    private static List<PlayerDragonData> FindThriftiest(List<(PlayerDragonData Teacher, int Experience)> able, int needed, int most, int fish)
    {
        var fewestFor = new List<PlayerDragonData>?[needed];
        fewestFor[0] = [];
        var (best, lowestPrice) = (new List<PlayerDragonData>(), int.MaxValue);
        foreach (var (teacher, experience) in able.OrderBy(static entry => entry.Teacher.Data!.Species.CanBeTrained()))
        {
            for (var before = needed - 1; before >= 0; before--)
            {
                if (fewestFor[before] is not { } others || others.Count >= most)
                {
                    continue;
                }

                var (sum, price) = (before + experience, before + experience + (fish * (others.Count + 1)));
                if (sum >= needed && price < lowestPrice)
                {
                    (best, lowestPrice) = ([.. others, teacher], price);
                }
                else if (sum < needed && !(fewestFor[sum]?.Count <= others.Count + 1))
                {
                    fewestFor[sum] = [.. others, teacher];
                }
            }
        }

        return best;
    }
}
