using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The one thing that makes a team stronger right now, with what the player has.</summary>
/// <param name="Text">What it is, in half a sentence.</param>
/// <param name="PlaceKey">The text of a button that leads there. None where that is the screen of the dragons.</param>
/// <param name="Go">Takes the player there.</param>
/// <param name="Dragon">Whom it is about, if it is about one.</param>
public sealed record WayToGrow(string Text, string? PlaceKey, Action Go, PlayerDragonData? Dragon = null)
{
    /// <summary>A star to be had at once, or another dragon. A single lesson would hardly be felt in the next battle.</summary>
    public bool OutweighsLesson { get; private init; }

    public bool BringsNewDragon { get; private init; }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public static WayToGrow? Find(IEnumerable<PlayerDragonData> team) => FindAll(team).FirstOrDefault();

    /// <summary>The next thing to do. A star and levels in one sentence are a riddle, as levels begin anew after a star.</summary>
    public static WayToGrow To(PlayerDragonData dragon, PlayerDragonData grown) =>
        TakesStarNext(dragon, grown) ? Care("way_to_grow_train", dragon) : Care("way_to_grow_level", dragon, GetNextLevel(dragon, grown));

    /// <summary>For a dragon that will be good enough for the team once it is grown.</summary>
    public static WayToGrow ToJoin(PlayerDragonData dragon, PlayerDragonData grown) =>
        TakesStarNext(dragon, grown) ? Care("way_to_grow_join_star", dragon) : Care("way_to_grow_join", dragon, GetNextLevel(dragon, grown));

    private static bool TakesStarNext(PlayerDragonData dragon, PlayerDragonData grown) => grown.Tier > dragon.Tier && dragon.IsReadyToTrain;

    private static int GetNextLevel(PlayerDragonData dragon, PlayerDragonData grown) => grown.Tier > dragon.Tier ? dragon.FakeNextTrainLevel : grown.FakeLevel;

    /// <summary>What helps most comes first.</summary>
    public static IEnumerable<WayToGrow> FindAll(IEnumerable<PlayerDragonData> team)
    {
        var members = team.Where(static member => !member.IsGuest && member.BusySpot == null)
            .OrderBy(Protege.Is)
            .ThenBy(static member => member.GetPowerRating())
            .ToList();
        var (ready, pupil) = (members.FindLast(GrowthMeans.HasStarFor), FindPupil(members.Where(static member => RisesByLearning(member) && BetterPupil.FindFor(member) == null)));
        if (ready != null)
        {
            yield return Care("way_to_grow_train", ready) with { OutweighsLesson = true };
        }

        if (pupil != null)
        {
            // How far it gets says what that is good for.
            yield return new GrowthMeans().Raise(pupil, members) is var (grown, _) ? To(pupil, grown) : Care("way_to_grow_learn", pupil);
        }

        var hasRoom = Player.HasRoomForDragon;
        if (hasRoom && Player.Hatchery.IsHatchCollectReady())
        {
            yield return new(Localization.Get("way_to_grow_hatched"), "popup_goto_hatchery", HatcheryView.Visit) { OutweighsLesson = true, BringsNewDragon = true };
        }

        if (ShopUtil.CountFreeDraws() > 0)
        {
            yield return new(Localization.Get("way_to_grow_draw"), "popup_goto_draws", ShopGachaView.VisitFreeDraw) { OutweighsLesson = true, BringsNewDragon = true };
        }

        if (hasRoom && Player.HasNestForEgg())
        {
            yield return new(Localization.Get("way_to_grow_hatch"), "popup_goto_hatchery", HatcheryView.Visit) { BringsNewDragon = true };
        }

        if (ready == null && pupil == null && members.Exists(CanLearn) && WayToSheep.Find() is { } wayToSheep)
        {
            yield return wayToSheep;
        }
    }

