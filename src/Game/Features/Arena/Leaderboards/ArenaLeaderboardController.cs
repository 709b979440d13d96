/*
 * Loads the running and the previous arena season from disk or server, and leads the player
 * through the end of a season. When the models are ready, TryLoadFromCache takes a young enough
 * copy or forces a sync; GetLeaderboard sends the request, and its answers come back through
 * OnLeaderboardReceived, which stores them and sets the next refresh. Update watches _nextTurn and
 * syncs again once the season has ended. Ending runs in two steps: OnEndSeason asks the server,
 * whose word reaches OnEndSeasonConfirm, and a successful confirmation hands out the rewards and
 * fetches the new list.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using OmbrelNet.Utilities;
using Social;
using Social.GamerId;
using Social.Leaderboard;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Keeps the running season and the one before with their best players, and sees the player from one into the next.</summary>
public sealed class ArenaLeaderboardController : IController
{
    public const long RefreshDelayShort = 5 * TimeModel.MinutesToMsLong;
    public const long RefreshDelayLong = TimeModel.HoursToMsLong;

    private const string CurrentKey = "LeaderboardCurrent";
    private const string PreviousKey = "LeaderboardPrevious";
    private const string RefreshKey = "Refresh";
    /// <summary>
    /// Equals the number of rows ArenaLeaderboardView shows. If that one grows alone, the names of
    /// the lower rows aren't asked for here.
    /// </summary>
    private const int MostNames = 200;

    private readonly BusConnections _connections = new();
    private readonly ArenaModel _arenaModel = ApplicationFacade.GetModel<ArenaModel>();
    private readonly PlayerModel _playerModel = ApplicationFacade.GetModel<PlayerModel>();
    private readonly TimeModel _timeModel = ApplicationFacade.GetModel<TimeModel>();
    private readonly GameSyncModel _syncModel = ApplicationFacade.GetModel<GameSyncModel>();
    private readonly ArenaEventBus _arenaEventBus = ApplicationFacade.GetEventBus<ArenaEventBus>();
    /// <summary>
    /// Held while a confirmation is under way, so that a second word of the season's end doesn't
    /// send another.
    /// </summary>
    private readonly LeasedSwitch _confirming = new();

    /// <summary>When the season next changes its state. It goes by the server's clock, which no pause and no sleep shifts.</summary>
    private long? _nextTurn;

    public ArenaLeaderboardController()
    {
        _connections.Connect(_arenaEventBus.EndSeason, OnEndSeason);
        _connections.Connect(_arenaEventBus.UpdateLeaderboard, GetLeaderboard);
        _connections.Connect(_arenaEventBus.CheckLeaderboardRefresh, CheckLeaderboardRefresh);
        _connections.Connect(_arenaEventBus.ArenaBattleEnded, TellLeaderboards);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().ModelsReady, TryLoadFromCache);
        _connections.Connect(LeaderboardGetSeasonalCommand.SeasonalLeaderboardReceived, OnLeaderboardReceived);
        _connections.Connect(ArenaEndSeasonConfirmCommand.ArenaEndSeasonReceived, OnEndSeasonConfirm);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, SchedulePushNotifications);
        // Stays off until the models are ready, when TryLoadFromCache switches it on and decides
        // whether the disk will do.
        Sync.IsActive = false;
        Sync.Install(GetLeaderboard, CanRefreshArenaLeaderboard);
    }

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private Preferences Cache => field ??= new Preferences(SocialManager.Services.GetDirectoryManager(), "ArenaLeaderboard.json", encrypt: false);

    private GameSyncData Sync => _syncModel.GameSyncData[GameSyncType.ArenaLeadeboard];

    private long Now => _timeModel.ServerUnixMillisecondTimestamp;

    private bool IsListed => _arenaModel.SeasonData.TopPlayers.Exists(static entry => AccountUtil.GetIsPlayer(entry.Id));

    public void Update()
    {
        if (_nextTurn is { } turn && Now >= turn)
        {
            // Moves _nextTurn beyond the present first, so each turn is acted on once and not at
            // every update. With no turn left it becomes null, and nothing happens until new
            // season data arrives.
            AwaitNextTurn();
            RefreshIfOver();
        }
    }

    public void Dispose() => _connections.Dispose();

    private bool CanRefreshArenaLeaderboard() =>
        PostLoginHandler.PlayerConnectedToGame && _arenaModel.ArenaLeaderboardNeedsRefresh() && _playerModel.IsFeatureOpen(Feature.Arena);

    private static void CheckGamerInfo(ArenaSeasonData season) => SocialManager.Instance.StartTask(new GetGamerIdsTask(
        SocialManager.Instance.GetModel<GamerIdModel>(),
        [.. season.TopPlayers.Select(static entry => entry.Id).Where(static id => !AccountUtil.GetIsPlayer(id)).Take(MostNames)],
        callback: null,
        forceGet: true));

    /// <summary>Without the new season nobody can claim the old one's rewards or fight.</summary>
    private void GetLeaderboard() => Backend.LeaderboardGetSeason(new LeaderboardGetSeasonalRequest()).AddFailed(_ =>
    {
        // No answer will come to set the next refresh or complete the sync, so the time is cleared
        // and the failure reported here.
        _arenaModel.NextLeaderboardRefresh = 0;
        _syncModel.SyncFailed(GameSyncType.ArenaLeadeboard);
    });

    /// <summary>
    /// The trophies must already include the battle when this is called. With 1,200 before and
    /// 1,230 now it tells of 30, after a defeat of a negative number; a missing count before is
    /// taken as 0.
    /// </summary>
    private void TellLeaderboards(IReadOnlyDictionary<ResourceType, int> resourcesBefore, IReadOnlyDictionary<string, int> trustBefore) =>
        SocialManager.Instance.GetEventBus<LeaderboardEventBus>().MatchEnded.Invoke(ArenaModel.Trophies - resourcesBefore.GetValueOrDefault(ResourceType.Trophy));

    private void TryLoadFromCache()
    {
        Sync.IsActive = true;
        // The copy has to be complete, current and less than five minutes old, even for players
        // whose list is refreshed hourly. One saved four minutes ago is used, one of exactly five
        // is fetched anew.
        if (!Cache.TryGet<long>(RefreshKey, out var arrival) || Now - arrival >= RefreshDelayShort
            || !Cache.TryGet<ArenaSeasonData>(CurrentKey, out var current) || !Cache.TryGet<ArenaSeasonData>(PreviousKey, out var previous)
            || !ArenaModel.AreCurrent(current, previous))
        {
            _syncModel.ForceSync(GameSyncType.ArenaLeadeboard);
            return;
        }

        (_arenaModel.SeasonData, _arenaModel.PreviousSeasonData) = (current, previous);
        AwaitNextTurn();
        CheckLeaderboardRefresh();
        // Needs the delay that CheckLeaderboardRefresh has just set. It counts from the arrival of
        // the saved answer, not from now: for a copy three minutes old, the short delay leaves two
        // minutes and the long one 57.
        _arenaModel.NextLeaderboardRefresh = arrival + _arenaModel.LeaderboardRefreshDelay;
        CheckGamerInfo(current);
    }

    /// <summary>On the list, or good enough for it.</summary>
    private bool IsAtTopOfLeaderboard() =>
        IsListed || (_arenaModel.SeasonData.TopPlayers is [.., var last] && _playerModel.ArenaData.Remote?.HighScoreSeason >= last.Score);

    private void CheckLeaderboardRefresh() => SetRefreshDelay(IsAtTopOfLeaderboard());

    /// <summary>Those at the top see the list change sooner.</summary>
    private void SetRefreshDelay(bool isAtTop)
    {
        _arenaModel.LeaderboardRefreshDelay = isAtTop ? RefreshDelayShort : RefreshDelayLong;
        _syncModel.UpdateSyncRefreshRate(GameSyncType.ArenaLeadeboard, _arenaModel.LeaderboardRefreshDelay);
    }

    private void OnLeaderboardReceived(LeaderboardGetSeasonalCommand season)
    {
        CheckGamerInfo(season.SeasonData);
        if (season.SeasonId == 0)
        {
            _arenaModel.SeasonData = season.SeasonData;
            // Here a place on the new list is what counts, while CheckLeaderboardRefresh also
            // accepts a score good enough for it. The delay has to be set before the next refresh
            // is worked out from it.
            SetRefreshDelay(IsListed);
            _arenaModel.NextLeaderboardRefresh = Now + _arenaModel.LeaderboardRefreshDelay;
            _playerModel.ShopState = season.Shop ?? _playerModel.ShopState;
            AwaitNextTurn();
            _arenaEventBus.SeasonUpdated.Invoke();
            ApplicationFacade.GetEventBus<ShopEventBus>().ShopUpdated.Invoke();
        }
        else
        {
            _arenaModel.PreviousSeasonData = season.SeasonData;
        }

        Cache.SetStructure(season.SeasonId == 0 ? CurrentKey : PreviousKey, season.SeasonData);
        // One time stands for both seasons, and the later answer overwrites it.
        Cache.SetStructure(RefreshKey, Now);
        Cache.SaveToDisk();
        Sync.OnSyncCompleted(Now);
    }

    private void AwaitNextTurn()
    {
        // Picks the nearest time still ahead: at 1,000, the turns 900, 1,500 and 2,000 give 1,500.
        // The values are nullable so that Min returns null, and doesn't throw, when all have
        // passed.
        long?[] turns = [_arenaModel.GameDowntime, _arenaModel.SeasonData.SeasonDownTime, _arenaModel.SeasonData.SeasonEnd];
        _nextTurn = turns.Where(turn => turn > Now).Min();
        _arenaEventBus.UpdateNotifications.Invoke();
    }

    private void RefreshIfOver()
    {
        if (_arenaModel.SeasonData.SeasonEnd <= Now)
        {
            _syncModel.ForceSync(GameSyncType.ArenaLeadeboard);
        }
    }

    private void OnEndSeason()
    {
        // Success isn't handled here, since OnEndSeasonConfirm is called through
        // ArenaEndSeasonReceived. A retry runs this whole method again.
        Backend.ArenaEndSeason(new ArenaEndSeasonRequest()).AddFailed(error => OnEndFailed(error, OnEndSeason));
        _arenaEventBus.UpdateNotifications.Invoke();
        RefreshIfOver();
    }

    /// <summary>The server tells of the end twice when it was asked twice. Where only an answer was lost, the new login has brought the new season.</summary>
    private void OnEndSeasonConfirm(bool success)
    {
        if (_confirming.IsHeld || _arenaModel.GetSeasonState() != ArenaSeasonState.Unclaimed)
        {
            return;
        }

        if (!success)
        {
            ApplicationFacade.GetResource<ErrorPopupPool>().Get().Show(ErrorType.ArenaEndSeasonFailed, null, Localization.Get("global_arena_error_end_season"));
            return;
        }

        var promise = _confirming.HoldUntilAnswered(Backend.ArenaEndSeasonConfirm(new ArenaEndSeasonConfirmRequest()));
        promise.AddFulfilled(OnEndSeasonConfirmSuccess);
        // The retry repeats the confirmation without asking for the season's end again. It passes
        // the checks at the top once more, so it does nothing if the season is no longer
        // unclaimed.
        promise.AddFailed(error => OnEndFailed(error, () => OnEndSeasonConfirm(success: true)));
    }

    private void OnEndSeasonConfirmSuccess(ArenaEndSeasonConfirmResponse answer)
    {
        (_playerModel.ArenaData.Private, _playerModel.ArenaData.Remote) = (answer.Private, answer.Remote);
        _arenaModel.PreviousHighscore = answer.Remote.HighScoreSeason;

        if (ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView is ArenaView)
        {
            // The screen gives the rest when it has been seen. The road measures its steps by the trophies, so they can't wait.
            _playerModel.SetResources(answer.UpdatedResources.Where(static resource => resource.Type == ResourceType.Trophy));
        }
        else
        {
            TakeSeasonRewards(answer);
        }

        // Raised in both cases and after the resources are set, so listeners already find the new
        // trophies.
        _arenaEventBus.NewSeasonStarted.Invoke(answer);
        ApplicationFacade.GetEventBus<RefillEventBus>().EnergiesUpdated.Invoke();

        // With the list come the shop's new supplies.
        GetLeaderboard();
    }

    /// <summary>The arena's screen, which would tell of them, has been left.</summary>
    private void TakeSeasonRewards(ArenaEndSeasonConfirmResponse answer)
    {
        // Has to be taken before the resources and dragons change, as the reward sequence is given
        // the earlier state.
        var previousTrust = _playerModel.CaptureTrust();
        _playerModel.SetResources(answer.UpdatedResources);
        var newKinds = _playerModel.UpdateDragons(answer.Rewards.PlayerDragonsGiven, updateCache: true);
        if (answer.Rewards.HasRewards)
        {
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().PlayLate(new(answer.Rewards, newKinds, previousTrust));
        }
    }

    /// <summary>The screen stops waiting when it is told to redraw.</summary>
    private void OnEndFailed(BackendError error, Action retry)
    {
        _arenaEventBus.SeasonUpdated.Invoke();
        NetworkUtil.HandleErrorWithRetry(error, retry, inBootstrap: false, whenDone: _arenaEventBus.SeasonUpdated.Invoke);
    }

    private void SchedulePushNotifications()
    {
        if (!_playerModel.IsFeatureOpen(Feature.Arena))
        {
            return;
        }

        // The end is announced just while the season is active, the next start in every state.
        if (_arenaModel.GetSeasonState() == ArenaSeasonState.Active)
        {
            Remind("global_notif_progress_arena_end", _arenaModel.GameDowntime);
        }

        Remind("global_notif_progress_arena_start", _arenaModel.SeasonData.SeasonEnd);

        void Remind(string key, long time) => Reminders.Add(key, NotificationFlag.Progress, TimeSpan.FromMilliseconds(time - Now), TrackingFeature.Arena);
    }
}
