using Kelvar.Data;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a team without a free place answers to a dragon that would like to join.</summary>
public static class FullTeam
{
    /// <summary>The weakest of its colour, or else of all, beckons to be tapped first. Guests stay.</summary>
    public static void Refuse(PlayerDragonData newcomer, IEnumerable<DragonCardUI> members)
    {
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("battle_team_float_full"));
        var dragons = ApplicationFacade.GetModel<PlayerModel>().Dragons;
        members.Where(card => dragons.ContainsKey(card.DragonUid))
            .OrderBy(card => dragons[card.DragonUid].Data!.ClassType != newcomer.Data!.ClassType)
            .ThenBy(card => dragons[card.DragonUid].GetPowerRating())
            .FirstOrDefault()?.Beckon();
    }
}
