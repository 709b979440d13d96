using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <content>
/// Takes the battle back to an earlier point. A server's state knows nothing of waves, turns and much else, so the battle is played
/// again from its seeds up to that state; only a state that its commands don't lead to is forced on it.
/// </content>
public partial class BattleManager
{
    private readonly List<BattleCommand> _commands = [];
    private GameState? _queuedGameStateReset;

    /// <summary>Everything that the battle has accepted, in order.</summary>
    public IReadOnlyList<BattleCommand> Commands => _commands;

    /// <summary>The server has refused moves and sent its own state. It is taken as soon as nothing plays.</summary>
    public void ServerFailedValidation(GameState newGameState)
    {
        _queuedGameStateReset = newGameState;
        _abilityCastQueue.Clear();
        SetAutoPlayMode(AutoplayMode.Off);
        ExecuteGameStateReset();
    }

    /// <summary>Carries out a recorded command. False, and nothing has happened, when the rules refuse it.</summary>
    public bool Execute(BattleCommand command)
    {
        switch (command)
        {
            case BattleCommand.Move move when move.Swap != SkippedMove:
                return ExecuteSwap(move.Swap);
            case BattleCommand.Move when !InstanceData.IsOver:
                SkipTurn();
                return true;
            case BattleCommand.Cast cast when BattleSystem.AllPlayerDragons.ElementAtOrDefault(cast.Caster) is { } caster:
                BattleSystem.Focus(BattleSystem.ActiveEnemyDragons.ElementAtOrDefault(cast.Focus));
                return AbilityCast(caster);
            case BattleCommand.Continue when InstanceData.CurrentState == BattleGameState.Lost:
                ContinuePurchased();
                return true;
            case BattleCommand.Force force:
                ForceState(force.State);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Takes back all but the first commands.</summary>
    public void Rewind(int commandCount)
    {
        var kept = _commands[..commandCount];
        Rebuild(() => kept.TrueForAll(Execute));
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
        if (_queuedGameStateReset is not { } state || !IsAtRest)
        {
            return;
        }

        _queuedGameStateReset = null;
        ResetTo(state);
        EventBus.StateReset.Invoke();
    }

    private void ResetTo(GameState state)
    {
        List<BattleCommand> commands = [.. _commands];
        Rebuild(() =>
        {
            if (!PlayUntil(state, commands, out var nearest))
            {
                Restart();
                commands[..nearest].TrueForAll(Execute);
                ForceState(state);
            }
        });
    }

    /// <summary>Whether the commands lead to the state. If not, so many of them lead into its wave and nearest to it.</summary>
    private bool PlayUntil(GameState state, List<BattleCommand> commands, out int nearest)
    {
        // The server has seen everything before a continue, or it would not have sold it.
        nearest = commands.FindLastIndex(static command => command is BattleCommand.Continue) + 1;
        commands[..nearest].TrueForAll(Execute);
        var played = nearest;
        for (; !BattleSnapshot.Matches(this, state); played++)
        {
            if (Board.NextTileUid <= state.Grid?.NextTileUid && BattleSystem.AllEnemyDragons.Count == state.Enemies?.Dragons?.Count)
            {
                nearest = played;
            }

            if (played == commands.Count || !Execute(commands[played]))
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
        for (; commands.ElementAtOrDefault(played) is BattleCommand.Move move && move.Swap == SkippedMove && Execute(move); played++)
        {
            if (!BattleSnapshot.Matches(this, state))
            {
                Restart();
                commands[..played].TrueForAll(Execute);
                return;
            }
        }
    }

    /// <summary>Begins the battle anew, lets it be played while nobody sees or hears it, and shows what has come of it.</summary>
    private void Rebuild(Action play)
    {
        var (stage, eventBus, logs, onMove, onCast) = (Stage, EventBus, Logs, MoveExecuted, AbilityExecuted);
        var actors = BattleSystem.AllPlayerDragons.ConvertAll(static dragon => dragon.DragonInstance);
        (Stage, EventBus, Logs, MoveExecuted, AbilityExecuted) = (null, new Battle4EventBus(), null, null, null);
        BattleSystem.AllPlayerDragons.ForEach(static dragon => dragon.SetBattleDragon(null));
        try
        {
            Restart();
            play();
        }
        finally
        {
            (Stage, EventBus, Logs, MoveExecuted, AbilityExecuted) = (stage, eventBus, logs, onMove, onCast);
            _queuedWaveChange = null;
            foreach (var (dragon, actor) in BattleSystem.AllPlayerDragons.Zip(actors))
            {
                dragon.SetBattleDragon(actor);
            }
        }

        if (Stage != null)
        {
            ShowAnew();
        }
    }

    private void Restart()
    {
        UnhookEffects();
        _commands.Clear();
        _lastSwap = null;
        CurrentTurnPhase = TurnRestriction.Player;
        Rng.CopyStateOf(_rulesRandomAtStart);
        Board.Random.CopyStateOf(_boardRandomAtStart);
        Board.NextTileUid = _firstTileUid;
        Model.ResetCounters();
        AbilityHandler.Forget();
        BattleSystem.Restart();
        Model.TrackedDataStats = BattleSystem.TrackedDataStats;
        StartBattle();
    }

    /// <summary>Effects may listen to the dragons of the team, who outlive them.</summary>
    private void UnhookEffects()
    {
        var effects = BattleSystem.AllPlayerDragons.Concat(BattleSystem.AllEnemyDragons).SelectMany(static dragon => dragon.ActiveEffects)
            .Union(AbilityHandler.ActivatedAbilities.SelectMany(static ability => ability.ActiveEffects));
        foreach (var effect in effects.Where(static effect => effect.DragonRecipient != null).ToList())
        {
            effect.GetRemoveActions();
        }
    }

    /// <summary>The screen draws icons and effects on the board from the battle itself once this has been played.</summary>
    private void ShowAnew()
    {
        var chain = new BattleActionChain(canSoftComplete: false);
        OutputEventBus.ForceGridState.Invoke(Board);
        BattleSystem.AllPlayerDragons.ForEach(static dragon => dragon.ShowForcedState());
        chain.Add(new SpawnWaveBattleAction(BattleSystem.CurrentWave, [.. BattleSystem.ActiveEnemyDragons]));
        var displays = new BattleActionGroup(canSoftComplete: false);
        displays.Add(new SetComboBattleAction(0, 1f));
        displays.Add(Type.IsAlpha() ? new ChangeAlphaCountdownBattleAction(BattleSystem.TurnsRemaining) : null);
        displays.Add(Type.IsAlpha() ? new SetStunCountBattleAction(BattleSystem.StunCounter, resetCount: true) : null);
        displays.Add(Type == BattleType.PvP ? new GainResourceBattleAction(ResourceType.Medal, BattleSystem.ResourceGainedAmount) : null);
        displays.Add(new BoardFilterBattleAction(show: false));
        displays.Add(new AbilityFilterBattleAction(show: false));
        displays.Add(new DelegateBattleAction(BattleSystem.ResetFocusDragon));
        chain.Add(displays);
        chain.Add(InstanceData.IsOver
            ? new TeamDefeatedBattleAction(InstanceData.CurrentState == BattleGameState.Won, InstanceData.CurrentAlphaDamage)
            : null);
        PlayAction(chain);
    }

    /// <summary>A turn that fails half way must not leave a player with half a turn. Where nobody plays, the caller hears of it.</summary>
    private void RecoverFrom(Exception error)
    {
        Log.Error("A turn of the battle could not be computed and was taken back", error);
        SetAutoPlayMode(AutoplayMode.Off);
        Rewind(_commands.Count);
    }

    /// <summary>The numbers come before the effects, which a fallen dragon would refuse, and after them, as placing them may change numbers.</summary>
    private void ForceState(GameState state)
    {
        _commands.Add(new BattleCommand.Force(state));
        InstanceData.Begin();
        AbilityHandler.ClearAllEffects();
        if (state.Grid is { } grid)
        {
            ForceGridState(Board, grid);
        }

        ForceDragons(state);
        ForceAbilities(state.Abilities ?? new AbilityState());
        ForceDragons(state);
        ForceRandom(Board.Random, state.M3Random);
        ForceRandom(Rng, state.BtlRandom);
        if (BattleSystem.IsGameOver)
        {
            InstanceData.End(BattleSystem.ActiveEnemyDragons.Count == 0, BattleSystem.AlphaCurrentDamageDealt);
        }
    }

    private void ForceDragons(GameState state)
    {
        BattleSystem.ForcePlayerDragonStates(state.Players?.Dragons ?? []);
        BattleSystem.ForceEnemyDragonStates(state.Enemies?.Dragons ?? []);
    }

    private void ForceAbilities(AbilityState state)
    {
        using var playerTicks = ListPool.GetList<ITickable>();
        using var enemyTicks = ListPool.GetList<ITickable>();
        AbilityHandler.ForceAbilityState(
            state, GetAllTeamsEnvironmentParameters(isPlayer: true), GetAllTeamsEnvironmentParameters(isPlayer: false), playerTicks, enemyTicks);
        BattleSystem.RegisterEffectsForTick(playerTicks, isPlayer: true);
        BattleSystem.RegisterEffectsForTick(enemyTicks, isPlayer: false);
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