    /// <summary>To whom the player's sheep should teach something next: one of a team, or else any other.</summary>
    public static WayToGrow? ToPupil()
    {
        var dragons = Player.Dragons.TrainableDragons.Where(static dragon => dragon is { Tier: > 0, BusySpot: null }).ToList();
        return (FindPupil(dragons.Where(static dragon => dragon.IsInTeam)) ?? FindPupil(dragons)) is { } pupil ? Care("way_to_grow_learn", pupil) : null;
    }

    /// <summary>Whom the player's sheep should teach next.</summary>
    public static PlayerDragonData? FindPupil(IEnumerable<PlayerDragonData> members) => Lesson.Sheep.Any() ? FindNext(members.Where(CanLearn)) : null;

    /// <summary>
    /// Whom the player is raising already comes first, and then who can still get a star. Of those it is who has a sheep of its own colour, for it
    /// learns most, and then who is closest to the star, so that the player is led to finish what he has begun. Of those that have all their stars
    /// the weakest comes first.
    /// </summary>
    public static PlayerDragonData? FindNext(IEnumerable<PlayerDragonData> pupils) => ChooseRaised([.. pupils])
        .OrderByDescending(static pupil => pupil.NextTier >= 1)
        .ThenByDescending(HasOwnSheep)
        .ThenBy(static pupil => pupil.NextTier >= 1 ? pupil.NextTrainLevel - pupil.Level : int.MaxValue)
        .ThenBy(static pupil => pupil.GetPowerRating())
        .FirstOrDefault();

    /// <summary>
    /// Whom of them the player is raising already, or those that would gain clearly more from the sheep that he has now and can go as far. All where he
    /// raises none of them.
    /// </summary>
    private static List<PlayerDragonData> ChooseRaised(List<PlayerDragonData> dragons)
    {
        if (dragons.Find(Protege.Is) is not { } raised)
        {
            return dragons;
        }

        var means = new GrowthMeans();
        var enough = GetGain(raised, means) * Protege.ClearlyMore;
        var better = dragons.FindAll(other => (other.NextTier >= 1 || raised.NextTier < 1) && GetGain(other, means) > enough);
        return better.Count > 0 ? better : [raised];
    }

    /// <summary>The power that all the player has would bring the dragon right now.</summary>
    internal static int GetGain(PlayerDragonData pupil, GrowthMeans means) => means.Raise(pupil, []) is var (grown, _) ? grown.GetPowerRating() - pupil.GetPowerRating() : 0;

    public static bool CanLearn(PlayerDragonData dragon) => dragon is { IsReadyToTrain: false, IsAtMaxLevel: false }
        && Player.GetResourceAmount(ResourceType.Fish) >= dragon.Data!.GetFishCostToRelease(dragon.Level);

    /// <summary>Whether as many sheep as the player has fish for would bring a level, and not only a part of one.</summary>
    private static bool RisesByLearning(PlayerDragonData pupil) => Lesson.Find(pupil, Lesson.Sheep, Player.GetResourceAmount(ResourceType.Fish)) != null;

    /// <summary>A teacher of its own colour, from whom a dragon learns more.</summary>
    public static bool HasOwnSheep(PlayerDragonData pupil) => Lesson.Sheep.Any(teacher => teacher.Data!.ClassType == pupil.Data!.ClassType);

    /// <summary>With the sign of its colour, by which the player finds it.</summary>
    public static string Name(PlayerDragonData dragon) => Name(dragon.Data!);

    public static string Name(DragonData kind) =>
        FontUtil.PutBefore(FontUtil.GetFontIconString(FontUtil.GetFontIconFromClass(kind.ClassType)), LocalizationUtils.GetDragonName(kind.Id!));

    private static WayToGrow Care(string key, PlayerDragonData dragon, int level = 0) => new(
        Localization.Format(key, Name(dragon), level),
        PlaceKey: null,
        () =>
        {
            Protege.Remember(dragon);
            ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(dragon.Uid, true);
        },
        dragon);
}
