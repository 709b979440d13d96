using Kelvar.Core;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Redeems the campaign of a link that has opened the game, and leads the player to the mail that it brings.</summary>
public sealed class DeepLinkController : IController
{
    private const string CampaignParameter = "campaignId";

    private readonly BusConnections _connections = new();

    /// <summary>A link waits until the game is open, also the one that begins anew.</summary>
    private bool _enabled;

    public DeepLinkController()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().AppInitDone, EnableDeepLinkAndCheck);
        _connections.Connect(LinkArrived, () => OnFocusCheckForDeepLink(hasFocus: true));
        RuntimeHook.OnApplicationFocused += OnFocusCheckForDeepLink;
    }

    /// <summary>Fired by the host for a link that comes while the game has the focus already.</summary>
    public static BusEvent LinkArrived { get; } = new();

    /// <summary>None for a link that the game has no use for.</summary>
    public static string? FindCampaign(DeepLinkInfos link) => link.Params.GetValueOrDefault(CampaignParameter) is { Length: > 0 } campaign ? campaign : null;

    public void Update()
    {
    }

    public void Dispose()
    {
        _connections.Dispose();
        RuntimeHook.OnApplicationFocused -= OnFocusCheckForDeepLink;
    }

    private static void CheckForDeepLink()
    {
        if (FindCampaign(DeepLink.Consume()) is { } campaign)
        {
            Redeem(campaign);
        }
    }

    /// <summary>The link is handed out only once, so a second try has to go with the code that was in it.</summary>
    private static void Redeem(string campaign) => ApplicationFacade.GetManager<IBackend>()
        .ConsumeDeepLink(new DeepLinkMessageCenterRequest { SecretCode = campaign })
        .AddFulfilled(OnDeepLinkConsumeSuccess)
        .AddFailed(error => OnDeepLinkConsumeError(error, campaign));

    private static void OnDeepLinkConsumeError(BackendError error, string campaign) =>
        NetworkUtil.HandleErrorWithRetry(error, () => Redeem(campaign), inBootstrap: false);

    private static void OnDeepLinkConsumeSuccess(DeepLinkMessageCenterResponse response)
    {
        var social = SocialManager.Instance;
        social.GetManager<MessageCenterManager>().GetMessageCenter();
        if (response.RewardAmount > 0)
        {
            social.GetEventBus<MessageCenterEventBus>().MessageCenterUpdated.ConnectOnce(GoToMail);
        }
        else if (FindReason(response.Status) is { } reason)
        {
            ScreenGate.Offer(() => Explain(reason));
        }
    }

    /// <summary>The key of the text that says why a link brings nothing; none where its gift has come already.</summary>
    private static string? FindReason(RewardResponse status) => status switch
    {
        RewardResponse.Success or RewardResponse.AlreadyRedeemedCode => null,
        RewardResponse.InvalidCode => "link_unknown",
        RewardResponse.EarlyCodeRedemption => "link_too_early",
        _ => "link_too_late",
    };

    private static void Explain(string reason)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<InfoPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("link_refused_title", reason);
    }

    /// <summary>Where the player is busy, the badge of the mail tells him.</summary>
    private static void GoToMail() => ScreenGate.Offer(SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().ShowMessageCenterView.Invoke);

    private void EnableDeepLinkAndCheck()
    {
        _enabled = true;
        CheckForDeepLink();
    }

    private void OnFocusCheckForDeepLink(bool hasFocus)
    {
        if (hasFocus && _enabled)
        {
            CheckForDeepLink();
        }
    }
}
