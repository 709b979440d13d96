namespace Kelvar;

/// <summary>What the game does for the buttons of news.</summary>
public interface INews
{
    void TriggerNewsItemFromButton(NewsItemModel newsItem, NewsButtonActionType actionType);

    void TriggerNewsFromPopupButton(NewsItemModel newsItem);
}
