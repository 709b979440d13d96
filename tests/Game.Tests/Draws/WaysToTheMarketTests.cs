/*
 * Follows the ways that lead to the shop or the membership from other places and checks where the
 * player ends up. The first test takes one way after another in a single game and goes home in
 * between through GoHome, as each way starts there. The second opens the offer from a dragon's
 * tooltip and returns to it after each of its links.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.People;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Draws;

/// <summary>What leads to the draws, and to the membership, from elsewhere.</summary>
public sealed class WaysToTheMarketTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void An_announcement_news_a_letter_and_a_mission_lead_to_the_draws()
    {
        // On a Wednesday on which draws are announced.
        _tourist.Arrive();
        _tourist.ComeHomeAfter(days: 11);
        Assert.Equal(InterstitialEventType.Gacha, SocialManager.Instance.GetModel<InterstitialModel>().View!.CurrentItem!.InterstitialEvent.Type);
        _tourist.Tap("action");
        _tourist.WaitFor<GachaView>();
        // The announcement leads to its own draw, while the ways below end at the list.
        Assert.Equal("dawn_3149", ApplicationFacade.GetModel<ShopModel>().CurrentGachaData!.Id);

        GoHome();
        _tourist.Tap("post");
        _tourist.Tap("news");
        _tourist.Settle();
        _tourist.Tap(_tourist.FindAll<NewsItemPanel>().Single(static row => row.Item!.News.MainButtonAction == NewsButtonActionType.GoToGacha));
        _tourist.WaitFor<ShopGachaView>();

        GoHome();
        _tourist.ChangeMail(static mail => mail.Send("the merchant"));
        _tourist.OpenMailbox();
        _tourist.Tap(_tourist.FindAll<MailboxItemPanel>().First(static row => row.Mail!.Type == MailboxItemType.GoToSpecialOffer));
        _tourist.WaitForPopup<MessagePopupHandler>();
        _tourist.Tap("sides/yes");
        _tourist.WaitFor<ShopGachaView>();

        GoHome();
        // The mission's callback is called directly, so no such mission has to be on the player's
        // list.
        MissionDestinations.GetGoToFeatureCallback(new SpendTokenMissionData(new() { RawVariables = ["1"] }))!();
        _tourist.WaitFor<ShopGachaView>();
        Assert.Empty(_tourist.Game.TakeErrors());
    }

    [Fact]
    public void The_book_leads_to_the_membership_and_that_to_its_terms()
    {
        _tourist.Arrive();
        var dragon = DragonDatabase.Get().GetDragonById("coptu_towerlight")!;
        DragonTooltips.Open(dragon, panel => panel.SetupPotentialDragon(dragon, showPopup: null, showUnmaxed: false, isLoot: false));
        _tourist.Settle();
        _tourist.Tap("TooltipView/button");
        _tourist.WaitForPopup<VipSubscriptionOfferPopupHandler>();
        foreach (var link in new[] { "terms", "privacy" })
        {
            _tourist.Tap(link);
            // The text may come after its page, so more than two paragraphs count as loaded.
            _tourist.Until(() => _tourist.FindAll("paragraph").Count > 2);
            _tourist.Settle();
            _tourist.Back();
            // The offer must be open again after going back, or the second link couldn't be
            // tapped.
            _tourist.WaitForPopup<VipSubscriptionOfferPopupHandler>();
        }
    }

    private void GoHome()
    {
        // Goes back at most five times and fails on the sixth look, so a view that can't be left
        // doesn't hang the test. Popups are closed in each round, as they would stand in the way
        // of the next step.
        for (var tries = 0; Tourist.Screen.CurrentView is not HomeView; tries++)
        {
            Assert.True(tries < 5, "There is no way home.");
            _tourist.Back();
            _tourist.ClosePopups();
        }
    }
}
