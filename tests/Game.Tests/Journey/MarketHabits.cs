/*
 * Spends the player's runes, tokens and savings in the market by tapping through the shop with a
 * Robot. The draw methods hand a rule to DrawAll, which lists the gachas on show that fit it, goes
 * home before each one, enters it and pulls until the rule says no. The draft box, the meter and
 * the store offers have paths of their own. The models are asked before the first tap, and the
 * result tells whether something came of it.
 */
using Kelvar.Data;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>How the player draws dragons, and what else the market has for runes.</summary>
internal static class MarketHabits
{
    private static PlayerModel Player => Robot.Player;

    private static int Runes => Player.GetResourceAmount(ResourceType.Rune);

    private static bool HasRoom => Player.Dragons.Count < Player.GetRosterCapacity();

    private static List<IGacha> OnShow => ApplicationFacade.GetModel<ShopModel>().GetDisplayableGachas(order: true);

    /// <summary>Draws what is free or paid for by tokens, and saves the runes for the royal draw.</summary>
    public static bool Draw(Robot robot) => DrawAll(robot, static (draw, price) =>
        price.Currency is Currency.Free or Currency.Token || (draw.Type == GachaType.Epic && Runes >= price.Amount));

    /// <summary>Tries each of the other draws once.</summary>
    public static bool DrawColour(Robot robot) => DrawAll(robot, (draw, price) =>
        draw.Type == GachaType.Color && price.Currency == Currency.HardCash && Runes >= price.Amount && robot.IsNew(draw.Type));

    /// <summary>
    /// IsNew stands last because asking it uses up the deed, so a player short of runes may come
    /// back later. The key is one word for all trust draws, so only one of them is pulled in the
    /// robot's life.
    /// </summary>
    public static bool DrawTrust(Robot robot) => DrawAll(robot, (draw, price) =>
        draw.IsGachaTrustEvent && price.Currency == Currency.HardCash && Runes >= price.Amount && robot.IsNew("trust"));

    public static bool OpenBox(Robot robot)
    {
        var box = HasRoom ? OnShow.OfType<DraftBoxModel>().FirstOrDefault(static box => box.State.FreePullsCount > 0 || Runes >= box.GetBuyPrice()) : null;
        // The deed is spent before Enter is tried, so a box that can't be reached is not tried
        // again.
        var draws = box != null && robot.IsNew("box") && Enter(robot, box) && robot.TryTap("draft");
        // After the tap on "draft", only a popup without a reachable button makes this false.
        return draws && (robot.Agree() || Tourist.Screen.CurrentPopup == null);
    }

    public static bool ClaimMeter(Robot robot) =>
        ApplicationFacade.GetModel<DraftsModel>().IsDraftMeterClaimable() && robot.TryTap("ZazAvadadBottomBar/shop") && robot.TryTapInList("meter/claim");

    /// <summary>Buys what the stores have for coins and fish, and keeps as much for the village.</summary>
    public static bool SpendSavings(Robot robot)
    {
        var wanted = ApplicationFacade.GetModel<ShopModel>().Sections.SelectMany(static section => section.Offers ?? []).Where(IsWanted).Select(static offer => offer.Id).ToList();
        // Exists stops at the first offer bought; a card that is missing or can't be tapped leads
        // on to the next id.
        return wanted.Count > 0 && robot.TryTap("runes/more") && wanted.Exists(id =>
            robot.Tourist.FindAll<ShopItemUI>().Find(card => card.GetOfferId() == id) is { } card && robot.TryTapInList(card, "buy") && robot.Agree());

        // A price of 100 coins needs 200 in store, so that 100 remain.
        static bool IsWanted(Offer offer) => !ShopUtil.IsSoldOut(offer)
            && offer.Price is { Currency: Currency.SoftCash or Currency.Fish } price && Savings(price.Currency) >= 2 * price.Amount;

        static int Savings(Currency currency) => Player.GetResourceAmount(currency == Currency.Fish ? ResourceType.Fish : ResourceType.Coin);
    }

    private static bool DrawAll(Robot robot, Func<Gacha, Price, bool> isWanted)
    {
        var hasDrawn = false;
        foreach (var draw in OnShow.OfType<Gacha>().Where(IsWanted).ToList())
        {
            robot.GoHome();
            if (!Enter(robot, draw))
            {
                continue;
            }

            hasDrawn |= robot.TryTap("GachaView/video");
            robot.GetFree();
            // The first pull is made without asking again: a rule with IsNew already said yes
            // while the list was built, and would now say no. That same no ends the loop after one
            // pull.
            do
            {
                hasDrawn |= robot.TryTap("GachaView/single");
                robot.Agree();
                robot.GetFree();
            }
            while (IsWanted(draw));
        }

        return hasDrawn;

        bool IsWanted(Gacha draw) => HasRoom && !robot.IsTired && ShopUtil.TryGetActualGachaPrice(draw, timeTen: false, out var price) && isWanted(draw, price);
    }

    private static bool Enter(Robot robot, IGacha draw)
    {
        robot.TryTap("ZazAvadadBottomBar/shop");
        robot.GetFree();
        return robot.TryTapInList(draw.Id!);
    }
}
