using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How long energy keeps the player waiting.</summary>
public static class EnergyWait
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>What the player's next battle takes of an energy; 0 for anything else.</summary>
    public static int GetBattleCost(ResourceType energy) => energy switch
    {
        ResourceType.PuzzleEnergy => ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentEnergyCost(),
        ResourceType.GuildEnergy => OrvaneConfig.GetWorldAlphaBattleCost(),
        ResourceType.PvPEnergy => OrvaneConfig.GetArenaBattleCost(),
        _ => 0,
    };

    /// <summary>Until the player has so much of it by waiting. 0 or less when it is there, or about to come.</summary>
    public static long GetSecondsUntil(ResourceType energy, int amount)
    {
        var (refill, now) = (Player.GetEnergyData(energy), ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp);
        var missing = amount - Player.GetResourceAmount(energy);
        return missing <= 0 ? 0 : (refill.Timestamp + (missing * refill.FillingRate * TimeModel.SecondsToMsLong) - now) / TimeModel.SecondsToMsLong;
    }

    /// <summary>
    /// When it is all back, and what the player may look forward to until then. Anything but energy has no message, not even the empty one that
    /// asking the popup for it would leave there.
    /// </summary>
    public static void ShowOutlook(ResourceType energy, GenericPopupView popup)
    {
        if (energy is ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy
            && GetSecondsUntil(energy, Player.GetEnergyCapacity(energy)) is > 0 and var wait)
        {
            var refill = Localization.Get("popup_energy_comes_back");
            popup.Message.ShowCountdown(wait, energy == ResourceType.PuzzleEnergy && NextDragon.Find() is { } next ? $"{refill}\n{next.Tell()}" : refill);
        }
    }
}
