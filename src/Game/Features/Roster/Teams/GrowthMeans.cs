using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has to raise dragons with right now, less what has been planned already. All advice asks here what can be done.</summary>
internal sealed class GrowthMeans
{
    private readonly Dictionary<ResourceType, int> _spent;

    /// <summary>Those that have taught or been given up for a star in the plan.</summary>
    private readonly HashSet<string> _gone;
    private readonly List<PlayerDragonData> _teachers;

    public GrowthMeans()
        : this([], [], Lesson.FindTeachers())
    {
    }

    private GrowthMeans(Dictionary<ResourceType, int> spent, HashSet<string> gone, List<PlayerDragonData> teachers) =>
        (_spent, _gone, _teachers) = (spent, gone, teachers);

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>Whether a star can be had without a dragon that nests, fights or defends. The player may still choose to give that one up.</summary>
    public static bool HasStarFor(PlayerDragonData dragon) => dragon.IsReadyToTrain && new GrowthMeans([], [], []).Train(dragon, []) != null;

    /// <summary>By all the stars that can be had, with a lesson before and after each.</summary>
    /// <param name="team">Nobody of it is given up for the dragon.</param>
    /// <returns>The dragon as it is then, and what is left. None where nothing can be had.</returns>
    public (PlayerDragonData Grown, GrowthMeans Left)? Raise(PlayerDragonData dragon, IEnumerable<PlayerDragonData?> team)
    {
        var staying = team.OfType<PlayerDragonData>().Select(static member => member.Uid).ToHashSet();
        var left = new GrowthMeans(new(_spent), [.. _gone], _teachers);
        var grown = left.Teach(dragon, staying) ?? dragon;
        while (grown.IsReadyToTrain && left.Train(grown, staying) is { } trained)
        {
            grown = left.Teach(trained, staying) ?? trained;
        }

        return grown == dragon ? null : (grown, left);
    }

    /// <summary>By its next star alone, or else by a lesson.</summary>
    /// <returns>None where nothing can be had.</returns>
    public PlayerDragonData? RaiseOnce(PlayerDragonData dragon, IEnumerable<PlayerDragonData?> team)
    {
        var staying = team.OfType<PlayerDragonData>().Select(static member => member.Uid).ToHashSet();
        var left = new GrowthMeans(new(_spent), [.. _gone], _teachers);
        return dragon.IsReadyToTrain ? left.Train(dragon, staying) : left.Teach(dragon, staying);
    }

    private PlayerDragonData? Train(PlayerDragonData dragon, HashSet<string> staying)
    {
        var (costs, count) = RankUpInfo.Of(dragon);
        var roster = Player.Dragons.AllDragons.Where(other => !_gone.Contains(other.Uid));
        var copies = TrainingCopies.Choose(dragon, count, roster, Player.GetTeams(), Player.ArenaData.Private?.DefensiveTeam ?? []);
        if (copies.Count < count || copies.Exists(copy => copy.IsInTeam || copy.IsInDefenseTeam || staying.Contains(copy.Uid)) || costs.Any(cost => GetRest(cost.Key) < cost.Value))
        {
            return null;
        }

        costs.ToList().ForEach(cost => Take(cost.Key, cost.Value));
        _gone.UnionWith(copies.Select(static copy => copy.Uid));
        return RankUpInfo.Train(dragon);
    }

    /// <summary>A lesson begins with the sheep, and promises no more than they bring. Where they bring no level, it is what the player's doubles could teach.</summary>
    private PlayerDragonData? Teach(PlayerDragonData dragon, HashSet<string> staying)
    {
        var (fish, teachers) = (GetRest(ResourceType.Fish), _teachers.FindAll(teacher => !_gone.Contains(teacher.Uid) && !staying.Contains(teacher.Uid)));
        if ((Lesson.Find(dragon, teachers.Where(static teacher => !teacher.Data!.Species.CanBeTrained()), fish) ?? Lesson.Find(dragon, teachers, fish)) is not { } lesson)
        {
            return null;
        }

        Take(ResourceType.Fish, lesson.Cost);
        _gone.UnionWith(lesson.Teachers.Select(static teacher => teacher.Uid));
        return new() { Uid = dragon.Uid, Id = dragon.Id, Level = lesson.Level, Tier = dragon.Tier, AbilityRank = dragon.AbilityRank };
    }

    private int GetRest(ResourceType type) => Player.GetResourceAmount(type) - _spent.GetValueOrDefault(type);

    private void Take(ResourceType type, int amount) => _spent[type] = _spent.GetValueOrDefault(type) + amount;
}
