using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes which messages the player has seen.</summary>
[SfcRequest("n.msgcenter.status.update")]
public sealed class UpdateMessageStatusRequest : SfcRequest<UpdateMessageStatusResponse>, IRepeatable
{
    [SfcParameter("seen_msgs")] public List<string> SeenMessages { get; set; } = [];

    /// <summary>When an announcement may be shown again, by its id.</summary>
    [SfcParameter("seen_ts")] public Dictionary<string, long> MessageTimestamps { get; set; } = [];
}

[SfcResponse("n.msgcenter.status.update")]
public sealed class UpdateMessageStatusResponse : SfcResponse;
