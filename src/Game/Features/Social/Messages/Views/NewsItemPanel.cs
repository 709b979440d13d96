/*
 * Shows one news item in the list and passes a press on it to the callback it was given.
 * InitializeView keeps the item and the callback, then sets texts, colours and pictures from the
 * item's news. The type picks banner, emblem and caption.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A piece of news in the list. One with a wide picture takes more room.</summary>
public sealed partial class NewsItemPanel : MessageCenterItemPanelBase
{
    [Authored] private Picture _background;
    [Authored] private GameObject _pinned;
    [Authored] private Picture _typeBanner;
    [Authored] private TextComponentBlock _typeText;
    [Authored] private Picture _tile;
    [Authored] private Picture _emblem;

    /// <summary>By <see cref="NewsType"/>, as is the next.</summary>
    [Authored] private Sprite[] _banners = [];

    /// <summary>
    /// ElementAtOrDefault reads both arrays, so a type beyond their end gets null instead of an
    /// exception.
    /// </summary>
    [Authored] private Sprite[] _emblems = [];

    private Action<NewsItemModel, bool>? _onNewsAction;

    public NewsItemModel? Item { get; private set; }

    public void InitializeView(NewsItemModel newsItem, IMessageItemPanel hooks, Action<NewsItemModel, bool> onNewsAction)
    {
        Item = newsItem;
        _onNewsAction = onNewsAction;
        NoteEntry(newsItem.NewsEvent.TrackingId);
        var news = newsItem.News;
        ShowNews(newsItem, hooks, news.SubtitleLocalization);
        ShowSigns(newsItem.Status, news.MainButtonAction != NewsButtonActionType.None, news.MainButtonAction == NewsButtonActionType.OpenUrl);
        hooks.SetNewsBgColor(_background, news.IsPinned);
        hooks.SetNewsTitleColor(news.Type, _tile);
        _pinned.Active = news.IsPinned;
        (_typeBanner.Art, _emblem.Art) = (_banners.ElementAtOrDefault((int)news.Type), _emblems.ElementAtOrDefault((int)news.Type));
        _tile.GameObject.Active = !ShowsBigImage;
        // The emblem only fills in for a picture: once the event has a downloaded sprite, it is
        // hidden.
        _emblem.GameObject.Active = newsItem.NewsEvent.DownloadedSprite == null;
        _typeText.ShowWithLocalization(news.Type switch
        {
            NewsType.PatchNotes => MessageCenterLocalizationKey.PatchNotes,
            NewsType.SpecialOffer => MessageCenterLocalizationKey.SpecialOffer,
            _ => MessageCenterLocalizationKey.SpecialEvent,
        });
    }

    /// <summary>
    /// Item and callback are set together in InitializeView. Before that the callback is null and a
    /// press does nothing, so the null Item is never passed on.
    /// </summary>
    public void OnNewsAction() => _onNewsAction?.Invoke(Item!, false);
}
