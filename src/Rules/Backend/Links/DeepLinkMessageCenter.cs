/*
 * Sends a link's code and gets back a status and an amount. Both types build directly on
 * SfcRequest and SfcResponse, so nothing that BackendRequest or BackendResponse adds applies here.
 */
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>Redeems the code of a link that has opened the game.</summary>
[SfcRequest("n.msgcenter.deeplink")]
public sealed class DeepLinkMessageCenterRequest : SfcRequest<DeepLinkMessageCenterResponse>, IRepeatable
{
    [SfcParameter("secret_code")] public string SecretCode { get; set; } = "";
}

[SfcResponse("n.msgcenter.deeplink")]
public sealed class DeepLinkMessageCenterResponse : SfcResponse
{
    [SfcParameter("status")] public RewardResponse Status { get; set; }
    [SfcParameter("rewardAmount")] public int RewardAmount { get; set; }
}
