using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>What the shop always sells. Of the offers for one resource in one currency, the one with the most for the money is marked as the best value.</summary>
public sealed class ShopSection() : RecordSection<ShopDatabase, SectionData>("shopSections")
{
    /// <summary>Among the flags of the shop.</summary>
    private const int BestValue = 2;

    protected override void Complete(SectionData section, string name, DataNode value, ContentDraft draft)
    {
        var comparable =
            from offer in section.Offers ?? []
            where offer.Price is { Amount: > 0 }
            let reward = draft.Content.Rewards.GetEntity(offer.Rewards)
            let resource = reward?.GetComponent<ResourceRewardData>()
            where resource is not null
            let worth = reward!.GetComponent<RewardTypeData>()!.Amount!.MaxAmount / offer.Price!.Amount
            group (Offer: offer, Worth: worth) by (offer.Price!.Currency, resource.ResourceType);
        foreach (var (best, _) in comparable.Where(static offers => offers.Count() > 1).Select(static offers => offers.MaxBy(static offer => offer.Worth)))
        {
            // The members' mark closes an offer to others, and stands alone.
            best.Tag |= best.IsVip() ? 0 : BestValue;
        }
    }
}
