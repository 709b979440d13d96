/*
 * Registers a callback on the game server for each kind of push and turns the push into an event,
 * a model update or a call to a handler. The constructor does all the registering through three
 * methods, grouped by subject, and they all go through On. On also makes every push wait until the
 * answers that are already there have been taken, and collects the matching removal in _forgetAll.
 * Dispose runs that collection, so a relay lives exactly as long as its registrations.
 */
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Makes events of the game out of what the server tells unasked.</summary>
internal sealed class PushRelay : IDisposable
{
    private readonly IGameServer _gameServer;
    private readonly Action _takeAnswers;
    /// <summary>
    /// Grows by one removal per registration; null as long as nothing is registered, which Dispose
    /// allows for.
    /// </summary>
    private Action? _forgetAll;

    /// <param name="takeAnswers">Lets the game take over the answers that have come before, so that they don't overwrite newer things.</param>
    public PushRelay(IGameServer gameServer, Action takeAnswers)
    {
        (_gameServer, _takeAnswers) = (gameServer, takeAnswers);
        // Both fields must be set before this, because On registers with the server at once and a
        // push may then use them.
        RelaySession();
        RelayArena();
        RelayRaids();
    }

    public void Dispose() => _forgetAll?.Invoke();

    private void RelaySession()
    {
        On<SessionReadyCommand>(push =>
        {
            IdfaManager.TriggerAdjustEvents(push.SkanFlagsOld, push.SkanFlagsNew);
            SessionReadyCommand.SessionReady.Invoke();
        });
        On<CheaterCommand>(push => CheaterCommand.CheaterReceived.Invoke(push.IsCheater));
        On<SessionDisconnectedCommand>(_ => SessionDisconnectedCommand.SessionDisconnected.Invoke());
        // Nothing is downloaded here; the push raises a flag in the login model.
        On<DatabasesUpdated>(_ => ApplicationFacade.GetModel<LoginModel>().DatabaseRequireUpdate = true);
        On<PlayerLeveledUp>(LevelUp.OnMessageReceived);
        On<MissionsUpdated>(push => ApplicationFacade.GetModel<MissionsModel>().UpdateModel(push));
        On<TransactionEvent>(TransactionResults.Success);
        On<TransactionEventError>(TransactionResults.Error);
        On<SubscriptionEvent>(SubscriptionController.OnSubscriptionEvent);
        On<GetPlayerResourcesEvent>(push => GetPlayerResourcesEvent.ResourcesUpdated.Invoke(push.Resources));
    }

    private void RelayArena()
    {
        On<LeaderBoardUpdated>(_ => ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.ArenaLeadeboard));
        On<LoseArenaBattleCommmand>(push =>
            LoseArenaBattleCommmand.LoseArenaBattleEvent.Invoke(push.Private, push.Remote, push.UpdatedResources, push.Inactivity));
        On<ArenaEndSeasonConfirmCommand>(push => ArenaEndSeasonConfirmCommand.ArenaEndSeasonReceived.Invoke(push.Success));
        On<ArenaMatchmakingErrorCommand>(push => ArenaMatchmakingErrorCommand.MatchmakingError.Invoke(push.FailureReason, push.FailureCall));
        // A method group binds to the event object that exists at registration, while the lambdas
        // nearby look theirs up at each push. If the static event were replaced later, this relay
        // would still call the old one.
        On<LeaderboardGetSeasonalCommand>(LeaderboardGetSeasonalCommand.SeasonalLeaderboardReceived.Invoke);
        On<CheatGetArenaUnavailabilityEvent>(push => CheatGetArenaUnavailabilityEvent.CheatGetArenaUnavailabilityCommand.Invoke(push.Time));
    }

    private void RelayRaids()
    {
        On<CreateAlphaLoopCommand>(push => CreateAlphaLoopCommand.AlphaLoopCreated.Invoke(push.LoopUuid));
        On<JoinAlphaLoopCommand>(push => JoinAlphaLoopCommand.AlphaLoopJoined.Invoke(push.Success));
        On<JoinAlphaLoopTokenExpiredCommand>(_ => JoinAlphaLoopTokenExpiredCommand.LoopTokenExpired.Invoke());
        On<ValidateAlphaBattleCommand>(push =>
            ValidateAlphaBattleCommand.AlphaBattleValidated.Invoke(push.GuildWorldAlphaStorage, push.Error));
        On<BattleTimeoutCommand>(_ => BattleTimeoutCommand.AlphaBattleTimeout.Invoke());
        On<ClaimAlphaChestCommand>(ClaimAlphaChestCommand.AlphaChestClaimed.Invoke);
        On<ClaimAlphaEventCommand>(ClaimAlphaEventCommand.AlphaEventClaimed.Invoke);
        On<GetGuildWorldAlphaStorageCommand>(push => GetGuildWorldAlphaStorageCommand.GuildWorldAlphaStorageReceived.Invoke(new()
        {
            UpdatedResources = push.UpdatedResource,
            Storage = push.Storage,
            StorageVersion = push.StorageVersion,
        }));
        // Storage and version alone are handed on here; the relay above also sets the updated
        // resources.
        On<PostGuildWorldAlphaStorageCommand>(push => PostGuildWorldAlphaStorageCommand.GuildWorldAlphaStorageReceived.Invoke(new()
        {
            Storage = push.Storage,
            StorageVersion = push.StorageVersion,
        }));
        On<GetGuildAlphaPointsStorageCommand>(push =>
            GetGuildAlphaPointsStorageCommand.GuildAlphaPointsStorageReceived.Invoke(push.Storage, push.StorageVersion));
        On<PostGuildAlphaPointsStorageCommand>(push =>
            PostGuildAlphaPointsStorageCommand.GuildAlphaPointsStorageReceived.Invoke(push.Storage, push.StorageVersion));
        On<GuildOutsideServiceFailedCommand>(push => GuildOutsideServiceFailedCommand.OutsideServiceFailed.Invoke(push.Error));
    }

    /// <summary>
    /// To relay another kind of push, call this from one of the methods above; the removal is then
    /// taken care of.
    /// </summary>
    private void On<T>(Action<T> relay)
        where T : SfcServerEvent
    {
        // Kept in a local because the removal below must name the same object that was registered.
        var callback = new SfcServerEventCallback<T>(push =>
        {
            // Must run before the relay. If an answer with 50 runes is waiting and a push then
            // says 70, taking the answer afterwards would set the player back to 50.
            _takeAnswers();
            relay(push);
        });
        _gameServer.RegisterEventCallback(callback);
        // The lambda captures this one callback with its type, so a single Action can undo
        // registrations of different push types.
        _forgetAll += () => _gameServer.UnregisterEventCallback(callback);
    }
}
