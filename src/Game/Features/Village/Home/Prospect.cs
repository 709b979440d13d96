using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Something within reach that is worth playing on for, and the dragon that stands for it.</summary>
/// <param name="Pupil">Whom the player would raise for it, if anybody.</param>
/// <param name="Parents">The two that would breed for it, if any.</param>
public sealed record Prospect(DragonData Kind, int Tier, string Text, PlayerDragonData? Pupil = null, DragonBreeding? Parents = null)
{
    private const int BattlesToBeNear = 3;

    /// <summary>An event is told of while there is time for all of it. From then on it takes turns with the others.</summary>
    private const long TimeForAnEvent = 4 * TimeModel.DaysToMsLong;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    /// <summary>The best dragons of the current team come first.</summary>
    private static List<PlayerDragonData> Favourites =>
        [.. Player.Dragons.AllDragons.Where(static dragon => dragon is { IsInTeam: true, Data: not null }).OrderByDescending(static dragon => dragon.GetPowerRating())];

    /// <summary>A dragon that is about to join, or else another one of all prospects each day. None before the player's state is there.</summary>
    public static Prospect? FindForToday()
    {
        if (ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState == null)
        {
            return null;
        }

        var joining = FindJoining();
        if (NextDragon.Find()?.Battles <= BattlesToBeNear)
        {
            return joining;
        }

        var guest = FindGuest();
        if (guest != null && Quests.GetTimeFor(guest.Kind.Id!) > TimeForAnEvent)
        {
            return guest;
        }

        List<Prospect> all = [.. new[] { joining, FindNewcomer(), FindStar(), FindEgg(), guest, FindLeague() }.OfType<Prospect>()];
        var day = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp / TimeModel.DaysToMsLong;
        return all.Count > 0 ? all[(int)(day % all.Count)] : null;
    }

    /// <summary>For whoever leaves. A dragon that he doesn't have yet rather brings him back than a league or a star.</summary>
    public static Prospect? FindForReturn() => FindForToday() is not { } today ? null : Player.Dragons.IsOwned(today.Kind.Id!) ? FindJoining() ?? today : today;

    /// <summary>Over the village. Parents then wait in the Breeding House, also while another day tells of something else.</summary>
    public void Show()
    {
        if (Parents is { Result: { } young, Dragon1: { } first, Dragon2: { } second })
        {
            ApplicationFacade.GetModel<BreedingModel>().Proposed = [first.Uid, second.Uid, young.Id!];
        }

        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Text, tapped: Parents == null ? null : BreedingView.Visit);
    }

    private static Prospect? FindJoining() => NextDragon.Find() is { } next ? new(next.Kind, Tier: 2, next.Tell()) : null;

    /// <summary>Whoever has just come looks weak beside the team, and seldom is for long.</summary>
    private static Prospect? FindNewcomer()
    {
        var team = BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams())[Player.CurrentlySelectedTeamIndex];
        return Newcomer.FindAll(team, restriction: null, enemies: null, new())
            .Where(static newcomer => newcomer.Grown.GetPowerRating() > newcomer.Exchange.Member.GetPowerRating() && (Protege.Find() == null || Protege.Is(newcomer.Dragon)))
            .MaxBy(static newcomer => newcomer.Grown.GetPowerRating()) is var (dragon, _, exchange, _)
            ? new(dragon.Data!, dragon.Tier, Tell("prospect_newcomer", dragon.Data!, exchange.Member.Data!), dragon)
            : null;
    }

    /// <summary>Of a favourite whose missing scales are found today.</summary>
    private static Prospect? FindStar() =>
        (Protege.Find() is { } protege ? [protege] : Favourites).Find(static dragon => RankUpInfo.Of(dragon).RequiredResources.Any(IsFoundToday)) is { } pupil
            ? new(pupil.Data!, pupil.Tier, Tell("prospect_star", pupil.Data!), pupil)
            : null;

    private static bool IsFoundToday(KeyValuePair<ResourceType, int> cost) =>
        cost.Key.IsScale() && Player.GetResourceAmount(cost.Key) < cost.Value && Player.IsFeatureOpen(Feature.Quests) && Quests.FindScaleHunt(cost.Key) != null;

    /// <summary>Of the kinds that the player never had, and that two of his dragons could have right now, the one that comes most easily.</summary>
    private static Prospect? FindEgg() =>
        Player.IsBreeding() || BuildingUtil.IsBuildingUpgrading(BuildingType.Breedery) ? null
            : Player.DragonBreedingCache
                .Where(static entry => !Player.Dragons.IsOwned(entry.Key.Id!) && entry.Value.Status == DragonBreeding.BreedingStatus.BothAdult)
                .Select(static entry => entry.Key)
                .OrderBy(static kind => kind.Rarity)
                .ThenBy(static kind => kind.Id, StringComparer.Ordinal)
                .Select(BreedingProposal.ForSparingTeams)
                .FirstOrDefault(static parents => parents != null) is { Result: { } kind, Dragon1: { } first, Dragon2: { } second } parents
                ? new(kind, Tier: 2, Tell("prospect_egg", kind, first.Data!, second.Data!), Parents: parents)
                : null;

    /// <summary>The dragon whose trust a quest of these days wins.</summary>
    private static Prospect? FindGuest()
    {
        var guest = !Player.IsFeatureOpen(Feature.Quests) ? null : Quests.GetTieredQuestState()
            .Where(static line => Quests.IsQuestVisible(line) && Quests.HasBattleLeft(line))
            .Select(static line => DragonDatabase.Get().GetDragonById(Quests.GetBrimloTieredQuestEventById(line.QuestId)?.TieredQuest?.DragonId))
            .FirstOrDefault(static kind => kind != null && !Player.Dragons.IsOwned(kind.Id!) && Quests.GetHeartsToCome(kind.Id!) > 0 && Quests.HasTimeFor(kind));
        return guest == null ? null
            : Player.GetTrustPoints(guest.Id!) is > 0 and var hearts ? new(guest, Tier: 2, Localization.Format("prospect_guest_known", LocalizationUtils.GetDragonName(guest.Id!), hearts, guest.RequiredTrust))
            : new(guest, Tier: 2, Tell("prospect_guest", guest));
    }

    private static Prospect? FindLeague()
    {
        var next = !Player.IsFeatureOpen(Feature.Arena) || ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() != ArenaSeasonState.Active ? null
            : ArenaModel.GetNextStanding(ArenaModel.Trophies);
        return next == null || Favourites is not [var best, ..]
            ? null
            : new(best.Data!, best.Tier, Localization.Format("prospect_league", next.TrophyCount - ArenaModel.Trophies, ArenaModel.GetStandingLoc(next.Standing)));
    }

    private static string Tell(string key, params DragonData[] kinds) =>
        Localization.Format(key, [.. kinds.Select(static kind => LocalizationUtils.GetDragonName(kind.Id!))]);
}
