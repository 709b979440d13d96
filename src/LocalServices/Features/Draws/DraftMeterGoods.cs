/*
 * Sells a claim that pays more: List offers a product for each meter of the cycle that names one,
 * and Deliver claims the current meter with its rewards paid UpsellMultiplier times.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The claim of a meter that pays several times over.</summary>
internal sealed class DraftMeterGoods : IStoreGoods
{
    private const int Cents = 299;

    public IEnumerable<StoreProduct> List(Player player) =>
        from meter in player.Draws.Meter.Cycle.Select(player.Content.Drafts.GetDraftMeterDataById)
        where !string.IsNullOrEmpty(meter.ExtraRewardProductId)
        select new StoreProduct(meter.ExtraRewardProductId!, meter.NameId!, Cents);

    /// <summary>
    /// Refuses the product of another meter and that of a burnt one; Claim itself then refuses a
    /// meter that isn't claimable yet.
    /// </summary>
    public RewardPayload Deliver(string productKey, Player player) =>
        player.Draws.Meter is { Current: { } current } meter && current.ExtraRewardProductId == productKey && !current.IsBurnt(meter.State, player.Now)
            ? meter.Claim((int)current.UpsellMultiplier)
            : throw new CommandException($"{productKey} would multiply nothing.", ErrorType.DraftMeterNotReadyToClaim);
}
