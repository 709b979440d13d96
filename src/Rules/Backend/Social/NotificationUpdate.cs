/*
 * Reports whether the device runs Android and a count of views, and gets back a timer and a count.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player was asked to allow notifications.</summary>
[SfcRequest("n.player.set_notification_data")]
public sealed class NotificationUpdateRequest : SfcRequest<NotificationUpdateResponse>, IRepeatable
{
    [SfcParameter("isAndroid")] public bool IsAndroid { get; set; }
    [SfcParameter("notificationViewCount")] public int NotificationViewCount { get; set; }
}

[SfcResponse("n.player.set_notification_data")]
public sealed class NotificationUpdateResponse : SfcResponse
{
    [SfcParameter("notificationTimer")] public long NotificationTimer { get; set; }
    /// <summary>
    /// Uses the same key as the count in the request, but holds the number that the answer brings.
    /// </summary>
    [SfcParameter("notificationViewCount")] public int NotificationViewCount { get; set; }
}
