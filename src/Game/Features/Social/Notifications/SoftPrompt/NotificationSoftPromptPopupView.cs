/*
 * Shows the question as a popup. When the player confirms, the handler closes it and raises
 * RegisterForNotification, on which SystemNotificationSoftPromptController has the platform
 * register and tells the server.
 */
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The game's question whether it may send notifications.</summary>
public sealed class NotificationSoftPromptPopupHandler : PopupHandlerBase<NotificationSoftPromptPopupView>
{
    public override bool CanBackOut => true;

    public override void OnShow() => PopupView.Show(ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Guild), OnConfirm);

    private void OnConfirm()
    {
        // A confirmation for which Close gives null registers nothing.
        if (Close() != null)
        {
            ApplicationFacade.GetEventBus<NotificationEventBus>().RegisterForNotification.Invoke();
        }
    }
}

/// <summary>Lists what the player would be told about.</summary>
public sealed partial class NotificationSoftPromptPopupView : SocialPopupViewBase
{
    [Authored] private GameObject _alphas;
    [Authored] private GameObject _more;
    [Authored] private ConfirmationButtonBlock _confirmationButton;

    /// <summary>
    /// One of the two objects is active at a time: _alphas once the guild feature is unlocked,
    /// _more before that.
    /// </summary>
    public void Show(bool knowsGuilds, Action onConfirm)
    {
        (_alphas.Active, _more.Active) = (knowsGuilds, !knowsGuilds);
        _confirmationButton.ShowButton(new(onConfirm, "global_notif_soft_prompt_btn"));
    }

    protected override ComponentBlockBase[] GetBlocks() => [_confirmationButton];
}
