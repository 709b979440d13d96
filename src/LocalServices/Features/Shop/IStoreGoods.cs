namespace Kelvar.LocalServices.Features;

/// <summary>Something that the store sells for play money.</summary>
/// <param name="Title">The key of a text.</param>
/// <param name="SubscriptionId">Above 0 for a subscription.</param>
public sealed record StoreProduct(string Key, string Title, int Cents, int SubscriptionId = 0);

/// <summary>The products that one feature sells in the store. The services find each such class.</summary>
public interface IStoreGoods
{
    /// <summary>The game asks once, when it starts: what will be on sale within the next weeks belongs here too.</summary>
    IEnumerable<StoreProduct> List(Player player);

    /// <summary>Hands over one of the listed products, or refuses with a <see cref="CommandException"/>: then nothing is charged.</summary>
    RewardPayload Deliver(string productKey, Player player);
}
