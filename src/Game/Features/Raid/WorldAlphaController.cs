/*
 * Links the raid's screens, the server and the shared model. Events from the screens become
 * backend requests, the answers arrive through the command events connected in the constructor,
 * and their handlers write to the model before they raise the bus events that the views listen to.
 * A battle is prepared in OnJoinWorldAlphaBattle, goes through OnGoToBattle and the loop handler
 * to OnLoopStart, and is left through OnLeaveAlphaBattle or a failure of the loop. Update has to
 * be called regularly, or the start of an announced raid goes unnoticed, and Dispose takes the
 * connections down again.
 */
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Keeps the guild's raids fresh, takes the player into one and out again, and claims what they have brought.</summary>
public sealed class WorldAlphaController : IController
{
    private readonly BusConnections _connections = new();
    private readonly WorldAlphaEventBus _eventBus = ApplicationFacade.GetEventBus<WorldAlphaEventBus>();
    private readonly WorldAlphaModel _model = ApplicationFacade.GetModel<WorldAlphaModel>();
    private readonly GameSyncData _sync = ApplicationFacade.GetModel<GameSyncModel>().GameSyncData[GameSyncType.WorldAlpha];
    private readonly GuildModel _guildModel = WorldAlphaModel.Guild;
    /// <summary>
    /// Null only while the handler's own constructor runs, which already calls OnLoopEnd. That
    /// method tests for it; the others run later and rely on the handler being there.
    /// </summary>
    private readonly WorldAlphaLoopHandler? _loopHandler;
    private ErrorPopupHandler? _errorPopup;
    /// <summary>
    /// The guild seen at the last OnNewGuild, or null when there was none, so that the next call
    /// can tell whether the player has left it.
    /// </summary>
    private long? _guildId;
    /// <summary>
    /// When the current raid begins, as long as that lies ahead; null when there is nothing to wait
    /// for.
    /// </summary>
    private long? _nextBeginTimestamp;
    private Func<bool>? _hasNewQuestion;

    /// <summary>The loop is also joined again after each login, and that must not begin another battle.</summary>
    private bool _wantsBattle;

    public WorldAlphaController()
    {
        _loopHandler = new WorldAlphaLoopHandler(OnLoopStart, OnLoopFailure, OnLoopEnd);
        _connections.Connect(_eventBus.JoinWorldAlphaBattle, OnJoinWorldAlphaBattle);
        _connections.Connect(_eventBus.GoToAlphaBattle, OnGoToBattle);
        _connections.Connect(_eventBus.LeaveAlphaBattle, OnLeaveAlphaBattle);
        _connections.Connect(_eventBus.RetryLoopSequence, StartLoop);
        _connections.Connect(_eventBus.ClaimAlphaChest, OnClaimAlphaChest);
        _connections.Connect(_eventBus.ClaimAlphaEvent, OnClaimAlphaEvent);
        _connections.Connect(GetGuildWorldAlphaStorageCommand.GuildWorldAlphaStorageReceived, OnStorageReceived);
        _connections.Connect(PostGuildWorldAlphaStorageCommand.GuildWorldAlphaStorageReceived, OnStorageReceived);
        _connections.Connect(GetGuildAlphaPointsStorageCommand.GuildAlphaPointsStorageReceived, OnPointsReceived);
        _connections.Connect(PostGuildAlphaPointsStorageCommand.GuildAlphaPointsStorageReceived, OnPointsReceived);
        _connections.Connect(ClaimAlphaEventCommand.AlphaEventClaimed, OnAlphaEventClaimed);
        _connections.Connect(ClaimAlphaChestCommand.AlphaChestClaimed, OnAlphaChestClaimed);
        _connections.Connect(BattleTimeoutCommand.AlphaBattleTimeout, OnBattleTimeout);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, ScheduleReminder);
        _guildModel.OnNewGuild += OnNewGuild;
        _sync.Install(GetWorldAlphaStatus, CanRefreshWorldAlpha);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    /// <summary>
    /// The setup info is filled as soon as the player looks at the battle's info view, so its type
    /// alone doesn't prove that he is fighting. A battle manager has to exist as well.
    /// </summary>
    public static bool IsInAlphaBattle() => ApplicationFacade.HasManager<BattleManager>() && Battle.SetupInfo.Type == BattleType.WorldAlpha;

