using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Adds the battle energies that have grown.</summary>
internal sealed class RefillEnergiesHandler : PlayerCommandHandler<BattleEnergiesAutoRefillRequest, BattleEnergiesAutoRefillResponse>
{
    protected override BattleEnergiesAutoRefillResponse Handle(BattleEnergiesAutoRefillRequest request, Player player) =>
        new() { UpdatedResources = [.. request.EnergiesToCheck.Select(energy => player.Energies.Grow((ResourceType)energy))] };
}

/// <summary>Takes the energy for a battle on the map. The client fights it by itself.</summary>
internal sealed class GetBattleHandler : PlayerCommandHandler<GetBattleRequest, GetBattleResponse>
{
    protected override GetBattleResponse Handle(GetBattleRequest request, Player player)
    {
        var type = (BattleType)request.BattleType;
        if (type is not (BattleType.Exploration or BattleType.Alpha))
        {
            throw new CommandException($"There are no battles of the type {type} yet.", CommandException.ServerError);
        }

        var energy = player.Energies.Spend(ResourceType.PuzzleEnergy, player.Map.GetBattleCost(request.BattleId), ErrorType.BattleNotEnoughResources);
        player.State.Battle = new StartedBattle(type, request.BattleId, player.Now);
        return new GetBattleResponse { UpdatedResources = [energy], DragonLoots = [] };
    }
}

/// <summary>Lets the player go on after a defeat, for runes.</summary>
internal sealed class ContinueBattleHandler : PlayerCommandHandler<ContinueBattleRequest, ContinueBattleResponse>
{
    protected override ContinueBattleResponse Handle(ContinueBattleRequest request, Player player)
    {
        player.Wallet.Spend(ResourceType.Rune, player.Content.Options.BattleConfig?.ContinueCost ?? 0, ErrorType.BattleContinueNotEnoughRunes);
        return new ContinueBattleResponse { UpdatedResources = player.Game.Resources };
    }
}

/// <summary>Gives what the battle earned that the player is in. What the client would like to have does not count.</summary>
internal sealed class BattleEndHandler : PlayerCommandHandler<BattleEndRequest, BattleEndResponse>
{
    protected override BattleEndResponse Handle(BattleEndRequest request, Player player)
    {
        var result = Read(request);
        if (player.State.Battle is not { } battle || battle.BattleId != result.BattleId)
        {
            throw new CommandException($"The player is in no battle {result.BattleId}.", CommandException.ServerError);
        }

        player.State.Battle = null;
        var rewards = player.Map.EndBattle(battle.BattleId, result.IsPlayerVictory, result.AlphaDealtDamage);
        BattleMissions.Count(player.Missions, battle.Type, result, rewards);
        return new BattleEndResponse
        {
            UpdatedResources = player.Game.Resources,
            Rewards = rewards,
            ExplorationState = player.State.Exploration,
            ShopState = player.Game.ShopState,
            TrustState = player.Game.TrustPoints,
        };
    }

    private static BattleEndData Read(BattleEndRequest request)
    {
        try
        {
            return SerializationUtils.DeserializedFromServerBinary<BattleEndData>(string.Concat(request.Data));
        }
        catch (Exception damage) when (damage is FormatException or ThriftException or InvalidDataException)
        {
            throw new CommandException($"The result of the battle cannot be read: {damage.Message}", CommandException.ServerError);
        }
    }
}
