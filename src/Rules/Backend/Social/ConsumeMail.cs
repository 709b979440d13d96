/*
 * Handles mails in three ways: taking one by its id, taking all without naming any, and
 * acknowledging one by its id. Each request has a response with the same command name. The two
 * that take something answer with rewards and updated states, the third with the message center's
 * state alone.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes what a mail brings.</summary>
[SfcRequest("n.msgcenter.consume")]
public sealed class ConsumeMailWithResource : SfcRequest<ConsumeMailWithResourceResponse>, IRewarding
{
    [SfcParameter("mail_id")] public string MailId { get; set; } = "";
}

/// <summary>Takes what all mails bring.</summary>
[SfcRequest("n.msgcenter.consume_all")]
public sealed class ConsumeAllMailWithResourceRequest : SfcRequest<ConsumeAllMailWithResourceResponse>, IRewarding;

/// <summary>Puts a mail away that has been read.</summary>
[SfcRequest("n.msgcenter.acknowledge")]
public sealed class ConsumeMailAcknowledged : SfcRequest<ConsumeMailAcknowledgedResponse>, IRepeatable
{
    [SfcParameter("mail_id")] public string MailId { get; set; } = "";
}

/// <summary>
/// Holds the fields that both ways of taking share; the classes derived from it add only their
/// command names, so a field added here reaches both.
/// </summary>
public abstract class ConsumedMailResponse : BackendResponse
{
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("save")] public MessageCenterData MessageCenterData { get; set; } = new();
    [SfcParameter("trust")] public List<TrustPointsData> Trust { get; set; } = [];
}

[SfcResponse("n.msgcenter.consume")]
public sealed class ConsumeMailWithResourceResponse : ConsumedMailResponse;

[SfcResponse("n.msgcenter.consume_all")]
public sealed class ConsumeAllMailWithResourceResponse : ConsumedMailResponse;

/// <summary>
/// Derives from SfcResponse and not from ConsumedMailResponse, so it has no rewards, resources or
/// trust to read.
/// </summary>
[SfcResponse("n.msgcenter.acknowledge")]
public sealed class ConsumeMailAcknowledgedResponse : SfcResponse
{
    [SfcParameter("save")] public MessageCenterData MessageCenterData { get; set; } = new();
}
