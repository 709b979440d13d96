/*
 * Shows a directly sold chest and decides what a press on it leads to. SetOffer keeps the chest
 * and the entry point in fields, which the callbacks wired in OnCreated read when they run, so a
 * later SetOffer needs no new wiring. The button goes through the inherited press handling, while
 * a touch elsewhere on the card opens the list of contents.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of a chest that is bought outright.</summary>
public sealed partial class ShopItemChestUI : ShopItemUI
{
    [Authored] private ShopCardFace _face;
    [Authored] private ChestMfx _chestAnchor;

    /// <summary>
    /// Starts as an empty chest, so that it can be read before SetOffer without a null check.
    /// </summary>
    private DirectChestData _directChestData = new();
    private PurchaseEntryPoint _entryPoint;

    /// <summary>
    /// Worked out at each read, so BuyChest judges by the state at the press, not by what was
    /// drawn.
    /// </summary>
    private bool IsSoldOut => ShopUtil.IsSoldOut(_directChestData);

    /// <param name="refreshRuneShop">Runs after the player was offered a membership instead.</param>
    public void SetOffer(DirectChestData directChest, PurchaseEntryPoint entryPoint, Action? refreshRuneShop)
    {
        // Comes first because IsSoldOut, used further down, reads this field.
        _directChestData = directChest;
        _entryPoint = entryPoint;
        BuyAction = () => BuyChest(refreshRuneShop);
        var remaining = ShopUtil.GetRemainingPurchaseCount(directChest);
        var cost = ApplicationFacade.GetModel<ShopModel>().GetChestCost(directChest);
        _face.SetLook(ShopUtil.GetChestTitle(directChest), "chests", directChest.IsVip, IsSoldOut);
        _face.SetPrice(Numbers.Write($"{FontUtil.GetButtonFontStringFromResourceType(directChest.CostResourceType)}{cost}"));
        // A balance equal to the cost is enough: 50 pays for 50.
        _face.SetPayable(ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(directChest.CostResourceType) >= cost);
        _face.SetOfferCount(remaining > 0 ? ShopUtil.GetRemainingOfferText(remaining) : "");
        // A chest without an entry counts as new too, just like one whose entry isn't marked as
        // seen.
        _face.SetTag(ShopUtil.FindEntry(directChest) is { Seen: true } ? "" : Localization.Get("global_new"));
        _chestAnchor.ShowChest(directChest.Id);
        _chestAnchor.SetButtonActive(false);
        if (IsSoldOut)
        {
            _chestAnchor.PlayAnimation("Still");
            _face.Fade();
        }
    }

    public void PlayFlameEffectIfNeeded()
    {
        if (!_directChestData.IsAlwaysVisible)
        {
            _face.PlayFlameEffect();
        }
    }

    public override string GetOfferId() => _directChestData.Id!;

    public override IapType GetIapType() => IapType.chest_pack;

    protected override void OnCreated()
    {
        _face.OnPress(OnButtonPressed);
        _face.OnLookInside(TellContents);
    }

    private void TellContents()
    {
        // Opens the tooltip and also reports the look as a click, with the place from which the
        // player came.
        ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDirectChestTooltip.Invoke(GetOfferId(), _directChestData.Rewards!);
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().InAppClicks.Invoke(_entryPoint, GetOfferId(), nameof(IapType.chest_pack));
    }

    /// <summary>
    /// The order decides which answer the player gets. A sold-out chest says so even to those
    /// without membership. A VIP chest then needs the unlocked feature before membership is
    /// offered, and refreshRuneShop is passed on only in that case. Other chests skip both VIP
    /// checks.
    /// </summary>
    private void BuyChest(Action? refreshRuneShop)
    {
        if (IsSoldOut)
        {
            TellSoldOut();
        }
        else if (_directChestData.IsVip && !ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Subscription))
        {
            VipBuildingLockedPopupHandler.Show();
        }
        else if (_directChestData.IsVip && !ShopUtil.IsMember)
        {
            OfferMembership(refreshRuneShop);
        }
        else
        {
            // Only announces the wish to buy. The purchase is left to whoever listens to the
            // event.
            ApplicationFacade.GetEventBus<ShopEventBus>().BuyChest.Invoke(GetOfferId(), _entryPoint);
        }
    }
}
