/*
 * Connects the message centre's logic to the game's navigation, downloads and refresh rounds.
 * MessageCenterManager calls it with parameters that hold the models and callbacks, and what the
 * player does goes back through those callbacks. Interstitials are shown one after another, until
 * none is unseen or the screen isn't free.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Cdn;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Opens the game's screens for the message centre, and downloads its pictures.</summary>
public sealed class MessageCenterImplementation : IMessageCenter
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Called once the container is filled. The round of refreshes leaves out who is reading, so that no list changes under his finger.
    /// </summary>
    public static void Initialize()
    {
        var (social, sync) = (SocialManager.Instance, ApplicationFacade.GetModel<GameSyncModel>());
        var model = social.GetModel<MessageCenterModel>();
        sync.GameSyncData[GameSyncType.MessageCenter].Install(social.GetManager<MessageCenterManager>().GetMessageCenter, CanRefreshMessageCenter);

        // Asked anew for each round. OpenInterstitials raises the same flag, so interstitials hold
        // the rounds off too.
        bool CanRefreshMessageCenter() => !model.MessageCenterDisplayed;
    }

    public void OpenMessagePopup(MessagePopupItemParameters parameters)
    {
        Navigation.ShowPopup<MessagePopupHandler>(out var popup);
        popup.OnCreatedParameters = parameters;
        if (parameters.NewsItemModel is { } news)
        {
            MessageAnalytics.SendViewEvent(NotifType.news, [news.NewsEvent.TrackingId]);
        }
    }

    /// <summary>
    /// The view can take its parameters only once it is loaded, so both steps wait for that. If no
    /// load starts, nothing happens.
    /// </summary>
    public void ShowMessageCenter(MessageParameters parameters) => SocialNavigation.LoadView<MessageCenterView>()?.AddFulfilled(_ =>
    {
        Navigation.Model.GetView<MessageCenterView>()?.Initialize(parameters);
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.News, HudEntryPoint.MessageHUD, default);
    });

    /// <summary>
    /// Gives null when what was loaded isn't a Sprite.
    /// </summary>
    public async Task<Sprite?> LoadPicture(string path, bool isPartialPath) =>
        await ApplicationFacade.GetManager<CdnManager>().Downloader.LoadTextureAsync(path, replaceRequired: isPartialPath) as Sprite;

    /// <summary>Where interstitials aren't improved, an offer has its own popup, and the next one follows that.</summary>
    public void ShowInterstitials(InterstitialParameters parameters)
    {
        if (parameters.InterstitialModel.GetNextUnseenInterstitial() is not { } next)
        {
            parameters.OnInterstitialExit?.Invoke();
        }
        else if (InterstitialModel.IsImproved || next.InterstitialEvent.Type != InterstitialEventType.SpecialOffer)
        {
            InterstitialImplementation.ShowInterstitial(parameters);
        }
        else
        {
            // Taken out before the popup opens, because the call below asks for the next unseen
            // one and would otherwise get this offer again.
            parameters.InterstitialModel.UnseenInterstitialItems.Remove(next);
            Navigation.ShowPopup<NewOfferPopupHandler>(out var popup);
            popup.OfferId = next.InterstitialEvent.FeatureId!;
            popup.Question.Finally(() =>
            {
                // False marks the offer as read and sets its next date without starting its
                // action.
                parameters.OnInterstitialPressed?.Invoke(next, false);
                // With offers A and B, this call shows B after A, and the one after that finds
                // none and calls OnInterstitialExit. If the screen can't be had, the exit is
                // called at once.
                ScreenGate.Offer(() => ShowInterstitials(parameters), otherwise: parameters.OnInterstitialExit);
            });
        }
    }
}
