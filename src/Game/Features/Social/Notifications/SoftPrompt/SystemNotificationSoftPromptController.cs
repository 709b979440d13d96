/*
 * Decides when the permission popup appears and keeps the server's record in step with the
 * platform. A started building upgrade or DisplaySoftPrompt leads to a check of permission and
 * timer, while ForceDisplaySoftPrompt shows the popup at once, without counting it. The popup's
 * confirmation comes back as RegisterForNotification, and the server's answers set the timer for
 * the next check.
 */
using Kelvar.Core;
using Kelvar.Navigation;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks the player to allow notifications at a moment when they have something to wait for. The server says how often.</summary>
public sealed class SystemNotificationSoftPromptController : IController
{
    /// <summary>As a time: no question is planned. As a count: notifications are allowed.</summary>
    private const int DisabledTimer = -1;

    private readonly BusConnections _connections = new();
    private readonly NotificationEventBus _events = ApplicationFacade.GetEventBus<NotificationEventBus>();

    public SystemNotificationSoftPromptController()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().BuildingStartedUpgrading, GetSoftPromptPopup);
        _connections.Connect(_events.DisplaySoftPrompt, GetSoftPromptPopup);
        _connections.Connect(_events.ForceDisplaySoftPrompt, ShowSoftPromptPopup);
        _connections.Connect(_events.RegisterForNotification, RegisterForNotifications);
    }

    private static GameNotificationsManager Manager => ApplicationFacade.GetManager<GameNotificationsManager>();

    private static AccountModel Account => ApplicationFacade.GetModel<AccountModel>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static void GetSoftPromptPopup()
    {
        var (isAllowed, isPlanned) = (!Manager.PlatformNotificationDisabled(), Account.NotificationTimer != DisabledTimer);
        // Equal values mean that the server is out of step: allowed but still planned sends -1,
        // neither allowed nor planned sends 0. If allowed and not planned, nothing is left to do.
        if (isAllowed == isPlanned)
        {
            UpdateNotificationServerData(isAllowed ? DisabledTimer : 0);
        }
        else if (isPlanned && ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp >= Account.NotificationTimer)
        {
            // The count goes up inside the callback, so it is sent only when the popup is really
            // shown. After two views it sends 3, and the answer brings the next time.
            ScreenGate.Offer(static () =>
            {
                ShowSoftPromptPopup();
                UpdateNotificationServerData(Account.NotificationViewCount + 1);
            });
        }
    }

    private static void ShowSoftPromptPopup() => ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<NotificationSoftPromptPopupHandler>(out _);

    /// <summary>
    /// Account changes only when the server has answered. After a failure the old timer and count
    /// remain, so a later trigger decides by the same values again.
    /// </summary>
    private static void UpdateNotificationServerData(int count) => ApplicationFacade.GetManager<IBackend>()
        .UpdateNotificationData(new NotificationUpdateRequest { NotificationViewCount = count, IsAndroid = Manager.IsAndroid() })
        .AddFulfilled(static answer => Account.UpdateNotificationData(answer.NotificationTimer, answer.NotificationViewCount))
        .AddFailed(static error => NetworkUtil.HandleOnlyIfServerError(error, null));

    private void RegisterForNotifications()
    {
        Manager.RegisterForNotification();
        // Read again after registering, since the platform has the last word on whether
        // notifications are allowed.
        var isAllowed = !Manager.PlatformNotificationDisabled();
        UpdateNotificationServerData(isAllowed ? DisabledTimer : 0);
        if (isAllowed)
        {
            // Makes GameNotificationsManager run Initialize, which updates the status in
            // ApplicationModel even when the platform already exists.
            _events.InitializePushNotifications.Invoke();
        }
    }
}
