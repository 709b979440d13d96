using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Says whether a raid may be entered: while it runs, and by one who comes back to a battle that he has begun in it.</summary>
internal sealed class ValidateAlphaBattleHandler : PlayerCommandHandler<ValidateAlphaBattleRequest, ValidateAlphaBattleResponse>
{
    protected override ValidateAlphaBattleResponse Handle(ValidateAlphaBattleRequest request, Player player)
    {
        var raids = GuildRaids.Of(player);
        var isBack = player.Battles.Current?.BattleId == request.UUID;
        var mayEnter = raids?.Find(request.UUID)?.State switch
        {
            WorldAlphaState.InProgress => true,
            WorldAlphaState.Pending or WorldAlphaState.Defeated => isBack,
            WorldAlphaState.Escaped => isBack && player.Battles.Current!.Outcome != null,
            _ => false,
        };
        player.Tell(new ValidateAlphaBattleCommand
        {
            Error = mayEnter ? null
                : new(isBack ? ErrorType.GuildAlphaEventTimeout : ErrorType.GuildAlphaEventValidationFailed, $"The player's guild is not in the raid {request.UUID}."),
            GuildWorldAlphaStorage = mayEnter ? null : raids?.Storage,
        });
        return new();
    }
}

/// <summary>Lets a member into the guild's loop for a token of his own.</summary>
internal sealed class CreateAlphaLoopHandler : CommandHandler<CreateAlphaLoopRequest, CreateAlphaLoopResponse>
{
    protected override CreateAlphaLoopResponse Handle(CreateAlphaLoopRequest request, Session session)
    {
        var loops = session.World.RaidLoops;
        switch (request.AccountId == session.AccountId ? loops.Check(request.AccountId, request.LoopToken) : RaidLoops.Verdict.Refused)
        {
            case RaidLoops.Verdict.Admitted:
                session.Push(new CreateAlphaLoopCommand { LoopUuid = loops.Join(session) });
                session.Push(new JoinAlphaLoopCommand { Success = true });
                return new();
            case RaidLoops.Verdict.Expired:
                session.Push(new JoinAlphaLoopTokenExpiredCommand());
                return new();
            default:
                throw new CommandException("The token doesn't let this player into a raid.", ErrorType.GuildAlphaEventLoopJoinFailed);
        }
    }
}

/// <summary>Tells what a battle has brought, as often as it is asked. The damage that the client names doesn't count.</summary>
internal sealed class EndAlphaBattleHandler : PlayerCommandHandler<EndAlphaBattleRequest, EndAlphaBattleResponse>
{
    protected override EndAlphaBattleResponse Handle(EndAlphaBattleRequest request, Player player)
    {
        if (player.World.RaidLoops.FindLoop(player.Account.Id) != request.LoopUuid)
        {
            throw new CommandException("The player is not in this loop.", ErrorType.GuildAlphaEventLoopJoinFailed);
        }

        var battle = player.Battles.Current?.Type == Data.BattleType.WorldAlpha ? player.Battles.Current : null;
        return new()
        {
            LoopUuid = request.LoopUuid,
            GuildWorldAlphaStorage = GuildRaids.Of(player)?.Storage,
            UpdatedResource = player.Game.Resources,
            Rewards = battle?.Outcome?.Rewards,
            BattleUUID = battle?.BattleId,
        };
    }
}

/// <summary>Frees the player's seat. Leaving a loop that is gone is no fault.</summary>
internal sealed class LeaveAlphaBattleHandler : CommandHandler<LeaveAlphaBattleRequest, LeaveAlphaBattleResponse>
{
    protected override LeaveAlphaBattleResponse Handle(LeaveAlphaBattleRequest request, Session session)
    {
        session.World.RaidLoops.Leave(session.AccountId!.Value);
        return new();
    }
}
