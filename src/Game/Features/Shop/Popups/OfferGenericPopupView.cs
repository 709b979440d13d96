using Kelvar.Engine;

namespace Kelvar;

/// <summary>The popup that is nothing but an offer.</summary>
public sealed partial class OfferGenericPopupView : GenericPopupViewBase
{
    [Authored] public OfferComponentBlock Offer { get; set; }

    [Authored] public GameObject PlayMoneyNote { get; set; }

    protected override void Clear() => Offer.HideAndReset();
}
