/*
 * Lists the membership's month and trial as store products, and turns a bought product key into a
 * call of Membership.Join.
 */
namespace Kelvar.LocalServices.Features;

/// <summary>A month of membership, and the trial.</summary>
internal sealed class MembershipGoods : IStoreGoods
{
    private const int Cents = 499;

    /// <summary>
    /// A package without a key is left out, and without a subscription configuration the list is
    /// empty.
    /// </summary>
    public IEnumerable<StoreProduct> List(Player player)
    {
        var config = player.Content.Options.SubscriptionConfig;
        if (config?.SubscriptionPackage is { Length: > 0 } month)
        {
            yield return new(month, "vip_product_month", Cents, SubscriptionData.OneMonth);
        }

        if (config?.SubscriptionFreeTrialPackage is { Length: > 0 } trial)
        {
            yield return new(trial, "vip_product_trial", 0, SubscriptionData.OneMonthWithFreeTrial);
        }
    }

    public RewardPayload Deliver(string productKey, Player player)
    {
        // Any key other than the month's is taken for the trial. Join throws when the membership
        // is not on offer, and then no event is told.
        player.Membership.Join(isTrial: productKey != player.Content.Options.SubscriptionConfig!.SubscriptionPackage);
        player.Tell(new SubscriptionEvent { SubscriptionData = player.Membership.State, Dragons = player.Game.Dragons, OwnedDragons = player.Game.OwnedDragons });
        return new RewardPayload();
    }
}
