/*
 * Shows how many purchases remain of an offer with a limit, never less than 0, and hides itself
 * first so that other interstitials show no count.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>How often an offer with a limit can still be bought.</summary>
public sealed partial class InterstitialOffersLeftComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private Label _offersLeftText;

    public void Show(InterstitialElementInfo info)
    {
        Hide();
        if (info.OptionalOffer?.Offer is { HasPurchaseLimit: true } offer)
        {
            _offersLeftText.Text = ShopUtil.GetRemainingOfferText(Math.Max(ShopUtil.GetRemainingPurchaseCount(offer), 0));
            Show();
        }
    }

    public override void ResetState()
    {
    }
}
