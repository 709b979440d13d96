using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>What the shop always sells. Of the offers for one resource in one currency, the one that gives clearly the most for the money is marked as the best value.</summary>
public sealed class ShopSection() : RecordSection<ShopDatabase, SectionData>("shopSections")
{
    /// <summary>Among the flags of the shop.</summary>
    private const int BestValue = 2;

    /// <summary>How many times as much it gives as the next best. Anything less would hardly be worth the higher price.</summary>
    private const float ClearlyMore = 4 / 3f;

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
        foreach (var offers in comparable)
        {
            // The members' mark closes an offer to others, and stands alone.
            if (offers.OrderByDescending(static offer => offer.Worth).Take(2).ToList() is [var best, var next] && best.Worth >= next.Worth * ClearlyMore && !best.Offer.IsVip())
            {
                best.Offer.Tag |= BestValue;
            }
        }
    }
}
