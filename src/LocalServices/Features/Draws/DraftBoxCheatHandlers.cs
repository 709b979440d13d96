/*
 * Carries out cheat commands on draft boxes by way of DraftBoxes, which refuses a box that no
 * running event offers. One empties a box, one buys a chosen item, and one changes how often a box
 * can be refilled.
 */
namespace Kelvar.LocalServices.Features;

/// <summary>
/// Range fixes the number of draws before the first Take lowers PullsLeft. Take asks no price, and
/// free draws won on the way stay in the player's count.
/// </summary>
internal sealed class CheatDraftBoxDepleteHandler : PlayerCommandHandler<CheatDraftBoxDepleteRequest, CheatDraftBoxDepleteResponse>
{
    protected override CheatDraftBoxDepleteResponse Handle(CheatDraftBoxDepleteRequest request, Player player) => new()
    {
        Rewards = Enumerable.Range(0, player.Draws.Boxes.StateOf(request.BoxId).PullsLeft)
            .Select(_ => player.Draws.Boxes.Take(request.BoxId).Rewards)
            .Aggregate(new RewardPayload(), RewardPayload.Add),
        UpdatedResources = player.Game.Resources,
        ShopState = player.Game.ShopState,
        TrustState = player.Game.TrustPoints,
        Drafts = player.Draws.State,
    };
}

/// <summary>
/// RewardId is compared with the item's key in the box. The purchase costs a free draw or runes as
/// usual.
/// </summary>
internal sealed class CheatDraftBoxBuySpecificRewardHandler : PlayerCommandHandler<CheatDraftBoxBuySpecificRewardRequest, BuyDraftBoxResponse>
{
    protected override BuyDraftBoxResponse Handle(CheatDraftBoxBuySpecificRewardRequest request, Player player) =>
        BuyDraftBoxHandler.Tell(player.Draws.Boxes.Buy(request.BoxId, request.RewardId), player);
}

internal sealed class CheatDraftBoxOverrideRefreshAmountHandler
    : PlayerCommandHandler<CheatDraftBoxOverrideRefreshAmountRequest, CheatDraftBoxOverrideRefreshAmountResponse>
{
    protected override CheatDraftBoxOverrideRefreshAmountResponse Handle(CheatDraftBoxOverrideRefreshAmountRequest request, Player player)
    {
        // The amount takes effect only while IsOverriden is set.
        CheatGate.Require(request.RefreshAmount >= -1, "A box is refilled 0 times or more; -1 sets no limit.");
        var state = player.Draws.Boxes.StateOf(request.BoxId);
        (state.RefreshAmountOverride, state.IsRefreshAmountOverriden) = (request.RefreshAmount, request.IsOverriden);
        return new() { Drafts = player.Draws.State };
    }
}
