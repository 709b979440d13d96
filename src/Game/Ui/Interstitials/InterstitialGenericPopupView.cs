using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Shows what is new in the game, one thing at a time. Its templates say which of the elements are seen; when several things are due,
/// a row of small pictures lets the player choose.
/// </summary>
public sealed partial class InterstitialGenericPopupView : GenericPopupViewBase
{
    [Authored] private InterstitialThumbnailComponentBlock _carouselThumbnailPrefab;
    [Authored] private RectTransform _carouselThumbnailRoot;
    [Authored] private GameObject _carouselPanelRoot;

    [Authored] private InterstitialTitleComponentBlock _title;
    [Authored] private InterstitialSubtitleComponentBlock _subtitle;
    [Authored] private InterstitialMessageComponentBlock _descriptionMessage;
    [Authored] private InterstitialImageComponentBlock _image;
    [Authored] private InterstitialNewTagComponentBlock _newTag;
    [Authored] private ObjectComponentBlock _splitter;
    [Authored] private TimerComponentBlock _timer;
    [Authored] private ConfirmationButtonBlock _confirmButton;
    [Authored] private ObjectComponentBlock _pileVfxAnchor;

    private readonly List<IInterstitialEvent> _interstitialQueue = [];
    private readonly List<InterstitialThumbnailComponentBlock> _thumbnailBlocks = [];
    private Dictionary<string, IInterstitialElement>? _elements;
    private InterstitialParameters? _interstitialParameters;
    private Action<bool, bool>? _onInterstitialSeen;

    public IInterstitialEvent? CurrentItem { get; private set; }

    /// <summary>The elements by the names under which templates list them.</summary>
    private Dictionary<string, IInterstitialElement> Elements => _elements ??= new()
    {
        [nameof(_title)] = _title,
        [nameof(_subtitle)] = _subtitle,
        [nameof(_descriptionMessage)] = _descriptionMessage,
        [nameof(_image)] = _image,
        [nameof(_newTag)] = _newTag,
        [nameof(_splitter)] = _splitter,
        [nameof(_timer)] = _timer,
        [nameof(_confirmButton)] = _confirmButton,
        [nameof(_pileVfxAnchor)] = _pileVfxAnchor,
    };

    /// <param name="interstitialParams">What is due.</param>
    /// <param name="onInterstitialSeen">The player is done with one. Flags: whether its action leads elsewhere, whether the popup shall close.</param>
    public void Initialize(InterstitialParameters interstitialParams, Action<bool, bool> onInterstitialSeen)
    {
        Clear();
        (_interstitialParameters, _onInterstitialSeen) = (interstitialParams, onInterstitialSeen);
        _interstitialQueue.AddRange(interstitialParams.UnseenInterstitials);
        _carouselPanelRoot.Active = _interstitialQueue.Count > 1;
        if (_carouselPanelRoot.Active)
        {
            _interstitialQueue.ForEach(AddThumbnail);
        }
    }

    /// <summary>Shows the given one if it is still due, else the next. False when nothing is left.</summary>
    public bool ShowNextInterstitial(IInterstitialEvent? focusedItem)
    {
        if (_interstitialQueue.Count == 0)
        {
            return false;
        }

        ShowInterstitial(focusedItem != null && _interstitialQueue.Contains(focusedItem) ? focusedItem : _interstitialQueue[0]);
        return true;
    }

    public void OnInterstitialButtonPressed()
    {
        if (CurrentItem is { } item)
        {
            _interstitialParameters?.OnInterstitialPressed?.Invoke(item, true);
            if (item.Type is not (InterstitialEventType.SpecialOffer or InterstitialEventType.OpenUrl or InterstitialEventType.Facebook))
            {
                _onInterstitialSeen?.Invoke(true, false);
            }
        }
    }

    public void OnCloseButton()
    {
        MarkAsSeen();
        _onInterstitialSeen?.Invoke(false, true);
    }

    protected override IEnumerator DoLeaveView()
    {
        _interstitialParameters?.OnInterstitialExit?.Invoke();
        return base.DoLeaveView();
    }

    protected override void Clear()
    {
        HideElements();
        _carouselThumbnailRoot.DestroyChildren();
        _thumbnailBlocks.Clear();
        _interstitialQueue.Clear();
        CurrentItem = null;
    }

    private void AddThumbnail(IInterstitialEvent item)
    {
        var thumbnail = _carouselThumbnailPrefab.Instantiate(_carouselThumbnailRoot);
        thumbnail.Show(item.TrackingId, AssetDatabase.GetInterstitialTemplate(item.TemplateId)?.ThumbnailSprite, () => OnThumbnail(item));
        _thumbnailBlocks.Add(thumbnail);
    }

    private void OnThumbnail(IInterstitialEvent item)
    {
        MarkAsSeen();
        if (item.IsActive)
        {
            ShowInterstitial(item);
        }
        else
        {
            ApplicationFacade.GetResource<ErrorPopupPool>().Get().Show(ErrorType.InterstitialExpired);
        }
    }

    private void MarkAsSeen()
    {
        if (CurrentItem is { } item)
        {
            _interstitialParameters?.OnInterstitialPressed?.Invoke(item, false);
        }
    }

    private void ShowInterstitial(IInterstitialEvent item)
    {
        HideElements();
        CurrentItem = item;
        _interstitialQueue.Remove(item);
        var info = new InterstitialElementInfo(item, OnInterstitialButtonPressed);
        foreach (var name in AssetDatabase.GetInterstitialTemplate(item.TemplateId)?.ActiveComponentBlocks ?? [])
        {
            Elements.GetValueOrDefault(name)?.Show(info);
        }

        foreach (var thumbnail in _thumbnailBlocks)
        {
            thumbnail.Border.GameObject.Active = thumbnail.InterstitialId == item.TrackingId;
        }
    }

    private void HideElements()
    {
        foreach (var element in Elements.Values)
        {
            element.HideAndReset();
        }
    }
}
