using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;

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

    private readonly List<InterstitialItemModel> _interstitialQueue = [];
    private Action<bool, bool>? _onInterstitialSeen;

    /// <summary>What it was opened with.</summary>
    public InterstitialParameters? Parameters { get; private set; }

    public InterstitialItemModel? CurrentItem { get; private set; }

    public override bool CacheView => false;

    /// <param name="interstitialParams">What is due.</param>
    /// <param name="onInterstitialSeen">The player is done with one. Flags: whether its action leads elsewhere, whether the popup shall close.</param>
    public void Initialize(InterstitialParameters interstitialParams, Action<bool, bool> onInterstitialSeen)
    {
        Clear();
        ClearAllInternal();
        (Parameters, _onInterstitialSeen) = (interstitialParams, onInterstitialSeen);
        interstitialParams.InterstitialModel.View = this;
        _interstitialQueue.AddRange(interstitialParams.InterstitialModel.UnseenInterstitialItems);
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

        ShowInterstitial(focusedItem != null && _interstitialQueue.Contains(focusedItem) ? focusedItem : _interstitialQueue[0]);
        return true;
    }

    public void ShowInterstitial(InterstitialItemModel item)
    {
        _mainContainer.Active = _footer.Active = true;
        _templateBlock.ResetState();
        CurrentItem = item;
        _interstitialQueue.Remove(item);
        var info = GetInterstitialElementInfo(item.InterstitialEvent);
        _templateBlock.Show(info);
        _offersLeft.Show(info);
        SetGlowVfx(info);
        MarkThumbnail(item);
        _footer.Active = _timer.GameObject.Active || _confirmButton.GameObject.Active;
    }

    public void OnInterstitialButtonPressed()
    {
        if (CurrentItem is not { } item)
        {
            return;
        }

        Parameters?.OnInterstitialPressed?.Invoke(item, true);
        if (!item.InterstitialEvent.StayOnInterstitialRedirect())
        {
            _onInterstitialSeen?.Invoke(true, false);
        }
    }

    public void OnCloseButton()
    {
        MarkAsSeen();
        _onInterstitialSeen?.Invoke(false, true);
    }

    protected override IEnumerator DoLeaveView()
    {
        Parameters?.OnInterstitialExit?.Invoke();
        return base.DoLeaveView();
    }

    protected override void Clear()
    {
        if (Parameters?.InterstitialModel is { } model && model.View == this)
        {
            model.View = null;
        }

        _mainContainer.Active = false;
        _vfxGlowImages.HideAndReset();
        _templateBlock.HideAndReset();
        ClearCarousel();
        _interstitialQueue.Clear();
        (Parameters, CurrentItem, _onInterstitialSeen) = (null, null, null);
    }

    private InterstitialElementInfo GetInterstitialElementInfo(InterstitialEventV2 shown) =>
        new(shown, OnInterstitialButtonPressed, string.IsNullOrEmpty(shown.FeatureId) ? null : ShopUtil.GetBannerableOffer(shown.FeatureId));

    private void SetGlowVfx(InterstitialElementInfo info)
    {
        var dragon = info.EventData.DragonId is { Length: > 0 } id ? DragonDatabase.Get().GetDragonById(id) : null;
        _vfxGlowImages.ShowWithColor(dragon == null ? _popupColor : Swatches.DragonClasses.GetAbilityTextMain(dragon.ClassType));
    }

    private void MarkAsSeen()
    {
        if (CurrentItem is { } item)
        {
            Parameters?.OnInterstitialPressed?.Invoke(item, false);
        }
    }
}
