using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Battle;

/// <summary>
/// Has the server check a battle while the player plays on. Each move is recorded with the state that it led to and sent when nothing
/// else is under way; after a reconnection the whole battle is sent again.
/// </summary>
public sealed class AuthorityManager : IManager
{
    /// <summary>After so many failures in a row the batch is given up for the whole battle.</summary>
    private const int MostResends = 5;
    private const float LongestPause = 30;

    private readonly BusConnections _connections = new();
    private readonly AuthorityEventBus _eventBus = ApplicationFacade.GetEventBus<AuthorityEventBus>();
    private readonly AuthorityModel _model = new();
    private readonly List<ClientMove> _clientMovesQueue = [];
    private readonly List<ClientAbility> _castedAbilities = [];
    private readonly BattleManager _battle;
    private PromiseBase? _pendingValidation;
    private Routine? _resend;
    private GameState? _refusedWith;
    private int _failures;
    private int _moveIndex;

    /// <summary>Moves were lost with the connection: only the whole battle will do now.</summary>
    private bool _needsRevalidation;

    public AuthorityManager(BattleManager battle)
    {
        _battle = battle;
        battle.MoveExecuted += OnMoveExecuted;
        battle.AbilityExecuted += EnqueueClientAbility;
        _connections.Connect(battle.EventBus.StateReset, OnStateReset);
        _connections.Connect(_eventBus.ServerValidationFailed, battle.ServerFailedValidation);
        _connections.Connect(_eventBus.ServerReValidationSucceeded, battle.RestoreAutoplay);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess, RevalidateGame);

