using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <content>Gives up the battle's own state for the one of a server that disagrees with it.</content>
public partial class BattleManager
{
    private GameState? _queuedGameStateReset;

    /// <summary>The server has refused moves and sent its own state. It is taken as soon as nothing plays.</summary>
    public void ServerFailedValidation(GameState newGameState)
    {
        _queuedGameStateReset = newGameState;
        if (_currentRunningAction is null)
        {
            ExecuteGameStateReset();
        }
    }

    /// <summary>Builds the tiles of a recorded board. A kind of tile that does not exist becomes a plain one.</summary>
    public static void ForceGridState(Match3InstanceData instanceData, GridState gridState)
    {
        var tiles = gridState.Tiles ?? [];
        for (var x = 0; x < gridState.Width; x++)
        {
            for (var y = 0; y < gridState.Height; y++)
            {
                var tile = CreateTile(tiles[x * gridState.Height + y]);
                tile.Coordinates = new CellCoord(x, y);
                instanceData.TileGrid[x, y] = tile;
            }
        }

        instanceData.NextTileUid = gridState.NextTileUid;
    }

    private void ExecuteGameStateReset()
    {
        if (_queuedGameStateReset is not { } state)
        {
            return;
        }

        _queuedGameStateReset = null;
        SetAutoPlayMode(AutoplayMode.Off);
        EventBus.StateReset.Invoke();
        if (state.Grid is { } grid)
        {
            ForceGridState(Board, grid);
            OutputEventBus.ForceGridState.Invoke(Board);
        }

        if (ForceTeams(state) is { } action)
        {
            PlayAction(action);
        }

        ForceRandom(Board.Random, state.M3Random);
        ForceRandom(Rng, state.BtlRandom);
    }

    /// <summary>Effects first: placing them may change numbers, which the server's then correct.</summary>
    private BattleAction? ForceTeams(GameState state)
    {
        using var playerTicks = ListPool.GetList<ITickable>();
        using var enemyTicks = ListPool.GetList<ITickable>();
        using var actions = ListPool.GetList<BattleAction>();
        actions.AddStep(AbilityHandler.ForceAbilityState(
            state.Abilities ?? new AbilityState(),
            GetAllTeamsEnvironmentParameters(isPlayer: true),
            GetAllTeamsEnvironmentParameters(isPlayer: false),
            playerTicks,
            enemyTicks));
        BattleSystem.RegisterEffectsForTick(playerTicks, isPlayer: true);
        BattleSystem.RegisterEffectsForTick(enemyTicks, isPlayer: false);
        if (state.Players is { } players)
        {
            InstanceData.ForcePlayerState(players);
            actions.AddStep(BattleSystem.ForcePlayerDragonStates(players.Dragons ?? []));
        }

        if (state.Enemies is { } enemies)
        {
            InstanceData.ForceEnemyState(enemies);
            actions.AddStep(BattleSystem.ForceEnemyDragonStates(enemies.Dragons ?? []));
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }

    private static void ForceRandom(Random random, RandomState? state)
    {
        if (state?.SeedArray is { } seedArray)
        {
            random.ForceState(state.Inext, state.Inextp, seedArray);
        }
    }

    private static BaseTile CreateTile(TileState state) => (TileType)state.SpecialType switch
    {
        TileType.Row => new KelvarRowTile(state.Uid, state.Type),
        TileType.Column => new KelvarColumnTile(state.Uid, state.Type),
        TileType.Bomb => new KelvarBombTile(state.Uid, state.Type),
        TileType.Color => new KelvarColorMatchTile(state.Uid, state.Type),
        _ => new KelvarDefaultTile(state.Uid, state.Type),
    };
}