    public void Update()
    {
        // The time is cleared before the sync is forced, so the following updates don't force it
        // again. OnStorageReceived sets it anew if the answer still has a start that lies ahead.
        if (_nextBeginTimestamp is { } begin && begin <= WorldAlphaModel.Now)
        {
            _nextBeginTimestamp = null;
            ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.WorldAlpha);
        }
    }

    public void Dispose()
    {
        _loopHandler!.Dispose();
        _connections.Dispose();
        // This is a plain event and not one of the bus connections, so it needs its own removal,
        // or the guild model would go on calling a disposed controller.
        _guildModel.OnNewGuild -= OnNewGuild;
    }

    private bool CanRefreshWorldAlpha() => _guildModel.IsGuilded;

    /// <summary>
    /// Only a failure is reported here. A success comes in through the storage event to
    /// OnStorageReceived, which completes the sync.
    /// </summary>
    private static void GetWorldAlphaStatus() => Backend.GetGuildSharedStorage(new GetGuildSharedStorageRequest())
        .AddFailed(static error => ApplicationFacade.GetModel<GameSyncModel>().SyncFailed(GameSyncType.WorldAlpha, error));

    private static void BreakOffBattle(bool loadHome)
    {
        if (IsInAlphaBattle())
        {
            BattleExit.BreakOff(loadHome);
        }
    }

    /// <summary>The raids of a guild that the player has left are no longer his, and nothing that he does in one of them counts.</summary>
    private void OnNewGuild()
    {
        // With no guild remembered, the first call never counts as leaving. Going from guild 7 to
        // guild 9 or to none does, while a second call for guild 7 only redraws.
        var isOut = _guildId != null && _guildId != _guildModel.GuildInfo?.Id;
        _guildId = _guildModel.GuildInfo?.Id;
        if (isOut)
        {
            (_model.GuildWorldAlphaStorage, _nextBeginTimestamp) = (null, null);

            // The keys that it still owed him are in the mailbox.
            ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.MessageCenter);
            if (_model.LoopState == WorldAlphaLoopState.InLoop)
            {
                _loopHandler!.HandleLoopFailure();
            }
        }

        _eventBus.GuildStorageUpdated.Invoke();
    }

    private void OnStorageReceived(GuildStoragePayload payload)
    {
        var now = WorldAlphaModel.Now;
        _sync.OnSyncCompleted(now);
        (_model.GuildWorldAlphaStorage, _model.WorldAlphaStorageVersion) = (payload.Storage, payload.StorageVersion);
        if (payload.UpdatedResources is { Count: > 0 } resources)
        {
            Player.SetResources(resources);
            ApplicationFacade.GetEventBus<RefillEventBus>().EnergiesUpdated.Invoke();
        }

        var current = _model.CurrentBattle;
        // The storage may still call a raid running when its end has passed by the clock, so it is
        // moved to pending here, as the card's timer does when it runs out.
        if (current is { State: WorldAlphaState.InProgress } && now >= current.EndTimestamp)
        {
            current.State = WorldAlphaState.Pending;
        }

        // A comparison with null is false, so a missing battle clears the time just as one that
        // has already begun does.
        _nextBeginTimestamp = now < current?.BeginTimestamp ? current.BeginTimestamp : null;
        _eventBus.GuildStorageUpdated.Invoke();
        LookUpFighters(payload.Storage);
    }

    /// <summary>Those who have left the guild since are in no list of members.</summary>
    private void LookUpFighters(WorldAlphaData.GuildWorldAlphaData storage)
    {
        // Gathered in a set, so a fighter who took part in several raids is asked for only once.
        var unknown = storage.BattleHistory.SelectMany(static battle => battle.Damage).Select(static entry => entry.AccountId)
            .Where(static id => PlayerInfo.GetPlayer(id).GamerInfo == null).ToHashSet();
        if (unknown.Count > 0)
        {
            // The answer only has the views drawn again and doesn't lead back here, so an account
            // that stays unknown can't cause one request after another.
            SocialManager.Instance.GetManager<GamerIdManager>().GetGamerIds(unknown, _ => _eventBus.GuildStorageUpdated.Invoke());
        }
    }

    private void OnPointsReceived(WorldAlphaData.GuildAlphaPointsData storage, long version)
    {
        foreach (var member in _guildModel.GuildInfo?.Members ?? [])
        {
            // A member who isn't in the storage gets 0 and doesn't keep his old points, and a
            // score that hasn't changed isn't set again.
            var points = storage.PlayerAlphaPoints.Find(entry => entry.AccountId == member.AccountId)?.Points ?? 0;
            if (points != member.PlayerScore)
            {
                member.SetPlayerScore(points);
            }
        }

        _guildModel.SetInfo(storage.GuildAlphaPoints);
    }

    private void OnJoinWorldAlphaBattle()
    {
        // Without a current raid or without its enemies there is nothing to prepare, and the press
        // has no effect.
        if (_model.CurrentBattle is not { } raid || _model.GetCurrentAlphaBattleData() is not { } enemies)
        {
            return;
        }

        // StartLoop later takes the raid's id from this setup, so it has to be in place before the
        // loop is started. Damage and health are capped at int.MaxValue before the cast, because a
        // plain cast could turn 3,000,000,000 into a negative number.
        Battle.SetupBattle(new BattleModel.BattleSetupInfo
        {
            Type = BattleType.WorldAlpha,
            BattleId = raid.Uuid ?? "",
            EnergyCost = new(ResourceType.GuildEnergy, OrvaneConfig.GetWorldAlphaBattleCost()),
            GraphicSetting = WorldAlphaUtil.GetDifficultyGraphicSetting(raid.Stars),
            BattleTitle = LocalizationManager.GetLocalizedValue("global_guild_world_alpha"),
            EnvironmentId = _model.GetCurrentAlphaRegion(),
            AlphaDamageDealt = (int)Math.Min(raid.TotalDamage, int.MaxValue),
            OwnAlphaDamage = _model.GetOwnDamage(raid.Uuid),
            AlphaHp = (int)Math.Min(raid.AlphaHp, int.MaxValue),
            WorldAlphaEventId = raid.Uuid,
        });
        Battle.SetRawBattleData(enemies);
        ApplicationFacade.GetManager<KelvarNavigationManager>().AddView<BattleInfoView>();
    }

    private void OnGoToBattle()
    {
        // Set before the loop is asked for, because OnLoopStart reads it. A retry goes straight to
        // StartLoop and leaves the mark as it is, so the battle still follows once the loop is
        // joined.
        _wantsBattle = true;
        StartLoop(null);
    }

    private void StartLoop(Action? completeCallback) => _loopHandler!.StartLoop(Battle.SetupInfo.WorldAlphaEventId ?? "", completeCallback);

    private void OnLoopStart()
    {
        _eventBus.CloseWorldAlphaPopup.Invoke();
        _eventBus.OnLoopJoined.Invoke();
        if (_wantsBattle)
        {
            // Taken back before the battle is opened, so one press leads to one battle at most.
            _wantsBattle = false;
            ApplicationFacade.GetEventBus<BattleEventBus>().GoToBattle.Invoke();
            ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff(AudioEvents.Exploration.GetTransition(AudioEvents.Exploration.Transition.ChapterToBattle));
        }
    }

    /// <summary>The server may have let the player in all the same.</summary>
    private void OnLoopFailure()
    {
        // The two ways out exclude each other. Outside a battle the loop is left at the server,
        // and BreakOffBattle then does nothing; in a battle this is skipped and BreakOffBattle
        // ends it without loading the home screen.
        if (!IsInAlphaBattle())
        {
            LeaveLoop();
        }

        BreakOffBattle(loadHome: false);
        _eventBus.CloseWorldAlphaPopup.Invoke();
    }

    /// <summary>The handler also tells this when it is made, before there is a server's time.</summary>
    private void OnLoopEnd()
    {
        // A wish that wasn't fulfilled ends with the loop, or the next join would open a battle
        // that nobody asked for.
        _wantsBattle = false;
        if (_loopHandler != null)
        {
            _sync.IsActive = true;
            _sync.Reset(WorldAlphaModel.Now);
        }
    }

    private void OnLeaveAlphaBattle()
    {
        // The handler is told first, because LeaveLoop sends its request only when the loop's
        // state is Inactive.
        _loopHandler!.OnLoopDone();
        LeaveLoop();
    }

    private void LeaveLoop()
    {
        // The id is cleared only once the server has confirmed, so a failed request can be sent
        // again with it. The retry passes this test again, and sends nothing if the id has gone or
        // a loop is active by then.
        if (_model is { LoopUuid: { Length: > 0 } loop, LoopState: WorldAlphaLoopState.Inactive })
        {
            Backend.LeaveAlphaBattle(new LeaveAlphaBattleRequest { LoopUUID = loop })
                .AddFulfilled(_ => _model.LoopUuid = null)
                .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, LeaveLoop, inBootstrap: false));
        }
    }

    private void OnBattleTimeout()
    {
        // The popup field doubles as a mark that the message is open, so a second timeout doesn't
        // put another one on top.
        if (!IsInAlphaBattle() || _errorPopup != null)
        {
            return;
        }

        _errorPopup = ApplicationFacade.GetResource<ErrorPopupPool>().Get();
        _errorPopup.Show(ErrorType.GuildAlphaEventTimeout, OnClosed);

        void OnClosed()
        {
            // Cleared so that a later timeout can be shown again. The battle is broken off only
            // now, after the player has closed the message.
            _errorPopup = null;
            BreakOffBattle(loadHome: true);
        }
    }

    private void OnClaimAlphaChest()
    {
        // Taken before the request goes out and kept until the answer, when it is handed to the
        // reward sequence. A retry runs this whole method and takes it anew.
        _hasNewQuestion = ScreenGate.RememberQuestions();
        Backend.OpenAlphaChest(new ClaimAlphaChestRequest())
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, OnClaimAlphaChest, inBootstrap: false, whenDone: _eventBus.UpdateAlphaChestView.Invoke));
    }

    private void OnAlphaChestClaimed(ClaimAlphaChestCommand chest)
    {
        if (chest.Error != null)
        {
            NetworkUtil.HandleOnlyIfServerError(chest.Error, null);
            return;
        }

        // The hold lasts until the method returns, so it covers the change of the resources as
        // well as the start of the reward sequence.
        using var counters = NavigationEvents.SetTopBarResourcesLocked.Hold();
        Player.SetResources(chest.UpdatedResource ?? []);
        Player.GuildData?.CurrentChestLevel = chest.UpdatedChestLevel;
        var rewards = chest.Rewards ?? new RewardPayload();
        var newDragonIds = Player.UpdateDragons(rewards.PlayerDragonsGiven, updateCache: true);
        // Has to be captured before SetTrusts, since the sequence is given the values from before
        // the chest was opened.
        var previousTrust = Player.CaptureTrust();
        if (chest.Trust != null)
        {
            Player.SetTrusts(chest.Trust);
        }

        var sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
        // Connected before the sequence is started, so its end can't be missed, and the chest's
        // view is updated only when the rewards have been shown.
        sequence.SequenceDone.ConnectOnce(_eventBus.UpdateAlphaChestView.Invoke);
        sequence.Play.Invoke(new RewardSequencePayload(rewards, newDragonIds, previousTrust) { HasNewQuestion = _hasNewQuestion, ChestId = WorldAlphaChestDetail.ChestId }, RewardSequenceStep.PlayAllSteps);
    }

    /// <summary>A claim that has arrived though its answer was lost shows in the player's state, and only the screen is left to do.</summary>
    private void OnClaimAlphaEvent(string uuid)
    {
        if (_model.FindBattle(uuid) is not { } raid || !_model.IsClaimable(raid))
        {
            _eventBus.UpdateAlphaChestView.Invoke();
            _eventBus.UpdateAlphaDetailView.Invoke();
            return;
        }

        // The retry and the end of the error handling both come back to this method, so the check
        // above decides each time between another request and a mere update of the views.
        Backend.ClaimAlphaEvent(new ClaimAlphaEventRequest { UUID = uuid, GuildId = _guildModel.GuildInfo!.Id })
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => OnClaimAlphaEvent(uuid), inBootstrap: false, whenDone: () => OnClaimAlphaEvent(uuid)));
    }

    private void OnAlphaEventClaimed(ClaimAlphaEventCommand claim)
    {
        if (claim.Error != null)
        {
            NetworkUtil.HandleOnlyIfServerError(claim.Error, null);
            return;
        }

        Player.SetResources(claim.UpdatedResource ?? []);
        if (_guildModel.GuildInfo is { } guild)
        {
            Player.GuildData?.SetClaimed(guild.Id, claim.UpdatedUUIDs);
            // An answer that brings no storage leaves the present one in place.
            _model.GuildWorldAlphaStorage = claim.GuildWorldAlphaData ?? _model.GuildWorldAlphaStorage;
        }

        // Comes last, because the views react to it at once: the panel counts up to the key amount
        // that was set above.
        _eventBus.AlphaEventClaimed.Invoke();
    }

    private void ScheduleReminder()
    {
        if (_guildModel.IsGuilded && Player.IsFeatureAvailable(Feature.Guild) && Player.IsFeatureAvailable(Feature.Guild_WorldAlpha))
        {
            // The time left until the refresh hour in UTC, moved to the next day when it isn't
            // ahead any more. For hour 10, 8:30 gives an hour and a half, and 14:00 gives -4 hours
            // and so 20. Exactly at the hour the difference is zero, which counts as past and
            // gives a full day.
            var dueIn = TimeSpan.FromHours(OrvaneConfig.GetWorldAlphaRefreshHour()) - ApplicationFacade.GetModel<TimeModel>().UtcNow.TimeOfDay;
            Reminders.Add(
                "global_notif_progress_world_alpha_new_available", NotificationFlag.Progress, dueIn > TimeSpan.Zero ? dueIn : dueIn + TimeSpan.FromDays(1), TrackingFeature.Alpha);
        }
    }
}
