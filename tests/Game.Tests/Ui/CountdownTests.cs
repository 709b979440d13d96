/*
 * Checks that prices, waiting times and offers follow the clock while their popup or card is on
 * screen. The constructor lets a Tourist arrive in the game before the test body runs. A test then
 * sets up a state, opens the screen, moves the clock with Leap or Pass, and waits with Until for
 * the display to follow. Where nothing may be paid, Runes must still read 5000.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Shop;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

/// <summary>The time of something runs out while the player looks at it.</summary>
public sealed class CountdownTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public CountdownTests() => _tourist.Arrive();

    private static int Runes => Tourist.Player.GetResourceAmount(ResourceType.Rune);

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Nobody_pays_for_a_sale_that_is_over()
    {
        // Moves the clock by just the time that the sale has left, so the purchase below asks for
        // an offer that has ended.
        _tourist.Leap(Tourist.Player.GetRemainingTime(ShopUtil.GetBannerableOffer("rune_sale_3147")!)!.Value);
        ApplicationFacade.GetEventBus<ShopEventBus>().BuyOffer.Invoke("rune_sale_3147", null, true, PurchaseEntryPoint.RuneShop);
        // The error is looked for among all handlers, because it does not count as the screen's
        // CurrentPopup, which has to be null here.
        _tourist.Until(() => Tourist.Screen.CurrentPopup == null && _tourist.FindAll<ErrorPopupHandler>().Exists(popup => popup.IsOpen));

        Assert.Contains("This isn't on the shelf any more.", _tourist.Read());
        Assert.Equal(5000, Runes);
    }

    [Fact]
    public void Protection_can_be_bought_again_when_it_has_ended()
    {
        // The timestamp is in milliseconds and lies 30 seconds ahead of the player's clock;
        // Pass(30) below uses that up.
        _tourist.Change(player => player.Arena.Shared.ProtectionTimestamp = player.Now + (30 * TimeModel.SecondsToMsLong));
        ShopView.OpenArenaShop();
        _tourist.WaitFor<ShopView>();
        _tourist.ScrollTo(_tourist.Card("arena_protection"));
        Assert.Contains("Truce for", Read());

        _tourist.Pass(30);
        Assert.DoesNotContain("Truce for", Read());
        _tourist.Choose("arena_protection");
        _tourist.WaitForPopup<ArenaProtectionUpsellPopupHandler>();
        _tourist.Back();
        _tourist.Tap(_tourist.Card("arena_protection").GetComponentInChildren<MiscCardUI>()!);
        _tourist.WaitForPopup<ArenaProtectionUpsellPopupHandler>();

        // Looks the card up again at each call, so that a card rebuilt in the meantime is read in
        // its present state.
        string Read() => Village.VillageGame.Read(_tourist.Card("arena_protection").GameObject);
    }

    [Fact]
    public void The_price_of_a_wait_falls_in_sight_and_goes_with_its_end()
    {
        _tourist.Change(static player => player.Village.StartUpgrade(BuildingType.Fishery));
        // The Fishery is already being upgraded, so the button of the Meadery's popup leads to
        // paying for that wait and not to a second upgrade.
        BuildingUtil.ShowUpgradePopup(BuildingType.Meadery, null);
        _tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        _tourist.Tap("button");
        var price = _tourist.WaitForPopup<SpeedUpPopupHandler>().Price();
        var wait = BuildingUtil.GetUpgradeTimeLeft(BuildingType.Fishery);

        _tourist.Leap(TimeSpan.FromMilliseconds(wait / 2));
        _tourist.Until(() => _tourist.Shows("wait", text => text.EndsWith(StringUtil.GetDurationString(BuildingUtil.GetUpgradeTimeLeft(BuildingType.Fishery) / TimeModel.SecondsToMsLong), StringComparison.Ordinal)));
        // The cost is computed anew at each poll, as it can fall between two looks. It must lie
        // above 0 and below the first price, and the button must end in that same number.
        _tourist.Until(() => BuildingUtil.GetSpeedUpCost(BuildingType.Fishery) is > 0 and var now
            && now < price && _tourist.Shows("button", text => text.EndsWith($">{now}", StringComparison.Ordinal)));

        // The second half ends the wait. The speed-up popup then gives way to the Meadery's
        // upgrade popup, with no error shown and no rune spent.
        _tourist.Leap(TimeSpan.FromMilliseconds(wait / 2));
        _tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), popup => popup.IsOpen);
        Assert.Equal(5000, Runes);
    }

    [Fact]
    public void The_next_gift_from_afar_comes_nearer_in_sight_and_can_be_taken_as_soon_as_it_is_there()
    {
        var wait = TimeSpan.FromMinutes(30);
        ApplicationFacade.GetManager<Navigation.KelvarNavigationManager>().ShowPopup<GiftWallPopupHandler>(out var popup);
        popup.Visit = new() { Runes = 3, NextGiftTime = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp + (long)wait.TotalMilliseconds };
        _tourist.WaitForPopup<GiftWallPopupHandler>();
        // 29m is accepted too, as a moment may pass while the popup opens.
        Assert.Matches("(30|29)m", _tourist.Read("button"));

        _tourist.Leap(wait / 2);
        // Half of the 30 minutes leaves 15 less the moments already gone, which reads as 14m.
        _tourist.Until(() => _tourist.Shows("button", "14m"));

        _tourist.Leap(wait / 2);
        _tourist.Until(() => _tourist.Shows("button", "Collect"));
    }

    [Fact]
    public void Nobody_is_offered_runes_for_a_wait_that_is_over()
    {
        _tourist.Change(static player =>
        {
            player.Village.StartUpgrade(BuildingType.Fishery);
            // Without runes, asking for the speed-up brings the upsell popup instead.
            player.Wallet[ResourceType.Rune] = 0;
        });
        BuildingUtil.ShowSpeedUpPopup(BuildingType.Fishery);
        _tourist.WaitForPopup<UpsellPopupHandler>();

        _tourist.Leap(TimeSpan.FromMilliseconds(BuildingUtil.GetUpgradeTimeLeft(BuildingType.Fishery)));
        // Holds when another popup has taken its place and also when none is left, since null is
        // not an UpsellPopupHandler.
        _tourist.Until(static () => Tourist.Screen.CurrentPopup?.CurrentHandler is not UpsellPopupHandler);
    }
}
