/*
 * Opens the rune shop in a beginner's game three times and expects "refresh" to be missing before
 * any purchase and after one wooden chest, but there after five.
 */
using Kelvar.Navigation;

namespace Kelvar.Game.Tests.Shop;

public sealed class NewcomerShopTests
{
    [Fact]
    public void Nobody_is_asked_for_runes_to_get_the_chest_that_he_has_before_his_eyes()
    {
        using var tourist = new Tourist("beginner");
        tourist.Arrive();
        Assert.False(OffersNewChests());

        tourist.Back();
        tourist.WaitFor<HomeView>();
        tourist.Change(static player => player.Shop.Chests.Buy("chest_wood"));
        Assert.False(OffersNewChests());

        tourist.Back();
        tourist.WaitFor<HomeView>();
        // Four on top of the one above make five; where between two and five it starts stays open.
        tourist.Change(static player => Enumerable.Range(0, 4).ToList().ForEach(_ => player.Shop.Chests.Buy("chest_wood")));
        Assert.True(OffersNewChests());

        bool OffersNewChests()
        {
            ShopView.OpenRuneShop(scrollToRunesSection: false);
            tourist.WaitFor<ShopView>();
            return tourist.FindAll("refresh").Count > 0;
        }
    }
}
