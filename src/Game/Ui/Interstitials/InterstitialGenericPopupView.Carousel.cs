/*
 * Keeps the row of thumbnails, one for each queued interstitial. InitializeCarousel takes them
 * from a pool and ties a tap on each to OnThumbnail, MarkThumbnail puts the border on the one
 * shown, and ClearCarousel gives them back.
 */
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>The row of small pictures below the popup.</content>
public sealed partial class InterstitialGenericPopupView
{
    [Authored] private InterstitialThumbnailComponentBlock _carouselThumbnailPrefab;
    [Authored] private RectTransform _carouselThumbnailRoot;
    [Authored] private GameObject _carouselPanelRoot;

    /// <summary>Lifts the popup, so that it stands in the middle together with the carousel.</summary>
    [Authored] private GameObject _popupRiser;

    private readonly List<InterstitialThumbnailComponentBlock> _thumbnailBlocks = [];

    /// <summary>
    /// Made on first use, since a field initializer can't refer to the instance method
    /// CreateThumbnail.
    /// </summary>
    private GenericPool<InterstitialThumbnailComponentBlock> ThumbnailPool => field ??= new(CreateThumbnail, GetThumbnail, PoolThumbnail, 0);

    public void OnThumbnail(InterstitialItemModel item)
    {
        // Has to come before ShowInterstitial, which replaces the current item; later, the chosen
        // one would be reported instead.
        MarkAsSeen();
        if (item.ValidateWithBrimlo())
        {
            ShowInterstitial(item);
        }
        else
        {
            InterstitialImplementation.ShowExpired();
        }
    }

    /// <summary>
    /// A reused thumbnail still has its old place below the root. Moving it to the end keeps the
    /// row in the order of the items.
    /// </summary>
    private static void GetThumbnail(InterstitialThumbnailComponentBlock thumbnail) => thumbnail.Transform.SetAsLastSibling();

    private static void PoolThumbnail(InterstitialThumbnailComponentBlock thumbnail) => thumbnail.HideAndReset();

    private InterstitialThumbnailComponentBlock CreateThumbnail() => _carouselThumbnailPrefab.Instantiate(_carouselThumbnailRoot);

    private void InitializeCarousel(List<InterstitialItemModel> items)
    {
        _carouselPanelRoot.Active = _popupRiser.Active = true;
        foreach (var item in items)
        {
            var thumbnail = ThumbnailPool.Get();
            thumbnail.Show(item.InterstitialEvent.TrackingId, item.InterstitialEvent.TemplateId, () => OnThumbnail(item));
            _thumbnailBlocks.Add(thumbnail);
        }
    }

    private void MarkThumbnail(InterstitialItemModel shown) =>
        _thumbnailBlocks.ForEach(thumbnail => thumbnail.Border.GameObject.Active = thumbnail.InterstitialId == shown.InterstitialEvent.TrackingId);

    private void ClearCarousel()
    {
        // Goes before the list is cleared, which holds the references that the pool needs back.
        _thumbnailBlocks.ForEach(thumbnail => ThumbnailPool.Pool(thumbnail));
        _thumbnailBlocks.Clear();
        _carouselPanelRoot.Active = _popupRiser.Active = false;
    }
}
