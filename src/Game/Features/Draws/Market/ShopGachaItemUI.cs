/*
 * Fills one card of the market from an IGacha, which is either a draw or a DraftBoxModel, and
 * keeps it current. SetGacha has to come first: it stores the draw that the other methods read,
 * sets what stays the same, and ends in UpdateTimers. UpdateTimers can then be called again and
 * again to renew price, banners and times, and its result tells the owner when the card has run
 * out. Presses go to the action given to SetGacha, while the info button opens a popup that fits
 * the kind of card.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of a draw or a draft box: what it is, what it costs, and how long it lasts.</summary>
public sealed partial class ShopGachaItemUI : Component
{
    private const string IsFree = "free";

    [Authored] private Button _button;
    [Authored] private GameObject _infoButton;
    [Authored] private Picture _gachaImage;
    [Authored] private Picture _background;
    [Authored] private Picture _glow;
    [Authored] private GameObject _goldFrame;
    [Authored] private Label _titleField;
    [Authored] private Label _gachaDescription;
    [Authored] private GameObject _freeBanner;
    [Authored] private Label _freeText;
    [Authored] private Picture _tokenImage;
    [Authored] private GameObject _videoIcon;
    [Authored] private Label _price;
    [Authored] private Label _timerText;
    [Authored] private GameObject _trustIcon;
    [Authored] private Label _trustBoostTimerText;
    [Authored] private GameObject _draftBoxBanner;
    [Authored] private Label _boxesLeft;
    [Authored] private DraftBoxTopReward _draftBoxTopReward;
    [Authored] private GameObject _box;
    [Authored] private GameObject _nest;
    [Authored] private GameObject _cushion;
    [Authored] private Picture _egg;
    [Authored, AnimationNeeds(Parameters = [IsFree])] private Animator _eggMotion;
    [Authored] private Sprite _plainEgg;
    /// <summary>
    /// For epic draws, whatever they promote. The plain egg is for other draws whose promoted
    /// dragons are none, unknown, or of more than one class.
    /// </summary>
    [Authored] private Sprite _royalEgg;

    /// <summary>In the order of the classes of dragons.</summary>
    [Authored] private Sprite[] _colourEggs = [];

    /// <summary>
    /// Null until SetGacha has run, so GachaId, UpdateTimers and the button handlers must not be
    /// used before.
    /// </summary>
    private IGacha _gacha = null!;
    private Action<IGacha>? _buttonPressedAction;

    public string GachaId => _gacha.Id!;

    /// <param name="buttonPressedAction">None for a card that can't be pressed.</param>
    public void SetGacha(IGacha gacha, Action<IGacha>? buttonPressedAction)
    {
        // Both fields are set before anything else, because ColorOf, ChooseEgg and UpdateTimers
        // read them.
        _gacha = gacha;
        _buttonPressedAction = buttonPressedAction;
        _button.Interactable = buttonPressedAction != null;
        (_titleField.Text, _gachaDescription.Text) = (Localization.Get(gacha.Title!), Localization.Get(gacha.Description!));
        (_background.Color, _glow.Color) = (ColorOf(gacha.BackgroundColor, "Bg"), ColorOf(gacha.GlowColor, "Glow"));
        if (ShopUtil.GetArtPath(gacha) is { } art)
        {
            GameObject.GetOrAddComponent<CdnTextureLoader>().LoadTexture(_gachaImage, art, replaceRequired: gacha.Type != GachaType.Event);
        }

        // Null for an ordinary draw. The rest of the method tells the two kinds of card apart by
        // this.
        var box = gacha as DraftBoxModel;
        _box.Active = _draftBoxBanner.Active = _draftBoxTopReward.GameObject.Active = box != null;
        (_trustIcon.Active, _infoButton.Active) = (gacha.IsGachaTrustEvent, gacha.IsGachaTrustEvent || box != null);
        // Set before the nest and the cushion, which read it back: a draw with a gold frame lies
        // on the cushion, another in the nest, and a box uses neither.
        _goldFrame.Active = gacha.Type is GachaType.Epic or GachaType.Event;
        (_nest.Active, _cushion.Active) = (box == null && !_goldFrame.Active, box == null && _goldFrame.Active);
        (_egg.GameObject.Active, _egg.Art) = (box == null, ChooseEgg());
        // Only the picture is chosen here. Whether it shows is decided in UpdateTimers by the
        // currency.
        _tokenImage.Art = ShopUtil.GetTokenIconForGacha(gacha.Type);
        if (box != null)
        {
            _boxesLeft.Text = box.GetPullsText();
            _draftBoxTopReward.SetImage(box.GetTopRewardId());
        }

        UpdateTimers();
    }

    /// <summary>Leaves out what the screen of the box shows anyway.</summary>
    public void HideDraftBoxBanner() => _draftBoxBanner.Active = _draftBoxTopReward.GameObject.Active = false;

    /// <returns>Whether its time is over.</returns>
    public bool UpdateTimers()
    {
        // Stays null for a draft box and for a draw without a usable price, so neither counts as
        // free below.
        var currency = _gacha is Gacha draw && ShopUtil.TryGetActualGachaPrice(draw, timeTen: false, out var price) ? price.Currency : (Currency?)null;
        var isFree = currency is Currency.Free or Currency.Token;
        // A video is asked for only if the draw isn't free already, so the video icon doesn't show
        // on a card that is free by itself.
        var isFreeByVideo = !isFree && ShopUtil.IsVideoOffered(_gacha);
        (_freeBanner.Active, _videoIcon.Active) = (isFree || isFreeByVideo, isFreeByVideo);
        _tokenImage.GameObject.Active = currency == Currency.Token;
        _freeText.Text = Localization.Get(_tokenImage.GameObject.Active ? "market_token_banner" : "market_free_banner");
        _eggMotion.SetBool(IsFree, _freeBanner.Active);
        // The chip is emptied when the banner says it is free, and also on a card that can't be
        // pressed.
        _price.ShowInChip(_freeBanner.Active || _buttonPressedAction == null ? "" : TellPrice());

        // Only the daily draw counts down to its next free turn. Before the exploration
        // requirement is met it says "later" instead, and while the free banner shows it has no
        // time at all. The other types show how long they remain.
        var time = _gacha.Type != GachaType.Daily ? ShopUtil.GetRemainingInString(_gacha)
            : !ShopUtil.IsReqMetForExploration(_gacha) ? _freeBanner.Active ? "" : Localization.Get("market_free_later")
            : ShopUtil.GetNextFreeInString(out var isReady) is var next && !isReady && !_freeBanner.Active ? next
            : "";
        _timerText.ShowInChip(time);
        _trustBoostTimerText.ShowInChip(ShopUtil.GetTrustBoostRemainingInString(_gacha));
        // An empty time means the end only for Color and Event draws. A daily draw has an empty
        // time when it is free, and must not be reported as over.
        return _gacha.Type is GachaType.Color or GachaType.Event && time.Length == 0;
    }

    public void OnButtonPressed()
    {
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().HudClick.Invoke(GachaId);
        _buttonPressedAction?.Invoke(_gacha);
    }

    public void OnInfoButtonPressed()
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (_gacha is Gacha draw)
        {
            // The popup is handed nothing, so the trust rewards of this draw are put into
            // ShopModel before it opens.
            ApplicationFacade.GetModel<ShopModel>().UpdateCachedTrustRewards(draw);
            navigation.ShowPopup<TrustEventPopupHandler>(out _);
        }
        else
        {
            navigation.ShowPopup<DraftBoxInfoPopupHandler>(out _);
        }
    }

    /// <summary>
    /// A box with free pulls left has no price, and otherwise one in HardCash. A draw names its
    /// price in its own currency, or nothing if none can be used.
    /// </summary>
    private string TellPrice() => _gacha switch
    {
        DraftBoxModel box => box.State.FreePullsCount > 0 ? "" : ShopUtil.GetPriceText(box.GetBuyPrice(), Currency.HardCash),
        Gacha draw when ShopUtil.TryGetActualGachaPrice(draw, timeTen: false, out var price) => ShopUtil.GetPriceText(price.Amount, price.Currency),
        _ => "",
    };

    /// <summary>
    /// The first match wins: a colour that can be parsed, then the trust event, then today's swatch
    /// for a Color draw, then the default of the type. A Color draw with a trust event therefore
    /// gets the trust swatch.
    /// </summary>
    private Color ColorOf(string? written, string swatch) =>
        Color.TryParse(written, null, out var color) ? color
        : _gacha.IsGachaTrustEvent ? Swatches.Panel.GetTrustEventSwatch(swatch)
        : _gacha.Type == GachaType.Color ? Swatches.Panel.GetScaleEventSwatch(ApplicationFacade.GetModel<TimeModel>().GetToday(), swatch)
        : Swatches.Panel.GetDefaultSwatch(_gacha.Type, swatch);

    /// <summary>A draw that promotes dragons of one colour has an egg of that colour.</summary>
    private Sprite ChooseEgg() =>
        _gacha.Type == GachaType.Epic ? _royalEgg
        : (_gacha as Gacha)?.PromoDragons?.Select(id => DragonDatabase.Get().GetDragonById(id)?.ClassType).Distinct().ToList() is [{ } colour] ? _colourEggs[(int)colour]
        : _plainEgg;
}
