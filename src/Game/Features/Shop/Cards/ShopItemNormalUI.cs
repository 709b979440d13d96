using Kelvar.Data;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>The card of an offer of a section, or of the sale that stands in its place.</summary>
public sealed partial class ShopItemNormalUI : ShopItemUI, IHasTimer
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

    private IBannerableOffer? _sale;
    private long? _resetTime;

    /// <param name="regularOffer">The one whose place it takes. It lends what the offer lacks of title and art.</param>
    public void SetOffer(Offer offer, ArtTemplateContext context, Offer? regularOffer = null)
    {
        (Offer, _sale) = (offer, ShopUtil.GetBannerableOffer(offer.Id));
        var isSoldOut = ShopUtil.IsSoldOut(offer);
        _resetTime = isSoldOut && offer.HasCooldown ? ShopUtil.GetResetTime(offer) : null;
        var window = ShowArt(string.IsNullOrEmpty(offer.Art) ? regularOffer?.Art : offer.Art, context);
        _face.SetLook(ShopUtil.GetSpecialOfferTitle(string.IsNullOrEmpty(offer.TitleId) ? regularOffer ?? offer : offer), window, offer.IsVip(), isSoldOut);
        _face.SetPrice(ShopUtil.GetPriceText(offer));
        _face.SetOfferCount(isSoldOut ? "" : ShopUtil.GetOfferCountText(offer));
        _face.SetTag(((Tag)offer.Tag).HasFlag(Tag.BestValue) ? Localization.Get("shop_best_value") : "");
        _offerAmountText.Text = Group(ShopUtil.GetAmountText(offer.Rewards));
        if (isSoldOut)
        {
            _face.Fade();
        }
        else if (regularOffer != null)
        {
            SetOverridenOffer(regularOffer);
        }

        UpdateTimers();
    }

    public override void UpdateTimers()
    {
        if (_resetTime is { } time)
        {
            _face.SetWaiting(Localization.Format("shop_resets_in", TimeModel.GetFormattedMillisecondsTime(Math.Max(time - Now, 0))));
        }

        if (_sale != null)
        {
            OfferTimerUtil.UpdateOfferTimer(_sale, this);
        }
    }

    public void SetTimerText(string text) => _face.SetTag(Localization.Format("global_shop_offer_ends_timer_banner", text));

    protected override void OnCreated() => _face.OnPress(OnButtonPressed);

    /// <summary>Sets the thousands apart.</summary>
    private static string Group(string amount) =>
        int.TryParse(amount, out var number) ? number.ToString("#,0", System.Globalization.CultureInfo.InvariantCulture).Replace(",", Localization.Get("shop_thousands")) : amount;

    private static void ShowWithParent(Label label, string text) => (label.Text, label.Transform.Parent!.GameObject.Active) = (text, true);

    /// <returns>The kind of window that goes with it.</returns>
    private string ShowArt(string? art, ArtTemplateContext context)
    {
        if (AssetDatabase.ShopItemTemplateAsset.GetResourceTemplateInfo(art) is { } info && info.Template.LoadSync() is { } template)
        {
            var variant = ShopUtil.OfferIsAPromotion(Offer!) ? ArtTemplateVariant.Promo : ArtTemplateVariant.Normal;
            template.Instantiate(_face.Goods).GetComponentInChildren<GenericArtTemplate>()?.SetupTemplate(new(variant, context));
            return info.SubVariant;
        }

        _image.Art = AssetDatabase.ShopImages.GetImage(art ?? "")?.LoadSync();
        _image.GameObject.Active = _image.Art != null;
        return "";
    }

    private void SetOverridenOffer(Offer regularOffer)
    {
        switch (Bargain.Between(regularOffer, Offer!))
        {
            case { IsDiscount: true } discount:
                ShowWithParent(_discountPercText, discount.Text);
                ShowWithParent(_crossedCostField, ShopUtil.GetPriceText(regularOffer));
                _bargainCostField.Text = ShopUtil.GetPriceText(Offer!);
                _face.SetPrice("");
                break;
            case { } bonus:
                ShowWithParent(_extraAmountPercText, bonus.Text);
                ShowWithParent(_oldAmountText, Group(ShopUtil.GetAmountText(regularOffer.Rewards)));
                (_offerAmountText.Transform.AnchoredPosition, _offerAmountText.Color) = (_bargainAmountAnchor.AnchoredPosition, _bargainColor);
                break;
        }
    }
}
