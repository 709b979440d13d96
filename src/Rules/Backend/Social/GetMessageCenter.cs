/*
 * Fetches in one answer the player's messages, what was done with them, and three separate lists
 * of scheduled events: mails with resources, news and interstitials.
 */
using Ombrel.Brimlo;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>Asks for the player's mails and news.</summary>
[SfcRequest("n.msgcenter.get")]
public sealed class GetMessageCenterRequest : SfcRequest<GetMessageCenterResponse>, IRepeatable;

[SfcResponse("n.msgcenter.get")]
public sealed class GetMessageCenterResponse : SfcResponse
{
    [SfcParameter("mail")] public List<InGameMessage> Messages { get; set; } = [];
    /// <summary>
    /// Status is kept here by message id, not in the lists beside it, so the two are read together.
    /// </summary>
    [SfcParameter("save")] public MessageCenterData Save { get; set; } = new();
    [SfcParameter("resMail")] public List<ScheduledEvent> ResourcesMail { get; set; } = [];
    [SfcParameter("news")] public List<ScheduledEvent> News { get; set; } = [];
    [SfcParameter("interstitial")] public List<ScheduledEvent> Interstitials { get; set; } = [];
}
