/*
 * Carries out cheat commands that set or take back what a subscription brings: the runes
 * collector, the dragons given and the extra storage. Each handler writes straight to the player's
 * game state and returns the part it changed.
 */
namespace Kelvar.LocalServices.Features;

internal sealed class CheatSetRunesCollectorHandler : PlayerCommandHandler<CheatSetRunesCollectorRequest, CheatSetRunesCollectorResponse>
{
    protected override CheatSetRunesCollectorResponse Handle(CheatSetRunesCollectorRequest request, Player player)
    {
        // The upper bound keeps the cast to int below from overflowing, since the request's count
        // is of a wider type.
        CheatGate.Require(request is { SubscriptionLevel: >= 1, CollectCount: >= 0 and <= int.MaxValue }, "Levels begin at 1, and collections at 0.");
        var subscription = player.Game.SubscriptionData;
        (subscription.SubscriptionLevel, subscription.CollectCount) = (request.SubscriptionLevel, (int)request.CollectCount);
        (subscription.LastCollectTime, subscription.LastTimeTapRunesCollector) = (request.LastCollectTime, request.LastTapRunesCollectorTime);
        return new CheatSetRunesCollectorResponse { SubscriptionData = subscription };
    }
}

internal sealed class CheatRemoveVipDragonHandler : PlayerCommandHandler<CheatRemoveVipDragonRequest, CheatRemoveVipDragonResponse>
{
    protected override CheatRemoveVipDragonResponse Handle(CheatRemoveVipDragonRequest request, Player player)
    {
        var game = player.Game;
        // Dragons are matched by the id of their kind and not by uid, so two of a listed kind both
        // go. The list is read here and may be cleared only afterwards.
        game.Dragons.RemoveAll(dragon => game.SubscriptionData.DragonsGiven.Contains(dragon.Id));
        game.SubscriptionData.DragonsGiven.Clear();
        RosterCheats.TidyUp(player);
        return new CheatRemoveVipDragonResponse { SubscriptionData = game.SubscriptionData, Dragons = game.Dragons, Teams = game.TeamState.Teams };
    }
}

internal sealed class CheatRemoveVipExtraStorageHandler : PlayerCommandHandler<CheatRemoveVipExtraStorageRequest, CheatRemoveVipExtraStorageResponse>
{
    protected override CheatRemoveVipExtraStorageResponse Handle(CheatRemoveVipExtraStorageRequest request, Player player)
    {
        // Only the extra room is set to 0; the dragons stay as they are.
        player.Game.CapacityState.ExtraVipRosterStorage = 0;
        return new CheatRemoveVipExtraStorageResponse { CapacityStorage = player.Game.CapacityState };
    }
}
