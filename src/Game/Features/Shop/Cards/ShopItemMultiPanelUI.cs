/*
 * Fills a panel from a multi-offer event: title and picture first, then a card for each member,
 * then the button for the whole. AddMembers is static and takes its root from outside, so the same
 * cards can be laid out without this panel. Each card buys its own member with the panel's offer
 * as parent, while the BuyAction set here buys the panel's offer itself.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>The panel of a multi-offer: its members side by side, and the price for all at once.</summary>
public sealed partial class ShopItemMultiPanelUI : ShopItemUI
{
    [Authored] private Label _titleField;
    [Authored] private Picture _image;
    [Authored] private GameObject _buyAllButton;
    [Authored] private ButtonFaceBlock _buttonFace;
    [Authored] private Label _buttonText;

    [Authored] public RectTransform Root { get; set; }

    [Authored] public Button CloseButton { get; set; }

    /// <summary>Leaves out the members for which there is no template.</summary>
    public static void AddMembers(Offer panel, RectTransform root, SpecialOfferTemplates templates, PurchaseEntryPoint entryPoint, InterstitialItemModel? interstitial)
    {
        foreach (var member in panel.SubOffers ?? [])
        {
            if (templates.GetMultiTemplate(member.RewardCount)?.ItemTemplate?.Instantiate(root).GetComponent<ShopItemMultiUI>() is { } card)
            {
                // Must come before SetOffer, which looks at this model once, when it chooses the
                // card's buy action.
                card.InterstitialItemModel = interstitial;
                card.SetOffer(member, panel, entryPoint);
            }
        }
    }

    public void SetOffer(MultiOfferBannerableEvent multiEvent, PurchaseEntryPoint entryPoint, SpecialOfferTemplates templates, InterstitialItemModel? interstitial = null)
    {
        var panel = Offer = multiEvent.Offer;
        _titleField.Text = ShopUtil.GetSpecialOfferTitle(panel);
        multiEvent.LoadImage(_image, GameObject);
        AddMembers(panel, Root, templates, entryPoint, interstitial);

        // One member without purchases left is enough to hide the button: with counts of 1, 1 and
        // 0 it is gone, though two members can still be bought singly.
        _buyAllButton.Active = multiEvent.Event.MultiOfferObject is { CanBuyAll: true }
            && panel.SubOffers!.TrueForAll(member => ShopUtil.GetRemainingPurchaseCount(member, panel) > 0);
        _buttonText.Text = $"{Localization.Get("global_shop_buy_all")}: {ShopUtil.GetPriceText(panel)}";
        _buttonFace.ShowPayable(ShopUtil.CanPay(panel.Price));
        BuyAction = () => Buy(panel, entryPoint);
    }
}
