/*
 * Sends the wanted visibility. The answer adds no fields, so the new value of
 * SubscriptionData.VipVisible does not come back with it.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Shows or hides the VIP mark.</summary>
[SfcRequest("n.subscription.visibility")]
public sealed class UpdateSubscriptionVisibilityRequest : BackendRequest<UpdateSubscriptionVisibilityResponse>, IRepeatable
{
    [SfcParameter("vip_visible")] public bool VipVisible { get; set; }
}

[SfcResponse("n.subscription.visibility")]
public sealed class UpdateSubscriptionVisibilityResponse : BackendResponse;
