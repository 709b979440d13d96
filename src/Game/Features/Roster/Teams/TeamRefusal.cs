using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a team answers to a dragon that would like to join and can't.</summary>
public static class TeamRefusal
{
    /// <summary>
    /// A free place would help neither a dragon on its nest nor one whose kind is there already, so they hear of that first. Whoever stands in the way
    /// beckons to be tapped: in a full team the weakest of the newcomer's colour, or else of all. Guests stay.
    /// </summary>
    public static void Tell(PlayerDragonData newcomer, IReadOnlyCollection<DragonCardUI> members)
    {
        var dragons = ApplicationFacade.GetModel<PlayerModel>().Dragons;
        var (reason, inTheWay) = !string.IsNullOrEmpty(newcomer.BreedSpot) ? (TellOfNest(newcomer), null)
            : members.FirstOrDefault(card => card.DragonId == newcomer.Id) is { } twin ? (Localization.Get("battle_team_float_cannot_use_duplicate"), twin)
            : (Localization.Get("battle_team_float_full"), members.Where(card => dragons.ContainsKey(card.DragonUid))
                .OrderBy(card => dragons[card.DragonUid].Data!.ClassType != newcomer.Data!.ClassType)
                .ThenBy(card => dragons[card.DragonUid].GetPowerRating())
                .FirstOrDefault());
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(reason);
        inTheWay?.Beckon();
    }

    private static string TellOfNest(PlayerDragonData dragon) => dragon.BusySpot is { } nest
        ? Localization.Format("battle_team_float_dragon_busy_breeding", TimeModel.GetFormattedMillisecondsTime(nest.TimeLeft))
        : Localization.Get("battle_team_float_egg_waits");
}
