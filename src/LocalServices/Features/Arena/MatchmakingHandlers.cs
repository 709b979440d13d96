/*
 * Answers the client's arena matchmaking requests, each by a single step on the player's
 * Matchmaker or his private arena data. A search only names a rival, over the connection marked
 * here as a queue; a second request must then accept him before he becomes the opponent.
 * Matchmaker's refusals are thrown as CommandException, so no response is built after one. The
 * responses that follow a step hand back the private arena data as that step has left it.
 */
using OmbrelNet.Matchmaking;

namespace Kelvar.LocalServices.Features;

internal sealed class CreateMatchmakingQueueHandler : SideCommandHandler<MatchmakingCreateNotificationQueueRequest, MatchmakingCreateNotificationQueueResponse>
{
    protected override MatchmakingCreateNotificationQueueResponse Handle(MatchmakingCreateNotificationQueueRequest request, Session session)
    {
        // Matchmaker.Announce looks for this mark on sessions with the player's account id;
        // without one, the answer goes through player.Tell instead.
        session.Note<MatchmakingQueue>();
        return new();
    }
}

internal sealed class MatchmakingHandler : PlayerCommandHandler<ArenaMatchmakingRequest, ArenaMatchmakingResponse>
{
    protected override ArenaMatchmakingResponse Handle(ArenaMatchmakingRequest request, Player player)
    {
        player.Arena.Matchmaker.Search();
        // A rival who was found isn't in here, as only Announce names him. After a search in vain
        // it holds the raised MatchmakingAttempt.
        return new() { Private = player.Arena.Own };
    }
}

internal sealed class MatchmakingOpponentHandler : PlayerCommandHandler<ArenaMatchmakingOpponentRequest, ArenaMatchmakingOpponentResponse>
{
    protected override ArenaMatchmakingOpponentResponse Handle(ArenaMatchmakingOpponentRequest request, Player player)
    {
        // Only the id that the last search offered passes, and accepting sets that offer back to
        // 0.
        player.Arena.Matchmaker.Accept(request.AccountId);
        return new() { Private = player.Arena.Own };
    }
}

internal sealed class RequestBotHandler : PlayerCommandHandler<MatchmakingRequestBotRequest, MatchmakingRequestBotResponse>
{
    protected override MatchmakingRequestBotResponse Handle(MatchmakingRequestBotRequest request, Player player)
    {
        player.Arena.Matchmaker.TakeBot();
        return new() { Private = player.Arena.Own };
    }
}

internal sealed class RerollHandler : PlayerCommandHandler<ArenaMatchmakingRerollRequest, ArenaMatchmakingRerollResponse>
{
    protected override ArenaMatchmakingRerollResponse Handle(ArenaMatchmakingRerollRequest request, Player player)
    {
        player.Arena.Matchmaker.Reroll();
        // Resources go along because a reroll outside the lesson spends a free reroll or runes.
        return new() { UpdatedResources = player.Game.Resources, PrivateArenaData = player.Arena.Own };
    }
}

internal sealed class OpponentExpiredHandler : PlayerCommandHandler<MatchmakingOpponentExpiredRequest, MatchmakingOpponentExpiredResponse>
{
    protected override MatchmakingOpponentExpiredResponse Handle(MatchmakingOpponentExpiredRequest request, Player player)
    {
        // Clears the opponent without searching for another; the client has to ask for that.
        player.Arena.Matchmaker.Expire();
        return new() { Private = player.Arena.Own };
    }
}

internal sealed class RevengeHandler : PlayerCommandHandler<ArenaMatchmakingRevengeRequest, ArenaMatchmakingRevengeResponse>
{
    protected override ArenaMatchmakingRevengeResponse Handle(ArenaMatchmakingRevengeRequest request, Player player)
    {
        player.Arena.Matchmaker.SeekRevenge(request.OpponentId);
        return new() { PrivateArenaData = player.Arena.Own };
    }
}

internal sealed class CancelRevengeHandler : PlayerCommandHandler<ArenaMatchmakingCancelRevengeRequest, ArenaMatchmakingCancelRevengeResponse>
{
    protected override ArenaMatchmakingCancelRevengeResponse Handle(ArenaMatchmakingCancelRevengeRequest request, Player player)
    {
        // Needs no running season, unlike seeking revenge, and leaves the matched opponent alone.
        player.Arena.Own.RevengeData = null;
        return new() { PrivateArenaData = player.Arena.Own };
    }
}

internal sealed class RetryHandler : PlayerCommandHandler<ArenaMatchmakingRetryRequest, ArenaMatchmakingRetryResponse>
{
    protected override ArenaMatchmakingRetryResponse Handle(ArenaMatchmakingRetryRequest request, Player player)
    {
        // Bots share the opponent id 0, so BotId has to tell which logged battle is meant.
        player.Arena.Matchmaker.SeekRetry(request.OpponentId, request.BotId);
        return new() { PrivateArenaData = player.Arena.Own };
    }
}

internal sealed class CancelRetryHandler : PlayerCommandHandler<ArenaMatchmakingCancelRetryRequest, ArenaMatchmakingCancelRetryResponse>
{
    protected override ArenaMatchmakingCancelRetryResponse Handle(ArenaMatchmakingCancelRetryRequest request, Player player)
    {
        player.Arena.Own.RetryData = null;
        return new() { PrivateArenaData = player.Arena.Own };
    }
}
