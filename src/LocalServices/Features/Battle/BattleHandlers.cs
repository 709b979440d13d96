using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Adds the battle energies that have grown.</summary>
internal sealed class RefillEnergiesHandler : PlayerCommandHandler<BattleEnergiesAutoRefillRequest, BattleEnergiesAutoRefillResponse>
{
    protected override BattleEnergiesAutoRefillResponse Handle(BattleEnergiesAutoRefillRequest request, Player player) =>
        new() { UpdatedResources = [.. request.EnergiesToCheck.Select(energy => player.Energies.Grow((ResourceType)energy))] };
}

/// <summary>Begins the battle that its feature finds for the request.</summary>
internal sealed class GetBattleHandler : PlayerCommandHandler<GetBattleRequest, GetBattleResponse>
{
    protected override GetBattleResponse Handle(GetBattleRequest request, Player player)
    {
        player.Game.TeamState.CurrentTeamIndex = request.CurrentTeamIndex;
        return player.Battles.Open(BattleKind.Of((BattleType)request.BattleType).Plan(player, request), request.RestrictedTeam);
    }
}

/// <summary>Checks the latest moves.</summary>
internal sealed class ValidateBattleHandler : PlayerCommandHandler<ValidateBattleRequest, ValidateBattleResponse>
{
    protected override ValidateBattleResponse Handle(ValidateBattleRequest request, Player player) =>
        player.Battles.Check(BattleRecords.Read<BatchClientMove>(request.Data).Moves ?? []);
}

/// <summary>Checks all moves, after a reconnection.</summary>
internal sealed class ReValidateBattleHandler : PlayerCommandHandler<ReValidateBattleRequest, ValidateBattleResponse>
{
    protected override ValidateBattleResponse Handle(ReValidateBattleRequest request, Player player) =>
        player.Battles.CheckAgain(BattleRecords.Read<RevalidationPayload>(request.Data));
}

/// <summary>Lets the player go on after a defeat. The battle decides the price, not the request.</summary>
internal sealed class ContinueBattleHandler : PlayerCommandHandler<ContinueBattleRequest, ContinueBattleResponse>
{
    protected override ContinueBattleResponse Handle(ContinueBattleRequest request, Player player) => player.Battles.Continue(request.BattleId);
}

/// <summary>Gives what the battle has earned. What the client would like to have does not count.</summary>
internal sealed class BattleEndHandler : PlayerCommandHandler<BattleEndRequest, BattleEndResponse>
{
    protected override BattleEndResponse Handle(BattleEndRequest request, Player player) =>
        player.Battles.End(BattleRecords.Read<BattleEndData>(request.Data));
}

/// <summary>The records that battle commands carry in pieces of text.</summary>
internal static class BattleRecords
{
    public static T Read<T>(List<string> pieces) where T : IRecord, new()
    {
        try
        {
            return SerializationUtils.DeserializedFromServerBinary<T>(string.Concat(pieces));
        }
        catch (Exception damage) when (damage is FormatException or ThriftException or InvalidDataException)
        {
            throw new CommandException($"The {typeof(T).Name} cannot be read: {damage.Message}", CommandException.ServerError);
        }
    }
}
