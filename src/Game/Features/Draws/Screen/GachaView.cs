/*
 * Shows the draw that the shop model holds as current, and sends purchases and videos off through
 * the shop's event bus. OnEnterView connects the events, fills the stage and starts a timer that
 * repeats UpdateVisuals for whatever depends on time. The stage's DragonChanged leads to
 * SetupDragonVisuals, which deals the cards for the dragon in front. GachaBought just notes what
 * should follow a purchase, and OnGainFocus acts on it. OnLeaveView empties the stage and releases
 * the timer, the connections and the cards.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>One draw: the dragons that it promises, its odds, and the ways to draw once, for a video, or ten times and once more.</summary>
public sealed partial class GachaView : NavigationView
{
    private const int DragonsOnStage = 3;

    private readonly BusConnections _connections = new();

    [Authored] private GachaStage _stage;
    [Authored] private RectTransform _dragonCardContainer;
    [Authored] private Picture _cardGlow;
    [Authored] private Label _dragonName;
    [Authored] private Picture _gemImage;
    [Authored] private GameObject _trustCardDisplay;
    [Authored] private RectTransform _trustCardAnchor;
    [Authored] private Picture _trustCardGlow;
    [Authored] private Label _trustBoostTimerText;
    [Authored] private Label _timerText;
    [Authored] private Label _nextFreeText;
    [Authored] private Label _newcomerText;
    [Authored] private GameObject _playAdButton;
    [Authored] private Label _playAdButtonText;
    [Authored] private ButtonFaceBlock _buyOneFace;
    [Authored] private Label _buyOneButtonText;
    [Authored] private Label _notificationText;
    [Authored] private ButtonFaceBlock _buyMultipleFace;
    [Authored] private Label _buyMultipleButtonText;
    [Authored] private Label _buyMultipleGuaranteedText;

    /// <summary>All that is about the ten draws. The first lesson has one to give, and no runes for more.</summary>
    [Authored] private GameObject[] _multiple = [];

    /// <summary>All that is about a single draw.</summary>
    [Authored] private RectTransform _one;

    /// <summary>To where it stands while there is nothing beside it. Whoever taps there the next time is asked before he pays for ten.</summary>
    [Authored] private float _wayToMiddle;

    [Authored] private RunesPromoIconPanel _runesPromoIcon;

    private Gacha _gacha = null!;
    private List<string> _onStage = [];
    private DragonCardUI? _dragonCardUi;
    private DragonCardUI? _trustDragonCardUi;
    private RuntimeHook.TimedEvent? _updateVisuals;
    private bool _shouldShowTrustBoostPopup;

    /// <summary>Of the last draw that was asked for here.</summary>
    private Currency? _previousCurrency;
    private bool _hasDrawnForFree;

    /// <summary>That of the trust on the card.</summary>
    private double _trustBoost;

    /// <summary>The trust events whose boost the player has been told of.</summary>
    private static List<string> ExplainedBoosts => SocialManager.Services.GetPreference<List<string>>(ShopModel.TrustBoostSeen) ?? [];

    private static ShopModel Shop => ApplicationFacade.GetModel<ShopModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static ShopEventBus ShopEvents => ApplicationFacade.GetEventBus<ShopEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Works the chances out anew at each read, and unfolds every reward key into the dragons that
    /// it can stand for. Read it once into a local where it is needed repeatedly.
    /// </summary>
    private List<string> Possible => [.. DropRatePopupHandler.GetChances(_gacha).Keys.SelectMany(RewardsDatabase.Get().EvaluateDragonList)];

    public override IEnumerator OnEnterView()
    {
        // The shop's current draw has to be a Gacha before this view is entered, as the cast
        // throws for any other type.
        _gacha = (Gacha)Shop.CurrentGachaData!;
        _shouldShowTrustBoostPopup = false;
        _hasDrawnForFree = false;
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.DraftGacha);
        _connections.Connect(ShopEvents.GachaBought, GachaBought);
        _connections.Connect(ShopEvents.GachaVideoWatched, UpdateVisuals);
        _connections.Connect(ShopEvents.RefreshRunePromos, _runesPromoIcon.RefreshIcon);
        // Comes before ResetView, which sets up the cards from the stage's current dragon and
        // leaves them as they are if there is none.
        FillStage();
        _runesPromoIcon.RefreshIcon();
        ResetView();
        // ResetView has just updated everything, so the timer skips its first call.
        _updateVisuals = new RuntimeHook.TimedEvent(UpdateVisuals, 1, firstInvoke: false);
        ApplicationFacade.GetEventBus<DraftsEventBus>().ShowDraftNotification.Invoke(ApplicationFacade.GetModel<DraftsModel>().GetPointsToRemindOf());
        yield return null;
    }

    public override IEnumerator OnGainFocus()
    {
        // Rest may end a move without raising DragonChanged. The ResetView below brings the card
        // back in line with the dragon that is left in front.
        _stage.Rest();
        FillStage();
        ResetView();
        if (_hasDrawnForFree)
        {
            ApplicationFacade.GetEventBus<NotificationEventBus>().DisplaySoftPrompt.Invoke();
        }

        if (_shouldShowTrustBoostPopup)
        {
            // The id is kept in a local, because _gacha may be another draw by the time the popup
            // is answered.
            var explained = _gacha.Id!;
            Navigation.ShowPopup<TrustBoostPopupHandler>(out var popup).AddFulfilled(_ => NoteExplained(explained));
            popup.Gacha = _gacha;
        }

        (_hasDrawnForFree, _shouldShowTrustBoostPopup) = (false, false);
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        _stage.Clear();
        // Emptied together with the stage. If the ids stayed, FillStage could find them all still
        // possible on the next entry and leave the stage bare.
        _onStage = [];
        Release();
        yield break;
    }

    public void OnBuyOneButtonPressed() => Buy(multi: false);

    public void OnBuyMultipleButtonPressed() => Buy(multi: true);

    public void OnAdVideoButtonPressed() => ShopEvents.GachaVideo.Invoke(_gacha.Id!);

    public void OnShowOdds() => DropRatePopupHandler.ShowOdds(_gacha);

    /// <summary>
    /// Connected once for the life of the view, whereas the bus connections are made anew at each
    /// entry.
    /// </summary>
    protected override void OnCreated() => _stage.DragonChanged += SetupDragonVisuals;

    protected override void OnEnabled() => ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Drafts;

    protected override void OnDestroyed() => Release();

    /// <summary>
    /// Takes a card from the pool at the first call and reuses it after that. By the ref, the field
    /// itself keeps the card, so that Release can give it back.
    /// </summary>
    private static DragonCardUI Deal(ref DragonCardUI? card, RectTransform anchor)
    {
        card ??= ApplicationFacade.GetResource<DragonCardPool>().Get();
        card.ResetCard();
        card.PlaceUnder(anchor);
        return card;
    }

    private static Color GlowOf(DragonData dragon) => Swatches.DragonClasses.GetPalette(dragon.ClassType).GetSwatch("Gacha_Card_Glow");

    private static void NoteExplained(string gachaId)
    {
        SocialManager.Services.SetPreference<List<string>>(ShopModel.TrustBoostSeen, [.. ExplainedBoosts, gachaId]);
        SocialManager.Services.SavePreferences();
    }

    /// <summary>
    /// Runs on leaving and again on destruction, so each step has to bear being repeated. The
    /// connections are also used again after their Dispose, at the next entry.
    /// </summary>
    private void Release()
    {
        _updateVisuals?.Dispose();
        _connections.Dispose();
        DragonCardPool.GiveBack(ref _dragonCardUi);
        DragonCardPool.GiveBack(ref _trustDragonCardUi);
    }

    /// <summary>Nobody is shown whom the next draw can't bring, such as one that the last has just brought.</summary>
    private void FillStage()
    {
        var possible = Possible;
        // An empty list of possible dragons rules nobody out, and neither does the basic tutorial.
        bool CanCome(string kind) => possible.Count == 0 || possible.Contains(kind) || ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        // As long as all on the stage can still come, it is left alone, which spares loading the
        // dragons again.
        if (_onStage.Count == 0 || !_onStage.TrueForAll(CanCome))
        {
            var shown = Shop.CurrentCarouselDragons.Where(CanCome).ToList();
            // The carousel's dragons go first, and random others fill up to three: with one left,
            // two are added. With four, Take gets -1 and adds none, so all four stay.
            _onStage = [.. shown, .. possible.Except(shown).Shuffle().Take(DragonsOnStage - shown.Count)];
            _stage.Fill(_onStage);
        }
    }

    private void ResetView()
    {
        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        // The price of the single draw alone decides whether the top bar has to show medals.
        var takesMedals = ShopUtil.TryGetActualGachaPrice(_gacha, timeTen: false, out var price) && price.Currency == Currency.Medal;
        bars.SetTopBarLayout.Invoke(takesMedals ? ZazAvadadTopBar.Layout.All : ZazAvadadTopBar.Layout.AllBasic);
        bars.SetBottomBarLayout.Invoke(ButtonLayout.SimpleCloseButton, EnergiesLayout.None, OthersLayout.None);
        var isAlone = ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        Array.ForEach(_multiple, part => part.Active = !isAlone);
        _one.AnchoredPosition = new Vector2(isAlone ? _wayToMiddle : 0, 0);
        UpdateTrust();
        UpdateVisuals();
    }

    private void UpdateTrust()
    {
        _trustBoost = ShopUtil.GetTrustBoost(_gacha);
        // The cached rewards have to be renewed before SetupDragonVisuals, which reads them by
        // rarity for the trust card.
        Shop.UpdateCachedTrustRewards(_gacha);
        SetupDragonVisuals();
    }

    private void SetupDragonVisuals()
    {
        if (_stage.CurrentDragon is not { } dragon)
        {
            return;
        }

        var card = Deal(ref _dragonCardUi, _dragonCardContainer);
        card.ShowMaxedDragon(dragon);
        card.GetOrCreateInspector().ReadyInspection(dragon, DragonTooltips.Show);
        (_dragonName.Text, _cardGlow.Color) = (LocalizationUtils.GetDragonName(dragon.Id!), GlowOf(dragon));
        _gemImage.Art = AssetDatabase.GetDragonsCardAssets(dragon.ClassType)?.Gem.LoadSync();

        // A rarity without trust rewards yields an empty pair. No dragon is found for it, and the
        // trust card is hidden.
        var (trustingId, trust) = (Shop.TrustRewardsByRarity.GetValueOrDefault(dragon.Rarity) ?? []).FirstOrDefault();
        var trusting = DragonDatabase.Get().GetDragonById(trustingId);
        _trustCardDisplay.Active = trusting != null;
        if (trusting != null)
        {
            var trustCard = Deal(ref _trustDragonCardUi, _trustCardAnchor);
            trustCard.ShowDragonTrust(trusting, Numbers.Write($"+{trust}"), useLootVariant: false);
            trustCard.GetOrCreateInspector().ReadyInspection(trusting, DragonTooltips.Show);
            _trustCardGlow.Color = GlowOf(trusting);
        }
    }

    /// <summary>All that time changes.</summary>
    private void UpdateVisuals()
    {
        UpdateButtons();
        _timerText.ShowInChip(ShopUtil.GetRemainingInString(_gacha));
        // A newcomer is promised just when not one of the possible dragons is owned: a single
        // owned one among ten is enough to withhold it. An empty list promises nothing.
        var bringsNewcomer = ShopUtil.TryGetActualGachaPrice(_gacha, timeTen: false, out var price) && (_gacha.Type == GachaType.Epic || price.Currency is Currency.Free or Currency.Token)
            && Possible is { Count: > 0 } possible && !possible.Exists(Player.Dragons.IsOwned);
        _newcomerText.ShowInChip(!bringsNewcomer ? "" : Localization.Get("draw_newcomer"));
        // The wait for the next free draw is told for a daily draw alone, and gives way to the
        // newcomer's text.
        _nextFreeText.ShowInChip(!bringsNewcomer && _gacha.Type == GachaType.Daily && ShopUtil.GetNextFreeInString(out var isReady) is var next && !isReady ? next : "");
        _trustBoostTimerText.ShowInChip(ShopUtil.GetTrustBoostRemainingInString(_gacha));
        // Catches a boost that began or ended while the view is open. UpdateTrust stores the new
        // value and doesn't call back here, so this can't go round in circles.
        if (_trustBoost != ShopUtil.GetTrustBoost(_gacha))
        {
            UpdateTrust();
        }

        EndedDraws.LeadOut(this, _gacha);
    }

    private void UpdateButtons()
    {
        var video = ApplicationFacade.GetModel<RewardVideoModel>().GetStateForPlacement(PlacementCategory.FreeDraft);
        _playAdButton.Active = ShopUtil.IsVideoOffered(_gacha);
        _playAdButtonText.Text = (video == RewardVideoPlacementState.ReadyToCollect ? "" : "<size=60><sprite=34></size><br>") + Localization.Get("market_free_banner");

        var hasPrice = ShopUtil.TryGetActualGachaPrice(_gacha, timeTen: false, out var price);
        // Counted just while the price is in tokens, and of the kind that belongs to this type of
        // draw. The chip gets a number from two upward.
        var tokens = price?.Currency == Currency.Token ? Player.GetResourceAmount(Currency.Token.ToResource(_gacha.Type)) : 0;
        // The order of the cases matters. A free draw has its own text just while the video button
        // is there too; without it, the last case writes it like any other price.
        _buyOneButtonText.Text = !hasPrice ? ""
            : price!.Currency == Currency.Free && _playAdButton.Active ? $"{ShopUtil.GetPriceText(price.Amount, price.Currency)}\n<size=40>{Localization.Get("draw_free_take_both")}</size>"
            : price.Currency == Currency.Token ? ShopUtil.GetPriceText(price.Amount, price.Currency, _gacha.Type)
            : $"<size=44>{Localization.Get("global_shop_one_summon_btn")}</size>\n{ShopUtil.GetPriceText(price.Amount, price.Currency, _gacha.Type)}";
        _buyOneFace.ShowPayable(ShopUtil.CanPay(price));
        _notificationText.ShowInChip(tokens > 1 ? $"{tokens}" : "");

        var title = Localization.Format("global_shop_ten_plus_one_summon_btn", GachaTerms.MultiDrawPrices, GachaTerms.MultiDrawBonus);
        // This overwrites price with that of the ten draws. Whatever concerns the single draw has
        // to stay above.
        _buyMultipleButtonText.Text = ShopUtil.TryGetActualGachaPrice(_gacha, timeTen: true, out price)
            ? $"<size=44>{title}</size>\n{ShopUtil.GetPriceText(price.GetCost(isMulti: true), price.Currency)}"
            : title;
        _buyMultipleFace.ShowPayable(ShopUtil.CanPay(price, isMulti: true));
        // The rarity counts from zero and the text from one, so a value of 3 is written as 4.
        _buyMultipleGuaranteedText.Text = Localization.Format("global_shop_ten_plus_one_summon_banner", (int)_gacha.GetGuaranteedRarity() + 1);
    }

    private void Buy(bool multi)
    {
        if (EndedDraws.LeadOut(this, _gacha))
        {
            return;
        }

        // The price is looked up again at the press, since the one on the button may be out of
        // date.
        if (!ShopUtil.TryGetActualGachaPrice(_gacha, multi, out var price))
        {
            ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.GachaNotAvailable);
            return;
        }

        // Noted before the purchase is sent, because GachaBought needs the currency of this draw
        // and the next one may cost something else.
        _previousCurrency = price.Currency;
        ShopEvents.BuyGacha.Invoke(_gacha.Id!, multi);
    }

    /// <summary>The boost of each trust event is explained once.</summary>
    private void GachaBought()
    {
        _hasDrawnForFree = _previousCurrency == Currency.Free;
        UpdateVisuals();
        // Asks for the explanation while the boost has time left and its id isn't noted yet. The
        // id is noted when the popup's promise is fulfilled, not here.
        _shouldShowTrustBoostPopup = ShopUtil.GetTrustBoostRemainingInString(_gacha).Length > 0 && !ExplainedBoosts.Contains(_gacha.Id!);
    }
}
