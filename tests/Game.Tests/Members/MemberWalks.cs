/*
 * Walks a tourist through the membership shop: joining, collecting and levelling up, a free trial
 * and its end, and the locked building of a beginner. The tourist taps as a player would, and Stop
 * marks the named scenes along the way. Where time or progress is needed, Change sets the
 * membership state directly, and the assertions then read the client's models.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Draws;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Members;

internal static class MemberWalks
{
    /// <summary>
    /// Comes with level 2 of the membership, as Join asserts, and isn't given for a trial.
    /// </summary>
    private const string Dragon = "coptu_towerlight";

    private static SubscriptionModel Model => ApplicationFacade.GetModel<SubscriptionModel>();

    private static int Runes => Tourist.Player.GetResourceAmount(ResourceType.Rune);

    /// <summary>
    /// The first argument picks the village, the others repeat the names passed to Stop in their
    /// order. Keep the two in step; the film further down isn't listed.
    /// </summary>
    [Walk("veteran", "shop-members-join", "shop-members-about", "shop-members-welcome", "shop-members-gift", "shop-members", "shop-members-level")]
    public static void Join(Tourist tourist)
    {
        // Taken before joining, because membership adds ten places and the difference is checked
        // below.
        var room = Tourist.Player.GetRosterCapacity();
        tourist.Tap("towerKeep");
        tourist.WaitForPopup<VipSubscriptionOfferPopupHandler>();
        tourist.Stop("shop-members-join");
        Assert.DoesNotContain("One more of its kind", tourist.AskAbout(tourist.CardOf("kittu_skyribbon")));
        tourist.Tap("aboutRunes");
        tourist.WaitForPopup<VipInfoPopupHandler>();
        tourist.Stop("shop-members-about");
        tourist.Back();
        tourist.Tap("button");
        tourist.WaitForPopup<VipSubscribedPopupHandler>();
        tourist.Stop("shop-members-welcome");
        tourist.Tap("button");
        Assert.Equal(room + 10, Tourist.Player.GetRosterCapacity());
        Assert.True(PlayerInfo.GetPlayer(1).IsVip);
        Assert.All(
            SocialManager.Instance.GetModel<GuildModel>().GuildInfo!.Members!,
            mate => Assert.Equal(tourist.World.Neighbours.Find(mate.AccountId)?.IsVip ?? true, mate.IsVip));

        // Puts the player just before his fifth collection, so that the next tap on the tower keep
        // collects it.
        tourist.Change(player => player.Membership.State.CollectCount = 4);
        tourist.Stop("shop-members-gift");
        tourist.Tap("towerKeep");
        tourist.Film("shop-members-collect", 2.4f, count: 6);
        Assert.Equal(5005, Runes);
        tourist.Tap("towerKeep");
        tourist.WaitFor<VipView>();
        tourist.Stop("shop-members");
        Assert.DoesNotContain("One more of its kind", tourist.AskAbout(tourist.CardOf(Dragon)));
        tourist.Back();

        // Both fields change in one assignment. A last collection at time 0 makes the next one due
        // at once, and with the count at 6 it brings the second level: runes go from 5005 to 5010,
        // and exactly one dragon is given.
        tourist.Change(player => (player.Membership.State.CollectCount, player.Membership.State.LastCollectTime) = (6, 0));
        tourist.Tap("towerKeep");
        tourist.WaitForPopup<VipBuildingUpgradePopupHandler>();
        tourist.Stop("shop-members-level");
        Assert.Equal((5010, 2, Dragon), (Runes, Model.Data.SubscriptionLevel, Assert.Single(Model.Data.DragonsGiven)));
        // The dragon is handed over by mail, which may arrive after the popup, so the mailbox is
        // polled.
        tourist.Until(static () => SocialManager.Instance.GetModel<MailboxModel>().Mails.Exists(static mail => mail is PendingResourcesMailItemModel { DragonGuid: Dragon }));
    }

    [Walk("veteran", "shop-members-room", "shop-members-trial", "shop-members-kept", "shop-members-again")]
    public static void TryIt(Tourist tourist)
    {
        // Invokes the offer for more roster space directly, so the roster needn't be filled first.
        ApplicationFacade.GetEventBus<UpsellEventBus>().ForceCapacityUpsell.Invoke("roster", new());
        tourist.WaitForPopup<UpsellPopupHandler>();
        tourist.Stop("shop-members-room");
        tourist.ClosePopups();

        // Moves the last prompt 31 days back so that the trial is offered again. Coming home from
        // the market then brings it up.
        tourist.Change(player => player.Membership.State.LastFreeTrialPromptTime -= 31 * TimeModel.DaysToMsLong);
        tourist.OpenMarket();
        tourist.Tap("home");
        tourist.WaitForPopup<VipSubscriptionOfferPopupHandler>();
        tourist.Stop("shop-members-trial");
        tourist.Tap("button");
        tourist.WaitForPopup<VipSubscribedPopupHandler>();
        tourist.Tap("button");
        Assert.True(Model.IsSubscribed());
        Assert.DoesNotContain(Tourist.Player.Dragons.AllDragons, dragon => dragon.Id == Dragon);

        // It ends while the player looks on.
        tourist.Change(player => player.Membership.State.ExpirationTimestamp = player.Now + 3000);
        tourist.Until(Model.IsDecayInProgress);
        tourist.Settle();
        tourist.Stop("shop-members-kept");
        tourist.Tap("towerKeep");
        tourist.WaitForPopup<VipSubscriptionOfferPopupHandler>();
        tourist.Stop("shop-members-again");
    }

    /// <summary>
    /// The same tap that opens the offer for a veteran must show a beginner the locked popup
    /// instead.
    /// </summary>
    [Walk("beginner", "shop-members-locked")]
    public static void TooYoung(Tourist tourist)
    {
        tourist.Tap("towerKeep");
        tourist.WaitForPopup<VipBuildingLockedPopupHandler>();
        tourist.Stop("shop-members-locked");
    }
}
