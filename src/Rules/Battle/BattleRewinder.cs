using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>
/// Takes a battle to another state: to an earlier one, or to what a server says. It begins the battle anew and plays the commands that
/// lead there. Only a state that no command leads to is put together by hand.
/// </summary>
internal sealed class BattleRewinder(BattleManager battle)
{
    /// <summary>After so many refused moves that leave the server where it was, its battle must be over.</summary>
    private const int MostStandstills = 3;

    private GameState? _queuedGameStateReset;
    private GameState? _latestReset;
    private int _standstills;
    private int _commandsAtReset;

    /// <summary>The battle is not what the server says, and takes no more commands until it is.</summary>
    public bool IsResetPending => _queuedGameStateReset is not null;

    /// <summary>Takes back all but the first commands.</summary>
    public void Rewind(int commandCount)
    {
        List<BattleCommand> kept = [.. battle.Commands.Take(commandCount)];
        Rebuild(() => kept.TrueForAll(battle.Execute));
    }

    public void QueueReset(GameState state)
    {
        // After each reconnection the whole battle is checked again, which may be refused though nobody has moved.
        var hasMoved = battle.Commands.Count > _commandsAtReset;
        _standstills = !BattleSnapshot.AreEqual(state, _latestReset) ? 0 : hasMoved ? _standstills + 1 : _standstills;
        _queuedGameStateReset = _latestReset = state;
    }

    /// <summary>Takes the server's state as soon as nothing plays.</summary>
    public void ExecuteGameStateReset()
    {
        if (_queuedGameStateReset is not { } state || !battle.IsAtRest)
        {
            return;
        }

        _queuedGameStateReset = null;
        ResetTo(state);
        _commandsAtReset = battle.Commands.Count;
        battle.EventBus.StateReset.Invoke();
    }

    private void ResetTo(GameState state)
    {
        List<BattleCommand> commands = [.. battle.Commands];
        Rebuild(() =>
        {
            if (!PlayUntil(state, commands, out var nearest))
            {
                battle.Restart();
                commands[..nearest].TrueForAll(battle.Execute);
                battle.Execute(new BattleCommand.Force(state));
            }

            if (_standstills >= MostStandstills)
            {
                battle.Execute(new BattleCommand.Force(state, IsOver: true));
            }
        });
    }

    /// <summary>Whether the commands lead to the state. If not, so many of them lead into its wave and nearest to it.</summary>
    private bool PlayUntil(GameState state, List<BattleCommand> commands, out int nearest)
    {
        // The server has seen everything before a continue, or it would not have sold it.
        nearest = commands.FindLastIndex(static command => command is BattleCommand.Continue) + 1;
        commands[..nearest].TrueForAll(battle.Execute);
        var played = nearest;
        for (; !BattleSnapshot.Matches(battle, state); played++)
        {
            if (battle.Board.NextTileUid <= state.Grid?.NextTileUid && battle.BattleSystem.AllEnemyDragons.Count == state.Enemies?.Dragons?.Count)
            {
                nearest = played;
            }

            if (played == commands.Count || !battle.Execute(commands[played]))
            {
                return false;
            }
        }

        PlayIdleTurns(state, commands, played);
        return true;
    }

    /// <summary>A skipped turn may leave no trace in a state. It counts as played, so that no turn is left here that the server has used up.</summary>
    private void PlayIdleTurns(GameState state, List<BattleCommand> commands, int played)
    {
        for (; commands.ElementAtOrDefault(played) is BattleCommand.Move move && move.Swap == BattleManager.SkippedMove && battle.Execute(move); played++)
        {
            if (!BattleSnapshot.Matches(battle, state))
            {
                battle.Restart();
                commands[..played].TrueForAll(battle.Execute);
                return;
            }
        }
    }

    /// <summary>Begins the battle anew, lets it be played while nobody notices, and shows what has come of it.</summary>
    private void Rebuild(Action play)
    {
        var team = battle.BattleSystem.AllPlayerDragons;
        var actors = team.ConvertAll(static dragon => dragon.DragonInstance);
        team.ForEach(static dragon => dragon.SetBattleDragon(null));
        try
        {
            battle.PlayUnnoticed(() =>
            {
                battle.Restart();
                play();
            });
        }
        finally
        {
            foreach (var (dragon, actor) in team.Zip(actors))
            {
                dragon.SetBattleDragon(actor);
            }
        }

        if (battle.Stage != null)
        {
            ShowAnew();
        }
    }

