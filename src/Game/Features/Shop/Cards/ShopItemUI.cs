using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of something that the shop sells. It never buys by itself.</summary>
public abstract class ShopItemUI : Component
{
    /// <summary>What a press does.</summary>
    public Action? BuyAction { get; set; }

    protected Offer? Offer { get; set; }

    protected RewardCardSet Cards { get; } = new();

    protected static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>Tells the shop that the player wants an offer.</summary>
    public static void Buy(Offer offer, PurchaseEntryPoint entryPoint, Offer? parentOffer = null) =>
        ApplicationFacade.GetEventBus<ShopEventBus>().BuyOffer.Invoke(offer.Id!, parentOffer?.Id, TypeOf(offer) == IapType.dollar_pack, entryPoint);

    public static IapType TypeOf(Offer? offer) => offer == null ? IapType.Invalid : offer.Price?.Currency == Currency.RealCash ? IapType.dollar_pack : IapType.rune_pack;

    /// <summary>Nobody has missed what he has taken himself, for nothing.</summary>
    public static string GetSoldOutKey(bool isFree) => isFree ? "market_gift_taken" : "market_arena_item_sold_out";

    public virtual string GetOfferId() => Offer?.Id ?? "";

    public virtual IapType GetIapType() => TypeOf(Offer);

    /// <summary>Gives back what it has borrowed. Its owner calls this before the card goes.</summary>
    public virtual void Clear() => Cards.Release();

    public virtual void OnButtonPressed()
    {
        if (!ApplicationFacade.GetModel<ShopModel>().IsHarnessed)
        {
            BuyAction?.Invoke();
        }
    }

    /// <param name="refreshRuneShop">Runs after the player was offered a membership instead.</param>
    public void SetupBuyAction(Offer shownOffer, Action? refreshRuneShop, PurchaseEntryPoint entryPoint = PurchaseEntryPoint.RuneShop) => BuyAction = () =>
    {
        if (ShopUtil.IsSoldOut(shownOffer))
        {
            TellSoldOut(ShopUtil.IsFree(shownOffer));
        }
        else if (shownOffer.IsVip() && !ShopUtil.IsMember)
        {
            OfferMembership(refreshRuneShop);
        }
        else if (shownOffer.IsOfferwall)
        {
            ApplicationFacade.GetManager<TapjoyManager>().ShowContent(shownOffer.Rewards!);
        }
        else
        {
            Buy(shownOffer, entryPoint);
        }
    };

    protected static void Tell(string key) => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Social.Localization.Get(key));

    protected static void TellSoldOut(bool isFree = false) => Tell(GetSoldOutKey(isFree));

    protected static void OfferMembership(Action? afterwards) =>
        ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.Store, afterwards);
}
