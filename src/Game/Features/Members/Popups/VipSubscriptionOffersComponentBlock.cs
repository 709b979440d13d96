/*
 * Passes the display type to the offers before showing itself; ResetState clears them, which
 * releases their pooled cards.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What members get, in a popup.</summary>
public sealed partial class VipSubscriptionOffersComponentBlock : ComponentBlockBase
{
    [Authored] private VipDetailOffers _offers;

    public void Show(VipDetailOffers.DisplayType displayType)
    {
        _offers.Setup(displayType);
        Show();
    }

    public override void ResetState() => _offers.Clear();
}
