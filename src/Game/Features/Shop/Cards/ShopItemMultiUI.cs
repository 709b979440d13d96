/*
 * Shows one member of a multi-offer and decides what its button does. SetOffer works out two
 * states from the parent offer, bought and locked, and nearly all that the card shows follows from
 * them. The choice of buy action is made there too, so InterstitialItemModel has to be set
 * beforehand.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The card of one member of a multi-offer: to be had, still locked, or bought.</summary>
public sealed partial class ShopItemMultiUI : ShopItemUI
{
    private const string LockSprite = "<sprite=10>";

    [Authored] private Label _titleText;
    [Authored] private Picture _frame;
    [Authored] private Picture _window;

    /// <summary>Bronze, silver and gold.</summary>
    [Authored] private Sprite[] _frames = [];

    [Authored] private Sprite[] _windows = [];
    [Authored] private ShopBannerResourceLayout _resourceLayout;
    [Authored] private Label _offersLeft;
    [Authored] private Picture _buyButton;
    [Authored] private ButtonFaceBlock _buttonFace;
    [Authored] private Sprite _blockedButton;
    [Authored] private Label _buttonText;
    [Authored] private GameObject _purchasedCheckMark;
    [Authored] private GameObject _dimmedPanel;

    /// <summary>The interstitial in which it stands, if any.</summary>
    public InterstitialItemModel? InterstitialItemModel { get; set; }

    public void SetOffer(Offer offer, Offer parentOffer, PurchaseEntryPoint entryPoint)
    {
        Offer = offer;
        _titleText.Text = ShopUtil.GetSpecialOfferTitle(offer);
        // A locked member gets the last frame, the others the one of their place in the parent:
        // with three frames, places 0, 1 and 5 give 0, 1 and 2. The offer must be in the parent's
        // SubOffers, and _windows needs as many entries as _frames, since both use this rank.
        var rank = Math.Min(offer.Locked ? int.MaxValue : parentOffer.SubOffers!.IndexOf(offer), _frames.Length - 1);
        (_frame.Art, _window.Art) = (_frames[rank], _windows[rank]);
        _resourceLayout.SetupRewards(RewardsDatabase.Get().FlattenRewards(offer.Rewards), Cards);

        var remaining = ShopUtil.GetRemainingPurchaseCount(offer, parentOffer);
        // The Locked flag itself stays set. The lock falls when the parent's unlocked offers have
        // been bought, yet the frame above goes by the flag alone and does not change.
        var (isBought, isLocked) = (remaining < 1, offer.Locked && !ShopUtil.DidBuyAllUnlockedOffers(parentOffer));
        _offersLeft.Text = offer.HasPurchaseLimit && !isBought ? ShopUtil.GetRemainingOfferText(remaining) : "";
        _purchasedCheckMark.Active = isBought;
        _buyButton.GameObject.Active = !isBought;
        _dimmedPanel.Active = isBought || isLocked;
        _buttonText.Text = (isLocked ? LockSprite : "") + ShopUtil.GetPriceText(offer);
        _buttonFace.ShowPayable(ShopUtil.CanPay(offer.Price));
        if (isLocked)
        {
            _buyButton.Art = _blockedButton;
        }

        // The lock is asked first, so that a locked member only gives a notice, even inside an
        // interstitial.
        BuyAction = isLocked ? static () => Tell("global_shop_offer_locked")
            : InterstitialItemModel is { } interstitial
                ? () => InterstitialImplementation.BuyOffer(interstitial, canBuyAgain: true, GetIapType() == IapType.dollar_pack, offer.Id!, parentOffer.Id)
            : () => Buy(offer, entryPoint, parentOffer);
    }
}
