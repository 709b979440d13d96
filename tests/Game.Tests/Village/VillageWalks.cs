/*
 * Walks drive the game through a Tourist, tapping objects by name and pausing at named stops. Each
 * Walk attribute lists its stops in the same order in which the method reaches them, so adding,
 * renaming or moving a Stop call means editing that list too. Between a tap and the next stop, a
 * walk waits for a view, a popup or a condition, or settles, because the screen does not change
 * within the tap itself.
 */
using Kelvar.Data;

namespace Kelvar.Game.Tests.Village;

internal static class VillageWalks
{
    [Walk("veteran", "home-home", "nursery-coin-hall", "home-popup", "home-upgraded", "nursery-fishery", "home-quit")]
    public static void Upgrade(Tourist tourist)
    {
        tourist.Stop("home-home");
        Enter<MeadeHallView>(tourist, "coinHall");
        tourist.Stop("nursery-coin-hall");
        tourist.Tap("action");
        tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        tourist.Stop("home-popup");
        tourist.Tap("button");
        // The upgrade must show in the game's data before the hall's action is tapped again, since
        // that second tap is meant for a building already upgrading.
        tourist.Until(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        tourist.Settle();
        tourist.Tap("action");
        tourist.Until(() => Tourist.Screen.CurrentPopup != null);
        // Either popup may come up here. If it is not yet the summary, one more button tap leads
        // there, and both branches meet at the wait below.
        if (Tourist.Screen.CurrentPopup!.CurrentHandler is not BuildingUpgradeSummaryPopupHandler)
        {
            tourist.Tap("button");
        }

        tourist.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
        tourist.Stop("home-upgraded");
        tourist.Tap("button");
        tourist.Tap("leave");
        tourist.WaitFor<HomeView>();

        Enter<FisheryView>(tourist, "fishPier");
        tourist.Stop("nursery-fishery");
        tourist.Back();
        tourist.Back();
        tourist.Stop("home-quit");
    }

    [Walk("beginner", "home-beginner", "home-locked", "home-level")]
    public static void LookAround(Tourist tourist)
    {
        tourist.Stop("home-beginner");
        tourist.Tap("breedingHouse");
        tourist.WaitForPopup<BuildingLockedPopupHandler>();
        tourist.Stop("home-locked");
        tourist.ClosePopups();
        // Shown directly with a made-up payload, so the beginner need not earn a level.
        PlayerLevelUpPopupHandler.ShowPopup(PlayerLevelUpPopupHandler.GetLevelUpPayload(5, 3), fromBattle: false);
        tourist.WaitForPopup<PlayerLevelUpPopupHandler>();
        tourist.Stop("home-level");
    }

    [Walk("veteran", "home-winter", "home-winter-coin-hall", "home-winter-fishery", "home-winter-hatchery", "home-winter-breeding", "home-winter-missions")]
    public static void ComeBackInWinter(Tourist tourist)
    {
        tourist.Restart(TimeSpan.FromDays(225));
        tourist.Stop("home-winter");
        foreach (var (building, stop) in new[] { ("coinHall", "coin-hall"), ("fishPier", "fishery"), ("HomeView/nest", "hatchery"), ("breedingHouse", "breeding"), ("HomeView/lodge", "missions") })
        {
            tourist.Tap(building);
            tourist.Pass(2);
            // Still being at home means that the first tap opened no view, so the building is
            // tapped again. Unlike Enter, the loop knows no view type to wait for and settles
            // instead.
            if (Tourist.Screen.CurrentView is HomeView)
            {
                tourist.Tap(building);
            }

            tourist.Settle();
            tourist.Stop($"home-winter-{stop}");
            tourist.ClosePopups();
            tourist.Back();
            tourist.WaitFor<HomeView>();
            tourist.Pass(1);
            // Clears whatever home shows on return, so that the next building is tapped with no
            // popup left open.
            tourist.ClosePopups();
        }
    }

    [Walk(null, "start-terms")]
    public static void Welcome(Tourist tourist)
    {
        // This walk starts the game itself, because the terms are only asked for when they have
        // not been accepted beforehand.
        tourist.Game.Start(acceptTerms: false);
        tourist.Until(() => CorePopup.OpenCount > 0);
        tourist.Pass(1);
        tourist.Stop("start-terms");
        tourist.Tap("accept");
        tourist.Until(() => !SplashScreenView.IsShown);
    }

    /// <summary>The first tap collects.</summary>
    private static void Enter<TView>(Tourist tourist, string building) where TView : class
    {
        tourist.Tap(building);
        tourist.Pass(2);
        if (Tourist.Screen.CurrentView is not TView)
        {
            tourist.Tap(building);
        }

        tourist.WaitFor<TView>();
    }
}