        // The way back into a raid changes the session once more.
        _connections.Connect(ApplicationFacade.GetEventBus<WorldAlphaEventBus>().OnLoopJoined, RevalidateGame);
    }

    public bool HasQueuedAbilities => _castedAbilities.Count > 0;

    public bool HasQueuedMoves => _clientMovesQueue.Count > 0;

    public bool HasPendingValidation => _pendingValidation != null || _needsRevalidation;

    /// <summary>The server has refused moves, and the battle has yet to take its state.</summary>
    public bool IsRollingBack => _refusedWith != null;

    /// <summary>The server doesn't even take the whole battle any more. It may still change its mind.</summary>
    public bool IsRefused => _failures > MostResends;

    /// <summary>How often the battle has taken the server's state.</summary>
    public int RollBacks { get; private set; }

    private static bool IsConnected => ApplicationFacade.GetService<IGameServer>() is { IsConnected: true };

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    /// <summary>Whether the board that was drawn from the server's seeds is the server's board.</summary>
    public static bool ValidateInitialGrid(Match3InstanceData instanceData, GameState serverGameState) =>
        instanceData.TileGrid.Select(static tile => (tile.TypeIndex, tile.SpecialTypeIndex, tile.Uid))
            .SequenceEqual((serverGameState.Grid?.Tiles ?? []).Select(static tile => ((int)tile.Type, (int)tile.SpecialType, tile.Uid)));

    public void Update()
    {
    }

    public void Dispose()
    {
        _battle.MoveExecuted -= OnMoveExecuted;
        _battle.AbilityExecuted -= EnqueueClientAbility;
        _connections.Dispose();
        Forget();
    }

    public void EnqueueClientAbility(int casterIndex, int targetIndex) =>
        _castedAbilities.Add(new ClientAbility { CasterIndex = (short)casterIndex, FocusedDragon = (short)targetIndex });

    /// <param name="swap">None for a move that only carries the casts since the last one.</param>
    public void EnqueueClientMove(TileSwap? swap)
    {
        var move = BattleSnapshot.CreateClientMove(_battle, swap, _castedAbilities, _moveIndex++);
        _castedAbilities.Clear();
        _clientMovesQueue.Add(move);
        _model.AddClientMove(move, _battle.Commands.Count);
        SendFullBatch();
    }

    public void SendQueuedMoves()
    {
        if (HasQueuedMoves && IsConnected && !HasPendingValidation && !IsRollingBack)
        {
            var request = new ValidateBattleRequest([.. _clientMovesQueue]);
            _clientMovesQueue.Clear();
            Send(() => Backend.ValidateBattleMove(request), _eventBus.ServerValidationSucceeded);
        }
    }

    /// <summary>Sends all moves of the battle, with the seeds and the set-up that the server gave.</summary>
    public void RevalidateGame()
    {
        Forget();
        _needsRevalidation = IsRollingBack;
        if (IsRollingBack)
        {
            return;
        }

        _clientMovesQueue.Clear();
        var request = new ReValidateBattleRequest(new RevalidationPayload
        {
            ClientMoves = new BatchClientMove { Moves = _model.FullClientMoves },
            Match3Seed = _battle.Board.Random.InitialSeed,
            BattleSeed = _battle.Rng.InitialSeed,
            SetupInfo = _battle.Model.ServerSetupInfo is { } setup ? SerializationUtils.DeserializeFromBinary<BattleSetupInfo>(Convert.FromBase64String(setup)) : null,
        });
        Send(() => Backend.ReValidateBattle(request), _eventBus.ServerReValidationSucceeded);
    }

    /// <summary>The battle so far, as the text that a replay harness takes from the clipboard.</summary>
    public string GetRecording()
    {
        var isPvp = _battle.Type.IsPvpBattleType();
        return CompressionUtil.CompressToBase64(SerializationUtils.SerializeToBinary(new ReplayData
        {
            Match3Seed = _battle.Board.Random.InitialSeed,
            BattleSeed = _battle.Rng.InitialSeed,
            ClientMoves = _model.FullClientMoves,
            PlayerDragons = _battle.BattleSystem.AllPlayerDragons.ConvertAll(static dragon => Describe(dragon.Data)),
            EnemyDragons = isPvp ? _battle.Model.GetWaveData(0).Dragons.ConvertAll(Describe) : null,
            PveData = isPvp ? null : _battle.Model.Data.RawData,
        }));

        static ReplayDragon Describe(BattleDragonData dragon) =>
            new() { Id = dragon.DragonId, Level = dragon.Level, Tier = dragon.Tier, AbilityLevel = dragon.AbilityRank };
    }

    private void OnMoveExecuted(TileSwap swap) => EnqueueClientMove(swap);

    private void SendFullBatch()
    {
        if (_clientMovesQueue.Count >= (_battle.Content.Game.Options.BattleAuthorityConfig?.ValidationBatchCount ?? 1))
        {
            SendQueuedMoves();
        }
    }

    /// <summary>Only the request that was sent last counts: a revalidation covers whatever was still under way.</summary>
    private void Send(Func<Promise<ValidateBattleResponse, BackendError>> ask, BusEvent accepted)
    {
        var promise = ask();
        _pendingValidation = promise;
        promise.AddFulfilled(response => IfPending(() => ValidationSucceeded(response, accepted)));
        promise.AddFailed(error => IfPending(() => ValidationFailed(error, () => Send(ask, accepted))));

        void IfPending(Action handle)
        {
            if (_pendingValidation == promise)
            {
                handle();
            }
        }
    }

    private void ValidationSucceeded(ValidateBattleResponse response, BusEvent accepted)
    {
        (_pendingValidation, _failures) = (null, 0);
        if (response.Validated)
        {
            accepted.Invoke();
            SendFullBatch();
            return;
        }

        _refusedWith = response.GameState;
        _eventBus.ServerValidationFailed.Invoke(response.GameState);
    }

    private void ValidationFailed(BackendError error, Action resend)
    {
        if (error.ErrorType == ErrorType.BattleRevalidateNoBattle)
        {
            (_pendingValidation, _needsRevalidation) = (null, true);
            _eventBus.ServerRevalidateNoBattle.Invoke();
        }
        else if (!IsConnected)
        {
            (_pendingValidation, _needsRevalidation) = (null, true);
        }
        else if (error.ErrorType == ErrorType.PreferencesInsufficientSpace)
        {
            // Until the player has made some room, a new login may have sent the whole battle.
            var refused = _pendingValidation;
            NetworkUtil.AskAgain(error, () =>
            {
                if (_pendingValidation == refused)
                {
                    resend();
                }
            });
        }
        else
        {
            var pause = Math.Min(MathF.Pow(2, _failures++), LongestPause);
            _resend = RuntimeHook.StartRoutine(After(pause, _failures > MostResends ? RevalidateGame : resend));
        }
    }

    private static IEnumerator After(float seconds, Action action)
    {
        yield return new WaitForSecondsRealtime(seconds);
        action();
    }

    private void Forget()
    {
        RuntimeHook.StopRoutine(_resend);
        (_pendingValidation, _resend) = (null, null);
    }

    private void OnStateReset()
    {
        if (_refusedWith is { } state)
        {
            _model.RollBack(_battle.Commands.Count, state);
        }

        RollBacks++;
        _clientMovesQueue.Clear();
        _castedAbilities.Clear();
        (_refusedWith, _needsRevalidation) = (null, false);
    }
}
