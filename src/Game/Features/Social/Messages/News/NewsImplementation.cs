/*
 * Carries out the button actions of news. An entry in the list comes in with its main action,
 * while a press in the popup first closes the popup and then takes the same path with the popup's
 * action. Each press ends in one click event.
 */
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where the buttons of news lead.</summary>
public sealed class NewsImplementation : INews
{
    public void TriggerNewsItemFromButton(NewsItemModel newsItem, NewsButtonActionType actionType)
    {
        switch (actionType)
        {
            case NewsButtonActionType.OpenNewsPopup:
                SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().ShowNewsPopup.Invoke(newsItem);
                break;
            case NewsButtonActionType.GoToQuest:
                MessageTargets.OpenQuest();
                break;
            case NewsButtonActionType.GoToGacha:
                ShopGachaView.Open();
                break;
            // Both actions open the same shop and differ only in whether it scrolls to the runes.
            case NewsButtonActionType.GoToRuneShop or NewsButtonActionType.GoToRuneShopRunesSection:
                ShopView.OpenRuneShop(scrollToRunesSection: actionType == NewsButtonActionType.GoToRuneShopRunesSection);
                break;
            case NewsButtonActionType.GoToArenaShop:
                ShopView.OpenArenaShop();
                break;
            case NewsButtonActionType.OpenUrl:
                MessageTargets.OpenUrl(newsItem.News.Url, newsItem.News.UseInGameBrowser, newsItem.News.MuteOtherSounds);
                break;
        }

        // Sent for None too, which matches no case. News opened from the list and followed through
        // the popup's button send two events.
        MessageAnalytics.SendClickEvent(NotifType.news, newsItem.NewsEvent.TrackingId);
    }

    public void TriggerNewsFromPopupButton(NewsItemModel newsItem)
    {
        // Backing out comes first, so that it can't close the screen that the action opens.
        ApplicationFacade.GetManager<KelvarNavigationManager>().BackOutPopup();
        TriggerNewsItemFromButton(newsItem, newsItem.News.PopupButtonAction);
    }
}
