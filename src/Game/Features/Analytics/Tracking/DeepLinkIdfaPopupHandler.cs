/*
 * Shows a popup about tracking and goes on with the caller's callback whichever way it is
 * answered. TriggerDeepLink opens it and ties both answers to ContinueFlowAfterDeeplink, which
 * opens the system's settings only after a yes. OnShow fills in the texts and the two buttons.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Offers a player who has refused tracking the way to the system's settings.</summary>
public sealed class DeepLinkIdfaPopupHandler : IdfaPopupHandler
{
    private const string TitleLocalizationKey = "popup_idfa_decline_deeplink_title";
    private const string MessageLocalizationKey = "popup_idfa_decline_deeplink_content_combo";
    private const string SystemSettings = "app-settings:";

    public Action<DeepLinkIdfaPopupHandler>? OnShowCallback { get; set; }

    public static void TriggerDeepLink(Action? doOnceCallBack = null)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DeepLinkIdfaPopupHandler>(out var popup);
        popup.Question
            .Then(() => ContinueFlowAfterDeeplink(doOnceCallBack, triggerDeepLink: true))
            .Otherwise(() => ContinueFlowAfterDeeplink(doOnceCallBack, triggerDeepLink: false));
    }

    public static void ContinueFlowAfterDeeplink(Action? doOnceCallback, bool triggerDeepLink)
    {
        if (triggerDeepLink)
        {
            WebAddress.Open(SystemSettings);
        }

        // Runs after a no as well, and after a yes right behind the opening of the settings:
        // nothing here waits for the player to come back.
        doOnceCallback?.Invoke();
    }

    public override void OnShow()
    {
        OnShowCallback?.Invoke(this);
        Ask(TitleLocalizationKey, MessageLocalizationKey, "popup_idfa_decline_deeplink_btn_accept", "popup_idfa_decline_deeplink_btn_decline");
        base.OnShow();
    }
}
