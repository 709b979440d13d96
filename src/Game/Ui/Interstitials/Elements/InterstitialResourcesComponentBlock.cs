/*
 * Fills the authored places in order with the resource rewards of an offer. Zip ends with the
 * shorter list: five rewards for three places show the first three, and two rewards leave the
 * third place unfilled.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The resources that an offer gives, as many as there are places for. A tap on one tells what it is.</summary>
public sealed partial class InterstitialResourcesComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private List<ShopBannerResourceLayoutItem> _resourceAnchors = [];

    public void Show(InterstitialElementInfo info)
    {
        HideAndReset();
        if (info.OptionalOffer is not { Offer: var offer })
        {
            return;
        }

        foreach (var (anchor, (reward, amount)) in _resourceAnchors.Zip(RewardUtil.GetResourceRewards(offer.Rewards)))
        {
            Fill(anchor, reward.GetComponent<ResourceRewardData>()!.ResourceType, (long)amount);
            // Called only once a place is filled, so an offer without resources leaves the block
            // hidden.
            Show();
        }
    }

    public override void ResetState() => _resourceAnchors.ForEach(static anchor => anchor.GameObject.Active = false);

    private static void Fill(ShopBannerResourceLayoutItem anchor, ResourceType resource, long amount)
    {
        anchor.ResourceIconImage.Art = AssetDatabase.ResourceIcons.GetIcon(resource)?.Icon;
        anchor.AmountText.Text = "×" + StringUtil.FormatLong(amount, ignoreThousandSymbol: true);
        // The places are used again for later offers, so the component is added once and then only
        // given the new type.
        anchor.GameObject.GetOrAddComponent<InspectableResource>().ResourceType = resource;
        anchor.GameObject.Active = true;
    }
}
