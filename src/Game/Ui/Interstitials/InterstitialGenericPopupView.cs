/*
 * Leads the player through a queue of unseen interstitials. Initialize fills the queue and
 * prepares the templates and, for more than one item, the carousel; ShowNextInterstitial or a tap
 * on a thumbnail then ends in ShowInterstitial, which fills the template. The button, the close
 * button and the end of the time report through callbacks, and the view doesn't move on by itself.
 * Clear drops the queue, the callbacks and the current item, so Initialize has to come before
 * anything is shown.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Shows what is new in the game, one thing at a time. Its templates say which of the elements are seen; when several things are due,
/// a row of small pictures lets the player choose.
/// </summary>
public sealed partial class InterstitialGenericPopupView : GenericPopupViewBase
{
    [Authored] private GameObject _mainContainer;
    [Authored] private InterstitialTemplateComponentBlock _templateBlock;
    [Authored] private InterstitialOffersLeftComponentBlock _offersLeft;
    [Authored] private ImageComponentBlock _vfxGlowImages;

    /// <summary>The glow around the popup when no dragon is featured.</summary>
    [Authored] private Color _popupColor = new(1, 0.7529f, 0.5019f);

    /// <summary>Holds the timer and the button, and takes no room without them.</summary>
    [Authored] private GameObject _footer;

    /// <summary>
    /// What has not been shown yet; an item leaves when it is shown, while its thumbnail stays in
    /// the row.
    /// </summary>
    private readonly List<InterstitialItemModel> _interstitialQueue = [];
    private Action<bool, bool>? _onInterstitialSeen;
    /// <summary>
    /// False from the moment an item is shown until the button or MarkAsSeen reports it.
    /// DoLeaveView reads it to avoid a second report.
    /// </summary>
    private bool _isCurrentSeen;

    [Authored] private InterstitialThumbnailComponentBlock _carouselThumbnailPrefab;
    [Authored] private RectTransform _carouselThumbnailRoot;
    [Authored] private GameObject _carouselPanelRoot;

    /// <summary>Lifts the popup, so that it stands in the middle together with the carousel.</summary>
    [Authored] private GameObject _popupRiser;

    private readonly List<InterstitialThumbnailComponentBlock> _thumbnailBlocks = [];

    [Authored, InterstitialElement("Title")] private InterstitialTitleComponentBlock _title;
    [Authored, InterstitialElement("Subtitle")] private InterstitialSubtitleComponentBlock _subtitle;
    [Authored, InterstitialElement("Description")] private InterstitialMessageComponentBlock _descriptionMessage;
    [Authored, InterstitialElement("Image")] private InterstitialImageComponentBlock _image;
    [Authored, InterstitialElement("New Tag")] private InterstitialNewTagComponentBlock _newTag;
    [Authored, InterstitialElement("Splitter")] private ObjectComponentBlock _splitter;
    [Authored, InterstitialElement("3D Render")] private EnvironmentRenderComponentBlock _environment;
    [Authored, InterstitialElement("Info Button")] private InterstitialInfoButtonComponentBlock _infoButtonBlock;
    [Authored, InterstitialElement("Card Layouts")] private InterstitialCardLayoutComponentBlock _cardLayouts;
    [Authored, InterstitialElement("Timer")] private TimerComponentBlock _timer;
    [Authored, InterstitialElement("Confirmation Button")] private ConfirmationButtonBlock _confirmButton;
    [Authored, InterstitialElement("New Ability Banner")] private InterstitialAbilityBannerComponentBlock _abilityBanner;
    [Authored, InterstitialElement("Bargain Sticker")] private InterstitialSaleComponentBlock _bargainSticker;
    [Authored, InterstitialElement("Bonus Sticker")] private InterstitialSaleComponentBlock _bonusSticker;
    [Authored, InterstitialElement("Resources Group")] private InterstitialResourcesComponentBlock _resourcesGroup;
    [Authored, InterstitialElement("Pack List")] private InterstitialPackListComponentBlock _packGroup;
    [Authored, InterstitialElement("Multi Offers")] private OfferComponentBlock _offer;
    [Authored, InterstitialElement("Chest Visual")] private ChestComponentBlock _chestAnchor;
    [Authored, InterstitialElement("Runes Visual")] private ObjectComponentBlock _runeAnchor;
    [Authored, InterstitialElement("Pile VFX")] private ObjectComponentBlock _pileVfxAnchor;

    /// <summary>What it was opened with.</summary>
    public InterstitialParameters? Parameters { get; private set; }

    /// <summary>
    /// Null until the first item is shown, and again after Clear.
    /// </summary>
    public InterstitialItemModel? CurrentItem { get; private set; }

    public override bool CacheView => false;

    /// <param name="interstitialParams">What is due.</param>
    /// <param name="onInterstitialSeen">The player is done with one. Flags: whether its action leads elsewhere, whether the popup shall close.</param>
    public void Initialize(InterstitialParameters interstitialParams, Action<bool, bool> onInterstitialSeen)
    {
        // Clear has to run before the new parameters are set, since it sets them to null, and
        // before the queue is filled, since old items would otherwise stay in front.
        Clear();
        ClearAllInternal();
        (Parameters, _onInterstitialSeen) = (interstitialParams, onInterstitialSeen);
        interstitialParams.InterstitialModel.View = this;
        _interstitialQueue.AddRange(interstitialParams.InterstitialModel.UnseenInterstitialItems);
        // Gets the template ids while the queue is still whole; each call of ShowInterstitial
        // takes an item off it.
        _templateBlock.InitializeTemplates(_interstitialQueue.Select(static item => item.InterstitialEvent.TemplateId), this);
        if (_interstitialQueue.Count > 1)
        {
            InitializeCarousel(_interstitialQueue);
        }
    }

    /// <summary>Shows the given one if it is still due, else the next. False when nothing is left.</summary>
    public bool ShowNextInterstitial(InterstitialItemModel? focusedItem)
    {
        if (_interstitialQueue.Count == 0)
        {
            return false;
        }

        // With A, B and C queued and B focused, B is shown and A and C remain. A second call with
        // B finds it gone and shows A.
        ShowInterstitial(focusedItem != null && _interstitialQueue.Contains(focusedItem) ? focusedItem : _interstitialQueue[0]);
        return true;
    }

    /// <summary>
    /// The item need not be in the queue: a thumbnail can bring back one that was already shown,
    /// and Remove then does nothing.
    /// </summary>
    public void ShowInterstitial(InterstitialItemModel item)
    {
        _mainContainer.Active = _footer.Active = true;
        // Elements such as the subtitle change nothing when the interstitial has no text for them,
        // so what the previous one left has to be cleared first.
        _templateBlock.ResetState();
        (CurrentItem, _isCurrentSeen) = (item, false);
        _interstitialQueue.Remove(item);
        var info = GetInterstitialElementInfo(item.InterstitialEvent);
        _templateBlock.Show(info);
        // Not marked as an element, so no template fills it and it is shown from here.
        _offersLeft.Show(info);
        SetGlowVfx(info);
        MarkThumbnail(item);
        // Can be decided only now, when the template has shown or left out the timer and the
        // button.
        _footer.Active = _timer.GameObject.Active || _confirmButton.GameObject.Active;
    }

    public void OnInterstitialButtonPressed()
    {
        // The local keeps the item at hand even if a callback clears the view.
        if (CurrentItem is not { } item)
        {
            return;
        }

        // Set before the callbacks, so that a view closed by one of them doesn't report the item
        // again as merely seen.
        _isCurrentSeen = true;
        Parameters?.OnInterstitialPressed?.Invoke(item, true);
        // When the redirect leaves the popup open, the item stays on display and the queue doesn't
        // move on.
        if (!item.InterstitialEvent.StayOnInterstitialRedirect())
        {
            _onInterstitialSeen?.Invoke(true, false);
        }
    }

    /// <summary>What is over makes way for the next.</summary>
    private void OnEnd()
    {
        MarkAsSeen();
        _onInterstitialSeen?.Invoke(false, false);
    }

    /// <summary>
    /// Differs from OnEnd only in the second flag, which asks for the popup to close even if items
    /// are still queued.
    /// </summary>
    public void OnCloseButton()
    {
        MarkAsSeen();
        _onInterstitialSeen?.Invoke(false, true);
    }

    /// <summary>
    /// Has no yield of its own, so the reports go out as soon as it is called and not when the
    /// returned enumerator is first stepped.
    /// </summary>
    protected override IEnumerator DoLeaveView()
    {
        // The back key closes it without any of its buttons.
        if (!_isCurrentSeen)
        {
            MarkAsSeen();
        }

        Parameters?.OnInterstitialExit?.Invoke();
        return base.DoLeaveView();
    }

    protected override void Clear()
    {
        // Unlinks the model only while it still points here; a view that has registered since
        // keeps its place. This needs Parameters, which are dropped further down.
        if (Parameters?.InterstitialModel is { } model && model.View == this)
        {
            model.View = null;
        }

        _mainContainer.Active = false;
        _vfxGlowImages.HideAndReset();
        _templateBlock.HideAndReset();
        ClearCarousel();
        _interstitialQueue.Clear();
        Parameters = null;
        CurrentItem = null;
        _onInterstitialSeen = null;
    }

    /// <summary>
    /// Without a feature id there is no offer to look up, and the elements take the null as nothing
    /// to sell.
    /// </summary>
    private InterstitialElementInfo GetInterstitialElementInfo(InterstitialEventV2 shown) =>
        new(shown, OnInterstitialButtonPressed, OnEnd, string.IsNullOrEmpty(shown.FeatureId) ? null : ShopUtil.GetBannerableOffer(shown.FeatureId));

    private void SetGlowVfx(InterstitialElementInfo info)
    {
        // An empty id skips the lookup, and an id without a dragon gives null as well; both end in
        // the popup's own colour.
        var dragon = info.EventData.DragonId is { Length: > 0 } id ? DragonDatabase.Get().GetDragonById(id) : null;
        _vfxGlowImages.ShowWithColor(dragon == null ? _popupColor : Swatches.DragonClasses.GetAbilityTextMain(dragon.ClassType));
    }

    /// <summary>
    /// Reports with false where the button reports with true, which tells the receiver whether the
    /// player followed the interstitial. Does nothing while no item is shown.
    /// </summary>
    private void MarkAsSeen()
    {
        if (CurrentItem is { } item)
        {
            _isCurrentSeen = true;
            Parameters?.OnInterstitialPressed?.Invoke(item, false);
        }
    }

    private GenericPool<InterstitialThumbnailComponentBlock> ThumbnailPool => field ??= new(CreateThumbnail, GetThumbnail, PoolThumbnail, 0);

    public void OnThumbnail(InterstitialItemModel item)
    {
        MarkAsSeen();
        // An item can run out while its thumbnail is still in the row, so it is checked again at
        // the tap. If it fails, the current item stays on display.
        if (item.ValidateWithBrimlo())
        {
            ShowInterstitial(item);
        }
        else
        {
            InterstitialImplementation.ShowExpired();
        }
    }

    private static void GetThumbnail(InterstitialThumbnailComponentBlock thumbnail) => thumbnail.Transform.SetAsLastSibling();

    private static void PoolThumbnail(InterstitialThumbnailComponentBlock thumbnail) => thumbnail.HideAndReset();

    private InterstitialThumbnailComponentBlock CreateThumbnail() => _carouselThumbnailPrefab.Instantiate(_carouselThumbnailRoot);

    private void InitializeCarousel(List<InterstitialItemModel> items)
    {
        _carouselPanelRoot.Active = _popupRiser.Active = true;
        foreach (var item in items)
        {
            var thumbnail = ThumbnailPool.Get();
            // Each pass has its own item, so each tap leads to the item of its thumbnail and not
            // to the last one.
            thumbnail.Show(item.InterstitialEvent.TrackingId, item.InterstitialEvent.TemplateId, () => OnThumbnail(item));
            _thumbnailBlocks.Add(thumbnail);
        }
    }

    /// <summary>
    /// Sets the border on every thumbnail, not just the chosen one, which also takes it off the one
    /// shown before.
    /// </summary>
    private void MarkThumbnail(InterstitialItemModel shown) =>
        _thumbnailBlocks.ForEach(thumbnail => thumbnail.Border.GameObject.Active = thumbnail.InterstitialId == shown.InterstitialEvent.TrackingId);

    /// <summary>
    /// Also runs from the first Initialize, when the list is still empty, and then just switches
    /// the panel and the riser off.
    /// </summary>
    private void ClearCarousel()
    {
        _thumbnailBlocks.ForEach(thumbnail => ThumbnailPool.Pool(thumbnail));
        _thumbnailBlocks.Clear();
        _carouselPanelRoot.Active = _popupRiser.Active = false;
    }

    private void ClearAllInternal()
    {
        foreach (var element in InterstitialTemplateComponentBlock.CollectElements(this).Values)
        {
            element.HideAndReset();
        }
    }
}
