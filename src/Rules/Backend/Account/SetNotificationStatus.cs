using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes whether the player wants to hear of progress.</summary>
[SfcRequest("n.player.set_notification_status")]
public sealed class SetNotificationStatusRequest : BackendRequest<BackendResponse>, IRepeatable
{
    [SfcParameter("enabled")] public bool Enabled { get; set; }
}
