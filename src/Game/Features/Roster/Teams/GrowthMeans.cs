using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has to raise dragons with, less what has been planned already.</summary>
internal sealed class GrowthMeans
{
    private readonly Dictionary<ResourceType, int> _spent;
    private readonly List<PlayerDragonData> _teachers;

    public GrowthMeans()
        : this([], Lesson.FindTeachers())
    {
    }

    private GrowthMeans(Dictionary<ResourceType, int> spent, List<PlayerDragonData> teachers) => (_spent, _teachers) = (spent, teachers);

    /// <summary>By all the levels and stars that can be had.</summary>
    /// <returns>The dragon as it is then, and what is left. None where nothing can be had.</returns>
    public (PlayerDragonData Grown, GrowthMeans Left)? Raise(PlayerDragonData dragon)
    {
        var (left, grown) = (new GrowthMeans(new(_spent), [.. _teachers.Where(teacher => teacher.Uid != dragon.Uid)]), dragon);
        while ((grown.IsReadyToTrain ? left.Train(grown) : left.Teach(grown)) is { } next)
        {
            grown = next;
        }

        return grown == dragon ? null : (grown, left);
    }

    private PlayerDragonData? Train(PlayerDragonData dragon)
    {
        var costs = RankUpInfo.Of(dragon).RequiredResources.ToList();
        if (!DragonUtils.CanPlayerAffordTrain(dragon) || !costs.TrueForAll(cost => GetRest(cost.Key) >= cost.Value))
        {
            return null;
        }

        costs.ForEach(cost => Take(cost.Key, cost.Value));
        return RankUpInfo.Train(dragon);
    }

    private PlayerDragonData? Teach(PlayerDragonData dragon)
    {
        if (Lesson.Find(dragon, _teachers, GetRest(ResourceType.Fish)) is not { } lesson)
        {
            return null;
        }

        Take(ResourceType.Fish, lesson.Cost);
        _teachers.RemoveAll(lesson.Teachers.Contains);
        return new() { Uid = dragon.Uid, Id = dragon.Id, Level = lesson.Level, Tier = dragon.Tier, AbilityRank = dragon.AbilityRank };
    }

    private int GetRest(ResourceType type) => ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(type) - _spent.GetValueOrDefault(type);

    private void Take(ResourceType type, int amount) => _spent[type] = _spent.GetValueOrDefault(type) + amount;
}
