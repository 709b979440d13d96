using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Guilding;
using Kelvar.Game.Tests.Raid;
using Kelvar.Shop;
using OmbrelNet.WebServices;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>What the player does among others: missions, draws, arena and guild.</summary>
internal static class TownHabits
{
    private const int RunesForARoyalDraw = 300;

    private static PlayerModel Player => Robot.Player;

    private static ShopModel Shop => ApplicationFacade.GetModel<ShopModel>();

    public static bool ClaimMissions(Robot robot)
    {
        var missions = ApplicationFacade.GetModel<MissionsModel>();
        if (BuildingUtil.GetLevel(BuildingType.Missions) == 0 || (!missions.IsChestFull && !missions.CurrentMissions.Any(static mission => mission is { Completed: true, Claimed: false })))
        {
            return false;
        }

        VillageHabits.Enter(robot, "lodge");
        var hasClaimed = false;
        while (robot.TryTapInList("notes/open") || robot.TryTapInList("notes/claim"))
        {
            hasClaimed = true;
            robot.Pass(1);
            robot.GetFree();
        }

        return hasClaimed;
    }

    /// <summary>Draws what is free or paid for by tokens, and saves the runes for the best.</summary>
    public static bool Draw(Robot robot)
    {
        var hasDrawn = false;
        foreach (var draw in Shop.GetDisplayableGachas(order: true).OfType<Gacha>().Where(IsWorthIt).ToList())
        {
            robot.GoHome();
            robot.TryTap("ZazAvadadBottomBar/shop");
            robot.GetFree();
            robot.Tourist.ScrollTo(draw.Id!);
            robot.TryTap(draw.Id!);
            robot.GetFree();
            hasDrawn |= robot.TryTap("GachaView/video");
            robot.GetFree();
            for (var draws = 0; draws < 5 && IsWorthIt(draw) && robot.TryTap("GachaView/single"); draws++)
            {
                hasDrawn = true;
                robot.Agree();
                robot.GetFree();
            }
        }

        return hasDrawn;

        static bool IsWorthIt(Gacha draw) => Player.Dragons.Count < Player.GetRosterCapacity() && ShopUtil.TryGetActualGachaPrice(draw, timeTen: false, out var price)
            && (price.Currency is Currency.Free or Currency.Token || (draw.Type == GachaType.Epic && Player.GetResourceAmount(ResourceType.Rune) >= RunesForARoyalDraw));
    }

    public static bool Duel(Robot robot)
    {
        var battles = robot.Battles;
        for (var duels = 0; duels < 5 && !robot.IsTired && Player.IsFeatureOpen(Feature.Arena) && Player.GetResourceAmount(ResourceType.PvPEnergy) > 0; duels++)
        {
            robot.GoHome();
            robot.TryTap("ZazAvadadBottomBar/arena");
            robot.GetFree();
            robot.Pass(2);
            if (!robot.TryTap("find"))
            {
                break;
            }

            robot.GetFree();
            robot.Pass(2);
            if (!BattleHabits.Depart(robot))
            {
                break;
            }
        }

        return robot.Battles > battles;
    }

    /// <summary>Arena and guild want to know who he is.</summary>
    public static bool TakeName(Robot robot)
    {
        if (SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo is not { Alias: "", PendingGamerId: null or "" } || !robot.TryTap("ring") || !robot.TryTap("rename"))
        {
            return false;
        }

        robot.TryTap("yes");
        return robot.EnterName();
    }

    public static bool JoinGuild(Robot robot)
    {
        if (!Player.IsFeatureOpen(Feature.Guild) || GuildWalks.Model.IsGuilded)
        {
            return false;
        }

        robot.TryTap("ZazAvadadBottomBar/guild");
        robot.GetFree();
        robot.TryTap("hallTab");
        var guild = robot.Tourist.FindAll<GuildEntryPanel>().OrderBy(static entry => entry.Data.Guild.Type != GuildType.Open).FirstOrDefault();
        return guild != null && robot.TryTapInList(guild) && robot.TryTap("profile/join") && robot.TryTap("yes");
    }

    public static bool Raid(Robot robot)
    {
        var battles = robot.Battles;
        if (GuildWalks.Model.IsGuilded && Player.IsFeatureOpen(Feature.Guild_WorldAlpha) && robot.TryTap("HomeView/raidNode"))
        {
            robot.GetFree();
            robot.TryTap("latest/claim");
            robot.GetFree();
            robot.TryTap("openChest");
            robot.GetFree();
            for (var fights = 0; fights < 5 && !robot.IsTired && RaidWalks.Energy > 0 && robot.TryTap("latest/fight"); fights++)
            {
                robot.GetFree();
                BattleHabits.Depart(robot);
            }
        }

        return robot.Battles > battles;
    }
}
