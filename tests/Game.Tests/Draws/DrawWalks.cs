/*
 * Walks through the shop as a player does, by taps and scrolling, and checks what the screens show
 * against the player's runes, dragons and meter. Each walk begins with the veteran, and the names
 * in its Walk attribute are those it passes to Stop on the way. What would take too many taps is
 * done through Change, which acts on the server's player. The helpers at the end hold the steps
 * that walks share, such as coming to the market or putting away rewards with the popups that
 * follow.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Shop;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Draws;

internal static class DrawWalks
{
    public const string Box = "moonlight_box";

    /// <summary>
    /// Read anew at each use, so a walk that wants to compare must keep the earlier value in a
    /// local.
    /// </summary>
    private static int Runes => Tourist.Player.GetResourceAmount(ResourceType.Rune);

    private static int Dragons => Tourist.Player.Dragons.AllDragons.Count();

    private static DraftsModel Drafts => ApplicationFacade.GetModel<DraftsModel>();

    [Walk("veteran", "shop-trust-event", "shop-drafts", "shop-draw", "shop-drop-rates", "shop-trust-boost", "shop-draw-daily", "shop-meter-banner")]
    public static void Draw(Tourist tourist)
    {
        var dragons = Dragons;
        tourist.Tap("shop");
        // This popup comes up on entering the shop and has to be closed before the draws can be
        // reached.
        tourist.WaitForPopup<TrustEventPopupHandler>();
        tourist.Stop("shop-trust-event");
        tourist.ClosePopups();
        tourist.Stop("shop-drafts");

        // What is free says so instead.
        Assert.Equal(["200", "60", "80"], tourist.FindAll("price/text").ConvertAll(static price => price.GetComponent<Label>()!.Text.Split('>')[^1]));

        tourist.OpenDraw("draw_daily");
        tourist.Stop("shop-draw-daily");
        tourist.Tap("video");
        tourist.TakeRewards();
        // The video draw can be used once, so its button must be gone afterwards.
        Assert.Empty(tourist.FindAll("GachaView/video"));
        tourist.TapAndAgree("single");
        tourist.TakeRewards();
        tourist.Stop("shop-meter-banner", "DraftTopBannerView", "odds", "runeSale");
        // Two dragons came, one for the video and one for 25 runes, hence 5000 - 25 = 4975.
        Assert.Equal((dragons + 2, 4975), (Dragons, Runes));
        tourist.Back();

        tourist.OpenDraw("draw_epic");
        tourist.Tap("single");
        tourist.TakeRewards();
        // This draw was paid with a premium token, which is why it needed no consent and left the
        // runes alone.
        Assert.Equal((1, 4975), (Tourist.Player.GetResourceAmount(ResourceType.DragonTokenPremium), Runes));
        tourist.Tap("odds");
        tourist.WaitForPopup<DropRatePopupHandler>();
        tourist.Stop("shop-drop-rates");
        tourist.ClosePopups();
        tourist.Back();

        tourist.OpenDraw(ShopUtil.GetTrustEvents()[0].Id!);
        tourist.Tap("single");
        tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        tourist.Tap("button");
        // Not TakeRewards, which would also close the popup that the next step waits for.
        tourist.SeeRewards();
        tourist.WaitForPopup<TrustBoostPopupHandler>();
        tourist.Pass(3);
        tourist.Stop("shop-trust-boost");
        tourist.ClosePopups();

        // The meter has waited for the popup.
        tourist.Stop("shop-draw", "DraftTopBannerView", "odds", "runeSale");
        tourist.AskAbout(tourist.FindAll("trustCard")[0].GetComponentInChildren<DragonCardUI>()!);
        tourist.Drag(new(200, 200), new(-200, 200));
        tourist.Film("shop-draw-turn", 0.6f, count: 6);
    }

    [Walk("veteran", "shop-draft-banner", "shop-draft-box", "shop-draft-box-empty", "shop-meter-full", "shop-draft-meter")]
    public static void EmptyABox(Tourist tourist)
    {
        // These 16 pulls and the one tapped below make 17, so 23 of 40 are left.
        tourist.Change(player => Enumerable.Range(0, 16).ToList().ForEach(_ => player.Draws.Boxes.Take(Box)));
        tourist.OpenMarket();
        tourist.ScrollTo(Box);
        tourist.Stop("shop-draft-banner");
        tourist.Tap(Box);
        tourist.WaitFor<DraftBoxView>();
        tourist.Tap("draft");
        tourist.Film("shop-draft-box-light", 4);
        tourist.TakeRewards();
        tourist.Pass(5.5f);
        tourist.Stop("shop-draft-box");
        Assert.EndsWith("23/40", tourist.Read("DraftBoxView/left"), StringComparison.Ordinal);

        // With 17 pulls done, 22 more leave exactly one, and the tap that follows empties the box.
        tourist.Change(player => Enumerable.Range(0, 22).ToList().ForEach(_ => player.Draws.Boxes.Take(Box)));
        tourist.TapAndAgree("draft");
        tourist.TakeRewards();
        tourist.Pass(5.5f);
        tourist.Stop("shop-draft-box-empty");
        Assert.False(tourist.IsWithinReach(tourist.FindAll("draft")[0]));
        tourist.Tap("refill");
        tourist.WaitForPopup<DraftBoxRefreshConfirmationPopupHandler>();
        tourist.TapAndAgree("button");
        // The refill is not on screen at once, so the walk waits until the items add up to 40
        // again.
        tourist.Until(() => tourist.FindAll<DraftBoxItemUI>().Sum(item => item.RemainingQuantity) == 40);

        tourist.Change(player => player.Draws.Meter.Fill(1000));
        tourist.Back();
        tourist.ScrollTo("meter");
        tourist.Stop("shop-meter-full");
        // Kept just before the claim, so that the 180 below hold only what the claim and the
        // upsell bring.
        var runes = Runes;
        tourist.Tap("claim");
        tourist.WaitForPopup<DraftMeterUpsellHandler>();
        tourist.Stop("shop-draft-meter");
        tourist.Tap("upsell");
        tourist.TakeRewards();
        Assert.Equal((runes + 180, "treasure_meter"), (Runes, Drafts.CurrentMeter!.Id));
        Assert.Contains(Numbers.OutOf(0, 2400), tourist.Read("meter"));
    }

    public static void OpenMarket(this Tourist tourist)
    {
        tourist.Tap("shop");
        tourist.WaitFor<ShopGachaView>();
        // Whatever popups the shop opens with would lie over the market.
        tourist.ClosePopups();
    }

    /// <summary>From the market.</summary>
    public static void OpenDraw(this Tourist tourist, string gachaId)
    {
        // A draw further along may be off the screen, where it could not be tapped.
        tourist.ScrollTo(gachaId);
        tourist.Tap(gachaId);
        tourist.WaitFor<GachaView>();
    }

    /// <summary>A rare dragon may bring up a question or an offer.</summary>
    public static void TakeRewards(this Tourist tourist)
    {
        tourist.SeeRewards();
        tourist.ClosePopups();
    }
}
