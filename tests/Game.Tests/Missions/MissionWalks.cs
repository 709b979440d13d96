/*
 * Leads a Tourist through the screens of the missions in two walks, one about filling and opening
 * the chest, one about the banner after a battle and a new slot after an upgrade. The walks change
 * the player on the server, act by taps and wait until the game shows the result, with a Stop at
 * each screen worth keeping. EnterLodge and Pin also serve the other mission tests. Pin is the
 * common way to get a mission with a known type, count and variables.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Roster;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Missions;

internal static class MissionWalks
{
    private static MissionsModel Missions => ApplicationFacade.GetModel<MissionsModel>();

    /// <summary>
    /// The names are those of the Stop calls below, in the same order, so both have to change
    /// together.
    /// </summary>
    [Walk("veteran", "nursery-missions-village", "nursery-missions", "nursery-missions-swap", "nursery-missions-cards", "nursery-missions-choice", "nursery-missions-chosen", "nursery-missions-waiting", "nursery-missions-builder")]
    public static void FillTheChest(Tourist tourist)
    {
        tourist.Restart(meanwhile: player =>
        {
            // One mission is complete and can be claimed; the other two are under way, and the
            // second is the one to be swapped.
            Pin(player, 0, MissionType.BattleWin, 5, "5", "9");
            Pin(player, 1, MissionType.EarnResourcesHome, 520, "800", "Fish");
            Pin(player, 2, MissionType.DragonDefeat, 8, "30", "267");
        });
        tourist.Stop("nursery-missions-village");
        tourist.EnterLodge();
        tourist.Stop("nursery-missions");

        tourist.Tap("notes/reroll");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Stop("nursery-missions-swap");
        tourist.Tap("button");
        // The swap must bring another type. After it no mission offers a swap any more.
        tourist.Until(() => Missions.CurrentMissions is [_, not EarnResourcesHomeMissionData, ..]);
        tourist.Settle();
        Assert.Empty(tourist.FindAll("notes/reroll"));

        tourist.Tap("notes/claim");
        tourist.Film("nursery-missions-key", 1.2f);
        tourist.Change(player =>
        {
            // Together with the key from the claim this makes the 5 that fill the chest, and 8 +
            // 22 completes the 30 defeats, so a second mission is ready to be claimed.
            player.Wallet[ResourceType.HallrimKeys]++;
            player.Missions.Count(MissionType.DragonDefeat, 22);
        });
        tourist.Pass(5);
        tourist.Stop("nursery-missions-cards");

        // The chest is full, which the grey button explains.
        var claim = tourist.FindAll("notes/claim").Single();
        Assert.False(claim.GetComponent<Button>()!.Interactable);
        // Tapped by its place, since the button does not react as a button while the chest is
        // full.
        tourist.TapAt(Inspection.MiddleOf(claim.Transform));
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.Equal(5, Missions.Keys);
        // The popup's own button opens the chest, which leads to the rewards and then to the
        // choice.
        tourist.Tap("button");
        tourist.SeeRewards();
        tourist.WaitForPopup<ChallengePopupHandler>();
        tourist.Stop("nursery-missions-choice");
        tourist.Tap("easierChest/button");
        tourist.Until(Tourist.Screen.IsToolTipDisplayed);
        // Hidden through the event bus, so that the tooltip does not lie over the next tap.
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        tourist.Settle();
        tourist.Tap(tourist.FindAll("tougherGoods").Single().GetComponentInChildren<DragonCardUI>()!, seconds: 0.8f);
        tourist.Until(Tourist.Screen.IsToolTipDisplayed);
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();

        // Who ends the game instead is asked again, also when he has played on another device before, and has to read of an upgrade first.
        tourist.Restart(meanwhile: static player => (player.Account.DeviceUid, player.Village.SetLevel(BuildingType.Missions, 3).NewUpgrade) = ("the laptop", true));
        tourist.EnterLodge();
        tourist.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
        // The summary of the upgrade comes first, and the choice shows only after it has been
        // closed.
        tourist.Back();
        tourist.WaitForPopup<ChallengePopupHandler>();
        tourist.Tap("tougher");
        tourist.Until(() => Missions.CurrentDifficulty == MissionDifficulty.Hard);
        tourist.Pass(0.7f);
        tourist.Stop("nursery-missions-chosen");

        // The keys are there again, but the chest was opened a short while ago, so its button must
        // stay out of reach until the wait is over.
        tourist.Change(player => player.Wallet[ResourceType.HallrimKeys] = 7);
        tourist.Leap(TimeSpan.FromSeconds(60));
        // The claimed mission in the first slot gives way to a new one after its own wait.
        tourist.Until(() => Missions.CurrentMissions is [{ Claimed: false }, ..]);
        tourist.Pass(1.5f);
        tourist.Stop("nursery-missions-waiting");
        Assert.False(tourist.IsWithinReach(tourist.FindAll("notes/open")[0]));

        // The builder's time stands where the sign for what can be collected would be.
        tourist.Change(static player =>
        {
            // A complete mission would normally put up the sign for collecting, whose place the
            // builder's time takes.
            Pin(player, 0, MissionType.BattleWin, 5, "5", "9");
            // Fills the coin store, so that the upgrade can be paid.
            player.Wallet[ResourceType.Coin] = player.Wallet.RoomFor(ResourceType.Coin) + player.Wallet[ResourceType.Coin];
            player.Village.StartUpgrade(BuildingType.Missions);
        });
        tourist.Leap(TimeSpan.FromMinutes(30));
        tourist.Back();
        tourist.WaitFor<HomeView>();
        tourist.Until(static () => BuildingUtil.IsBuildingUpgrading(BuildingType.Missions));
        tourist.Pass(1.5f);
        tourist.Stop("nursery-missions-builder");
        Assert.NotEmpty(tourist.FindAll("lodge/besideSign"));
    }

    [Walk("veteran", "nursery-missions-banner", "nursery-missions-new-slot")]
    public static void WinAndUpgrade(Tourist tourist)
    {
        BattleWalks.OpenTeamScreen(tourist, 1, 2, 2, player =>
        {
            // One win short of complete, so the battle below finishes it and causes the banner.
            Pin(player, 0, MissionType.BattleWin, 1, "2", "9");
            Pin(player, 1, MissionType.CompleteMission, 0, "2");
            Pin(player, 2, MissionType.DragonPet, 0, "2");
        });

        // On a busy machine the banner would be gone before the map has come to rest.
        OrvaneConfig.LoadedConfig!.MissionsConfig!.TopBannerDelay = 20;
        BattleWalks.Begin(tourist).Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(tourist);
        // The banner must not cover the result of the battle.
        Assert.Empty(tourist.FindAll<GenericTopBannerView>());
        tourist.Tap("collect");
        tourist.SeeRewards();

        // It waits until the talk on the map is over.
        tourist.WaitFor<DialogueView>();
        // The talk has a varying number of steps, so it goes on until another view is shown.
        while (Tourist.Screen.CurrentView is DialogueView)
        {
            tourist.Back();
            tourist.Pass(1);
        }

        tourist.Until(() => tourist.FindAll<GenericTopBannerView>().Count > 0, "the banner");
        tourist.Pass(0.7f);
        tourist.Stop("nursery-missions-banner", "RootExplorationView");
        Assert.Contains(Missions.CurrentMissions[0]!.GetLocalizedTitle(), tourist.Read("notification"));
        tourist.Tap("notification/panel");
        tourist.WaitFor<MissionsView>();
        tourist.Until(() => tourist.FindAll<GenericTopBannerView>().Count == 0, "the end of the banner");

        // Changes the level on the server only; the event after it tells the game that the
        // building was upgraded.
        tourist.Change(player => player.Village.SetLevel(BuildingType.Missions, 4).NewUpgrade = true);
        ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().BuildingUpgraded.Invoke();
        tourist.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
        // The fourth mission stays hidden behind the summary and appears once that is closed.
        Assert.Equal(3, tourist.FindAll<MissionDetail>().Count);
        tourist.Back();
        tourist.Until(() => tourist.FindAll<MissionDetail>().Count == 4);
        tourist.Pass(1);
        tourist.Stop("nursery-missions-new-slot", "chest");
        tourist.Tap("notes/go");
        tourist.WaitFor<NurturingView>();
    }

    /// <summary>
    /// Starts from the home view, where the lodge can be tapped.
    /// </summary>
    public static void EnterLodge(this Tourist tourist)
    {
        tourist.Tap("HomeView/lodge");
        tourist.WaitFor<MissionsView>();
    }

    public static ServerMissionData Pin(KeptPlayer player, int slot, MissionType type, int count, params string[] variables)
    {
        // The order matters. Renew fills the slots, so the one asked for exists, provided the
        // building's level has that many. Replace puts a new mission there, which is why it is
        // read only afterwards. Its count and variables are then overwritten, and Announce comes
        // last so that the news carries the final values.
        player.Missions.Renew();
        player.Missions.Slots.Replace(slot, type);
        var mission = player.Missions.Slots.All[slot];
        (mission.CurrentCount, mission.RawVariables) = (count, [.. variables]);
        player.Missions.Announce();
        // The mission in the slot itself, not a copy, so a caller can watch its count grow.
        return mission;
    }
}
