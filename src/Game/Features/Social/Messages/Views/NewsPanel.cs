/*
 * Lists the news of the message centre's model, one NewsItemPanel for each item, with a text for
 * the empty list. ShowPanel reads the model anew at each call, and the tracking ids and the
 * marking as seen go over that same list.
 */
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>The list of news.</summary>
public sealed partial class NewsPanel : MessagePanelBase
{
    /// <summary>Leads to where other people write, and so isn't for children.</summary>
    [Authored] private GameObject _socialNetworks;

    private List<NewsItemModel> News => Parameters.MessageCenterModel.NewsModel.NewsItems;

    public override void ShowPanel()
    {
        InitializeMessages<NewsItemModel, NewsItemPanel>(News, InitializeNewsItemPanel);
        InitializeNoMessage(News.Count > 0, MessageCenterLocalizationKey.EmptyNews);
        InitializeSocialNetworks();
    }

    public IEnumerable<string> GetTrackingIds() => News.Select(static item => item.NewsEvent.TrackingId);

    public void MarkNewsAsSeen() => News.ForEach(static item => item.MarkAsSeen());

    private void InitializeNewsItemPanel(NewsItemPanel panel, NewsItemModel item) =>
        panel.InitializeView(item, Parameters.MessageItemPanelImplementation, Parameters.OnNewsItemPressed);

    /// <summary>
    /// The object is switched on only while SocialUtil reports the age gates as off.
    /// </summary>
    private void InitializeSocialNetworks() => _socialNetworks.Active = SocialUtil.AreAgeGatesOff;
}
