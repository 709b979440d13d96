/*
 * Shows an offer of a shop section, and sets it against the regular offer when it stands in for
 * one. SetOffer fills the common face first and then lays special states over it: sold out,
 * bargain, cooldown and sale timer. Later steps overwrite what earlier ones wrote, so their order
 * matters. BuyAction is not set here; until the owner sets it, for instance through
 * SetupBuyAction, a press does nothing.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of an offer of a section, or of the sale that stands in its place.</summary>
public sealed partial class ShopItemNormalUI : ShopItemUI
{
    [Authored] private ShopCardFace _face;
    [Authored] private Picture _image;
    [Authored] private Label _offerAmountText;
    [Authored] private Label _oldAmountText;
    [Authored] private Label _crossedCostField;
    [Authored] private Label _bargainCostField;
    [Authored] private Label _discountPercText;
    [Authored] private Label _extraAmountPercText;

    /// <summary>Where the amount moves when the old one stands beside it.</summary>
    [Authored] private RectTransform _bargainAmountAnchor;

    [Authored] private Color _bargainColor;

    /// <param name="regularOffer">The one whose place it takes. It lends what the offer lacks of title and art.</param>
    /// <param name="whenOver">What becomes of the card when its sale ends, or when it can be had again.</param>
    public void SetOffer(Offer offer, ArtTemplateContext context, Offer? regularOffer, Action whenOver)
    {
        // Has to be first: ShowArt and SetOverridenOffer read the property and not the parameter.
        Offer = offer;
        var isSoldOut = ShopUtil.IsSoldOut(offer);
        // Art and title are borrowed separately, so an offer with its own title but no art takes
        // only the art of the regular one.
        var window = ShowArt(string.IsNullOrEmpty(offer.Art) ? regularOffer?.Art : offer.Art, context);
        var title = ShopUtil.GetSpecialOfferTitle(string.IsNullOrEmpty(offer.TitleId) ? regularOffer ?? offer : offer);
        _face.SetLook(title, window, offer.IsVip(), isSoldOut, ShopUtil.IsFree(offer));
        _face.SetPrice(ShopUtil.GetPriceText(offer));
        _face.SetPayable(ShopUtil.CanPay(offer.Price));
        _face.SetOfferCount(isSoldOut ? "" : ShopUtil.GetOfferCountText(offer));
        // A draw that is still closed wins over the best-value tag, because the face has a single
        // tag.
        _face.SetTag(GetClosedDraw(offer) is { } draw ? Localization.Format("shop_usable_from", draw.LevelLock)
            : ((Tag)offer.Tag).HasFlag(Tag.BestValue) ? Localization.Get("shop_best_value") : "");
        _face.OnTouch(GetDetails(offer));
        _offerAmountText.Text = Group(ShopUtil.GetAmountText(offer.Rewards));
        // Sold out goes before the bargain: a faded card shows no crossed-out price and no bonus.
        if (isSoldOut)
        {
            _face.Fade();
        }
        else if (regularOffer != null)
        {
            SetOverridenOffer(regularOffer);
        }

        // The difference is in milliseconds and the face wants seconds, so 90,000 left become 90.
        if (isSoldOut && offer.HasCooldown)
        {
            _face.SetWaiting((ShopUtil.GetResetTime(offer) - Now) * TimeModel.MsToSeconds, whenOver, Localization.Get(ShopUtil.IsFree(offer) ? "shop_free_again_in" : "shop_resets_in"));
        }

        // The sale is looked up by the id of the offer shown, and one whose time has run out gets
        // no timer.
        if (ShopUtil.GetBannerableOffer(offer.Id) is { } sale && ShopUtil.GetSecondsLeft(sale) is > 0 and var seconds)
        {
            _face.SetTagTime(seconds, whenOver, Localization.Get("global_shop_offer_ends_timer_banner"));
        }
    }

    protected override void OnCreated() => _face.OnPress(OnButtonPressed);

    /// <summary>Sets the thousands apart.</summary>
    private static string Group(string amount) =>
        int.TryParse(amount, out var number) ? Numbers.Write(number) : amount;

    /// <summary>The one that takes what is sold here, while the player's level keeps it closed.</summary>
    private static Gacha? GetClosedDraw(Offer offer) =>
        GetOnlyResource(offer) is { } only && ApplicationFacade.GetModel<ShopModel>() is var shop && shop.FindDrawFor(only) is { } draw && !shop.IsOpen(draw) ? draw : null;

    private static Action? GetDetails(Offer offer) =>
        GetOnlyResource(offer) is { } only ? () => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(only, false) : null;

    /// <summary>
    /// Gives a result only for exactly one kind of resource. None, or two and more, give null, and
    /// then the card has neither resource details nor a closed-draw tag.
    /// </summary>
    private static ResourceType? GetOnlyResource(Offer offer) =>
        RewardsDatabase.Get().GetCertainResources(RewardsDatabase.Get().GetEntity(offer.Rewards)).Keys.ToList() is [var only] ? only : null;

    /// <summary>
    /// The parent is switched on along with the text, as it holds whatever surrounds the label.
    /// </summary>
    private static void ShowWithParent(Label label, string text) => (label.Text, label.Transform.Parent!.GameObject.Active) = (text, true);

    /// <returns>The kind of window that goes with it.</returns>
    private string ShowArt(string? art, ArtTemplateContext context)
    {
        // A template takes precedence over a flat picture. If there is no entry for the art, or
        // its template does not load, the picture below is tried.
        if (AssetDatabase.ShopItemTemplateAsset.GetResourceTemplateInfo(art) is { } info && info.Template.LoadSync() is { } template)
        {
            var variant = ShopUtil.OfferIsAPromotion(Offer!) ? ArtTemplateVariant.Promo : ArtTemplateVariant.Normal;
            template.Instantiate(_face.Goods).GetComponentInChildren<GenericArtTemplate>()?.SetupTemplate(new(variant, context));
            return info.SubVariant;
        }

        _image.Art = AssetDatabase.ShopImages.GetImage(art ?? "")?.LoadSync();
        // Without a picture the object is hidden, so that no empty image is drawn.
        _image.GameObject.Active = _image.Art != null;
        return "";
    }

    private void SetOverridenOffer(Offer regularOffer)
    {
        // When the comparison gives null, neither case applies and the card keeps its plain price
        // and amount.
        switch (Bargain.Between(regularOffer, Offer!))
        {
            case { IsDiscount: true } discount:
                ShowWithParent(_discountPercText, discount.Text);
                ShowWithParent(_crossedCostField, ShopUtil.GetPriceText(regularOffer));
                _bargainCostField.Text = ShopUtil.GetPriceText(Offer!);
                // The new price now stands in the bargain field, so the face's own price is
                // emptied. This relies on SetOffer having called SetPrice earlier.
                _face.SetPrice("");
                break;
            // Any bargain that is not a discount: the price stays, while the old amount appears
            // and the new one moves aside in another colour.
            case { } bonus:
                ShowWithParent(_extraAmountPercText, bonus.Text);
                ShowWithParent(_oldAmountText, Group(ShopUtil.GetAmountText(regularOffer.Rewards)));
                (_offerAmountText.Transform.AnchoredPosition, _offerAmountText.Color) = (_bargainAmountAnchor.AnchoredPosition, _bargainColor);
                break;
        }
    }
}
