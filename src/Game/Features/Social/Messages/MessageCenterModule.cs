/*
 * Builds the message centre and registers its parts with the given SocialManager. Create makes two
 * event buses, a model for each kind of message with one that joins them, a controller for each
 * kind, and the manager over them all. The objects passed to the constructor are handed on to the
 * mailbox model, the controllers and the manager. Models come before controllers because the
 * controllers are built on them.
 */
using Social;

namespace Kelvar;

/// <summary>Mail, news and interstitials.</summary>
public sealed class MessageCenterModule(
    IMessageCenter navigation,
    IMessageItemPanel messageItemPanelImplementation,
    IMailbox mailboxImplementation,
    INews newsImplementation,
    IInterstitial interstitialImplementation) : IModule
{
    public void Create(SocialManager socialManager)
    {
        var (events, viewEvents) = (new MessageCenterEventBus(), new MessageCenterViewEventBus());
        socialManager.RegisterEventBus(viewEvents);
        socialManager.RegisterEventBus(events);

        // The joint model holds the same three instances that are registered singly below, so both
        // ways of looking them up reach one state.
        var model = new MessageCenterModel(new MailboxModel(mailboxImplementation), new NewsModel(), new InterstitialModel());
        socialManager.RegisterModel(model.MailboxModel);
        socialManager.RegisterModel(model.NewsModel);
        socialManager.RegisterModel(model.InterstitialModel);
        socialManager.RegisterModel(model);

        var news = new NewsController(model.NewsModel, newsImplementation);
        var mailbox = new MailboxController(model.MailboxModel, events, viewEvents, mailboxImplementation);
        var interstitials = new InterstitialController(model.InterstitialModel, interstitialImplementation);
        socialManager.RegisterController(news);
        socialManager.RegisterController(mailbox);
        socialManager.RegisterController(interstitials);
        socialManager.RegisterManager(new MessageCenterManager(mailbox, news, interstitials, events, viewEvents, navigation, model, messageItemPanelImplementation));
    }
}