    /// <summary>The screen draws icons and effects on the board from the battle itself once this has been played.</summary>
    private void ShowAnew()
    {
        var rules = battle.BattleSystem;
        var chain = new BattleActionChain(canSoftComplete: false);
        battle.OutputEventBus.ForceGridState.Invoke(battle.Board);
        rules.AllPlayerDragons.ForEach(static dragon => dragon.ShowForcedState());
        chain.Add(new SpawnWaveBattleAction(rules.CurrentWave, [.. rules.ActiveEnemyDragons]));
        var displays = new BattleActionGroup(canSoftComplete: false);
        displays.Add(new SetComboBattleAction(0, 1f));
        displays.Add(battle.Type.IsAlpha() ? new ChangeAlphaCountdownBattleAction(rules.TurnsRemaining) : null);
        displays.Add(battle.Type.IsAlpha() ? new SetStunCountBattleAction(rules.StunCounter, resetCount: true) : null);
        displays.Add(battle.Type == BattleType.PvP ? new GainResourceBattleAction(ResourceType.Medal, rules.ResourceGainedAmount) : null);
        displays.Add(new BoardFilterBattleAction(show: false));
        displays.Add(new AbilityFilterBattleAction(show: false));
        displays.Add(new DelegateBattleAction(rules.ResetFocusDragon));
        chain.Add(displays);
        chain.Add(battle.InstanceData.IsOver
            ? new TeamDefeatedBattleAction(battle.InstanceData.CurrentState == BattleGameState.Won, battle.InstanceData.CurrentAlphaDamage)
            : null);
        battle.PlayAction(chain);
    }

    /// <summary>The numbers come before the effects, which a fallen dragon would refuse, and after them, as placing them may change numbers.</summary>
    public void ForceState(GameState state, bool isOver)
    {
        battle.InstanceData.Begin();
        battle.AbilityHandler.ClearAllEffects();
        if (state.Grid is { } grid)
        {
            ForceGridState(battle.Board, grid);
        }

        ForceDragons(state);
        ForceAbilities(state.Abilities ?? new AbilityState());
        ForceDragons(state);
        ForceRandom(battle.Board.Random, state.M3Random);
        ForceRandom(battle.Rng, state.BtlRandom);
        if (isOver || battle.BattleSystem.IsGameOver)
        {
            // The enemies here may be others.
            var isWon = state.Enemies?.Dragons?.TrueForAll(static enemy => enemy.Stamina < 1) ?? false;
            battle.InstanceData.End(isWon, battle.BattleSystem.AlphaCurrentDamageDealt);
        }
    }

    private void ForceDragons(GameState state)
    {
        battle.BattleSystem.ForcePlayerDragonStates(state.Players?.Dragons ?? []);
        battle.BattleSystem.ForceEnemyDragonStates(state.Enemies?.Dragons ?? []);
    }

    private void ForceAbilities(AbilityState state)
    {
        using var playerTicks = ListPool.GetList<ITickable>();
        using var enemyTicks = ListPool.GetList<ITickable>();
        battle.AbilityHandler.ForceAbilityState(
            state,
            battle.GetAllTeamsEnvironmentParameters(isPlayer: true),
            battle.GetAllTeamsEnvironmentParameters(isPlayer: false),
            playerTicks,
            enemyTicks);
        battle.BattleSystem.RegisterEffectsForTick(playerTicks, isPlayer: true);
        battle.BattleSystem.RegisterEffectsForTick(enemyTicks, isPlayer: false);
    }

    private static void ForceRandom(Random random, RandomState? state)
    {
        if (state?.SeedArray is { } seedArray)
        {
            random.ForceState(state.Inext, state.Inextp, seedArray);
        }
    }

    /// <summary>Builds the tiles of a recorded board. A kind of tile that does not exist becomes a plain one.</summary>
    private static void ForceGridState(Match3InstanceData instanceData, GridState gridState)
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

    private static BaseTile CreateTile(TileState state) => (TileType)state.SpecialType switch
    {
        TileType.Row => new KelvarRowTile(state.Uid, state.Type),
        TileType.Column => new KelvarColumnTile(state.Uid, state.Type),
        TileType.Bomb => new KelvarBombTile(state.Uid, state.Type),
        TileType.Color => new KelvarColorMatchTile(state.Uid, state.Type),
        _ => new KelvarDefaultTile(state.Uid, state.Type),
    };
}
