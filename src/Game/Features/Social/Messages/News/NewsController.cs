namespace Kelvar;

/// <summary>Leads a pressed piece of news to the action of the button that was pressed.</summary>
public sealed class NewsController(NewsModel newsModel, INews newsImplementation) : IDisposable
{
    public NewsModel NewsModel { get; } = newsModel;

    public void TriggerNewsItemAction(NewsItemModel newsItem, bool inPopup)
    {
        if (inPopup)
        {
            newsImplementation.TriggerNewsFromPopupButton(newsItem);
        }
        else
        {
            newsImplementation.TriggerNewsItemFromButton(newsItem, newsItem.News.MainButtonAction);
        }
    }

    public void Dispose()
    {
    }
}
