/*
 * Turns the quest buses' requests into server commands and writes the answers into
 * TieredQuestsModel. Commands share the switch _sending, so that one is under way at a time and
 * others are dropped meanwhile. Each new state or event list leads to a planned refresh, which
 * Update starts when its time has come. A refresh of the events is followed by one of the quest
 * states, because the flag _refreshQuestsAfterBrimlo survives until LoadBrimloEvents runs. Battles
 * pass through GoToQuestBattle, which fills the battle model before it opens the team screen.
 */
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Sends the commands of the quests, one at a time, and keeps the quest lines and their events fresh.</summary>
public sealed class TieredQuestsController : IController
{
    /// <summary>The hour at which live events change.</summary>
    private const int UtcLiveQuestRefresh = 14;

    /// <summary>Milliseconds until a refresh is tried again that came too early.</summary>
    private const long RefreshPause = 5_000;

    private readonly BusConnections _connections = new();
    private readonly TieredQuestsModel _tieredQuestsModel = ApplicationFacade.GetModel<TieredQuestsModel>();
    private readonly TieredQuestsEventBus _tieredQuestsEventBus = ApplicationFacade.GetEventBus<TieredQuestsEventBus>();
    private readonly GameSyncModel _gameSyncModel = ApplicationFacade.GetModel<GameSyncModel>();
    private readonly TimeModel _time = ApplicationFacade.GetModel<TimeModel>();
    /// <summary>
    /// Held from sending until the answer. Send, the auto-complete request, the migration, the
    /// quest update and GoToQuestBattle all look at it.
    /// </summary>
    private readonly LeasedSwitch _sending = new();

    /// <summary>Until its answer is there, the game doesn't know the battles that the server has in mind.</summary>
    private string? _lineThatBeginsAnew;
    /// <summary>
    /// Set when a planned refresh of the events begins and used up by LoadBrimloEvents.
    /// </summary>
    private bool _refreshQuestsAfterBrimlo;
    private bool _hasTriedMigration;
    /// <summary>
    /// In server time, in milliseconds; null while nothing is planned.
    /// </summary>
    private (long Time, GameSyncType What)? _nextRefresh;

    public TieredQuestsController()
    {
        _connections.Connect(_tieredQuestsEventBus.GoToQuestBattle, GoToQuestBattle);
        _connections.Connect(_tieredQuestsEventBus.QuestsReceived, QuestsReceived);
        _connections.Connect(_tieredQuestsEventBus.AutoCompleteQuestExploration, AutoCompleteQuestExploration);
        _connections.Connect(_tieredQuestsEventBus.ResetEventProgress, ResetTieredQuestProgress);
        _connections.Connect(_tieredQuestsEventBus.BuyEarlyAccess, OnBuyEarlyAccess);
        _connections.Connect(_tieredQuestsEventBus.StartQuest, OnStartQuest);
        _connections.Connect(_tieredQuestsEventBus.MigrateQuests, OnMigrateQuests);
        _connections.Connect(_tieredQuestsEventBus.RepairQuests, FetchRepairedQuestState);
        _connections.Connect(ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, LoadBrimloEvents);
        // Another login may bring another player, who gets his own try at the migration.
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess, () => _hasTriedMigration = false);
        // From here on ForceSync for the quests ends in RequestQuestsUpdate, which has to report
        // back whether it succeeded or failed.
        _gameSyncModel.GameSyncData[GameSyncType.TieredQuests].Install(RequestQuestsUpdate);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Server => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private long Now => _time.ServerUnixMillisecondTimestamp;

    public void Update()
    {
        // The pattern doesn't match null, so nothing happens without a plan.
        if (_nextRefresh is var (time, what) && Now >= time)
        {
            // Cleared before the sync, so that the plan fires once and a new one made during the
            // sync isn't wiped out.
            _nextRefresh = null;
            _refreshQuestsAfterBrimlo |= what == GameSyncType.Brimlo;
            _gameSyncModel.ForceSync(what);
        }
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>Drops the command while another one waits for its answer.</summary>
    /// <param name="retry">None lets a failure pass in silence.</param>
    private void Send<T>(Func<Promise<T, BackendError>> command, Action<T> onSuccess, Action? retry)
    {
        // The command comes as a function so that a dropped one is never sent and none of its side
        // effects happen. Neither onSuccess nor retry is called then.
        if (_sending.IsHeld)
        {
            return;
        }

        _sending.HoldUntilAnswered(command())
            .AddFulfilled(onSuccess)
            .AddFailed(error =>
            {
                if (retry != null)
                {
                    NetworkUtil.HandleErrorWithRetry(error, retry, inBootstrap: false, whenDone: RequestQuestsUpdate);
                }
            });
    }

    // Keeping fresh.

    /// <summary>Waits for whatever the player wants, but holds nothing of that up. The server answers one after the other.</summary>
    private void RequestQuestsUpdate()
    {
        if (_sending.IsHeld)
        {
            // Reported as failed, since no request goes out whose answer could end this sync.
            _gameSyncModel.SyncFailed(GameSyncType.TieredQuests);
            return;
        }

        Server.GetTieredQuestStates(new())
            .AddFulfilled(answer => OnQuestsUpdated(answer.TieredQuestStateData))
            .AddFailed(error => _gameSyncModel.SyncFailed(GameSyncType.TieredQuests, error));
    }

    private void OnQuestsUpdated(TieredQuestStateData? state)
    {
        // The state goes in first, because PlanRefresh reads the end times from the model.
        // updateSync is false here, as QuestsReceived reports the sync itself.
        _tieredQuestsModel.SetTieredQuestState(state, updateSync: false, triggersBus: true);
        _tieredQuestsEventBus.QuestsUpdated.Invoke();
        QuestsReceived();
    }

    private void QuestsReceived()
    {
        PlanRefresh();
        _gameSyncModel.SyncReceived(GameSyncType.TieredQuests);
    }

    /// <summary>The next is due when a line or an early access ends, or else when the events change.</summary>
    private void PlanRefresh()
    {
        const long Day = TimeSpan.MillisecondsPerDay, ChangeOfEvents = UtcLiveQuestRefresh * TimeSpan.MillisecondsPerHour;
        // The next 14:00 UTC after now, by whole-number division. In hours, 10:00 on day 100 is
        // 2410: (2410 - 14) / 24 gives 99, plus 1 is 100, times 24 plus 14 is 2414, the same day's
        // 14:00. At exactly 2414 the result is 2438, so the time lies ahead even on the hour
        // itself.
        var daily = ((((Now - ChangeOfEvents) / Day) + 1) * Day) + ChangeOfEvents;
        // An early access end that has already passed is left out, or it would stand as the
        // earliest end and hide the next real one.
        var end = _tieredQuestsModel.GetEarliestEarlyAccessEndTime() > Now ? _tieredQuestsModel.GetEarliestEndTime() : _tieredQuestsModel.GetEarliestQuestEndTime();
        // On a tie the events win, since their refresh brings the quest states along. An end that
        // has passed without new data is tried again five seconds from now; planning it at once
        // would ask the server on every Update.
        _nextRefresh = daily <= end ? (daily, GameSyncType.Brimlo) : (end > Now ? end : Now + RefreshPause, GameSyncType.TieredQuests);
    }

    /// <summary>An early access counts once, and only if it opens one of the quest events.</summary>
    private void LoadBrimloEvents()
    {
        var events = ApplicationFacade.GetModel<BrimloModel>().BrimloEvents;
        var quests = _tieredQuestsModel.BrimloTieredQuestEvents;
        quests.Clear();
        // A quest event without early access is taken as it is; one with early access has to be
        // valid too. This list must be complete before the sales below are matched against it.
        quests.AddRange(events.OfType<TieredQuestEventV2>().Where(static quest => quest.EarlyAccess == null || quest.IsValid(quest.TemporalName)));
        _tieredQuestsModel.BrimloEarlyAccessEvents.Clear();
        // Of several sales with the same early access id the first is kept. Sales without an id
        // find no quest and fall out. The highest priority comes first, and the sale's own
        // override, 0 included, goes before the quest's: a sale with override 5 precedes one that
        // inherits 3.
        _tieredQuestsModel.BrimloEarlyAccessEvents.AddRange(
            from sale in events.OfType<EarlyAccessEventV2>().DistinctBy(static sale => sale.EarlyAccess?.earlyAccessId)
            let opened = quests.Find(quest => quest.EarlyAccess?.earlyAccessId is { } id && id == sale.EarlyAccess?.earlyAccessId)
            where opened != null
            orderby sale.PriorityOverride >= 0 ? sale.PriorityOverride : opened.Priority descending
            select sale);

        // No plan is made in this branch, because the answer to the forced sync makes one through
        // QuestsReceived.
        if (_refreshQuestsAfterBrimlo)
        {
            _refreshQuestsAfterBrimlo = false;
            _gameSyncModel.ForceSync(GameSyncType.TieredQuests);
        }
        else
        {
            PlanRefresh();
        }
    }

    /// <summary>Once for each login: a server that never reports it done would be asked without end.</summary>
    private void OnMigrateQuests()
    {
        // While another command is under way the try isn't used up, so a later request in the same
        // login can still migrate.
        if (!_hasTriedMigration && !_sending.IsHeld)
        {
            _hasTriedMigration = true;
            Migrate();
        }

        // The retry calls Migrate itself and so passes by the flag, which would otherwise refuse
        // it.
        void Migrate() => Send(() => Server.MigrateQuests(new()), answer => OnQuestsUpdated(answer.TieredQuestStateData), Migrate);
    }

    private void FetchRepairedQuestState() => Send(() => Server.RepairTieredQuests(new()), answer => TakeState(answer.TieredQuestStateData), retry: null);

    /// <summary>
    /// For answers to commands. They don't run through QuestsReceived here, so the model is told to
    /// update the sync.
    /// </summary>
    private void TakeState(TieredQuestStateData? state) => _tieredQuestsModel.SetTieredQuestState(state, updateSync: true, triggersBus: true);

    // The lines of events.
    private void OnStartQuest(string questId) => Send(
        () => Server.StartTieredQuest(new() { QuestID = questId }),
        answer =>
        {
            // Planned before QuestStarted goes out, because the open quest screen answers that
            // event with QuestTalk.TellIfDue. The state, too, has to be in the model by then for
            // the panels to refresh from it.
            QuestTalk.PlanBeginning(questId);
            TakeState(answer.TieredQuestStateData);
            _tieredQuestsEventBus.QuestStarted.Invoke();
        },
        () => OnStartQuest(questId));

    /// <summary>The line may end while the player is being asked, and while he fetches the runes.</summary>
    private void ResetTieredQuestProgress(TieredQuestState quest) => UnlessOver(
        quest, () => Spend.Runes(() => _tieredQuestsModel.GetQuestEventResetCost(quest), LocalizationManager.GetLocalizedValue("popup_refresh_button"))
            .Then(() => UnlessOver(quest, () => RequestResetTieredQuestProgress(quest))));

    /// <summary>
    /// Looks at the time left once, at the moment of the call. A step that follows a wait needs its
    /// own check, which is why the reset goes through here twice.
    /// </summary>
    private void UnlessOver(TieredQuestState quest, Action proceed)
    {
        if (_tieredQuestsModel.GetTimeLeft(quest) > 0)
        {
            proceed();
        }
        else
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("global_error_interstitial_expired"));
        }
    }

    private void RequestResetTieredQuestProgress(TieredQuestState quest) => Send(
        () =>
        {
            // Set within the command, so that a reset which Send drops leaves no mark.
            // GoToQuestBattle uses it to keep the player out of this line's battles until the
            // answer is there.
            _lineThatBeginsAnew = quest.QuestId;
            return Server.ResetTieredQuestProgress(new() { QuestId = quest.QuestId });
        },
        answer =>
        {
            _lineThatBeginsAnew = null;

            // Meanwhile the player may have turned to another line's battle.
            if (_tieredQuestsModel.CurrentQuestSetup?.QuestId == quest.QuestId)
            {
                // The prepared battle belongs to the progress that was just reset.
                _tieredQuestsModel.CurrentQuestSetup = null;
            }

            // State and resources are in place before the two events, whose listeners read them;
            // the quest screen refreshes its panels on the second.
            TakeState(answer.TieredQuestStateData);
            Player.SetResources(answer.UpdatedResources);
            ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
            _tieredQuestsEventBus.ResetEventProgressDone.Invoke();
        },
        () =>
        {
            // What cost nothing leaves no other trace.
            if (_tieredQuestsModel.IsFirstCompletionDone(quest.QuestId))
            {
                // Starts over from the top, so that time left, cost and runes are checked anew.
                ResetTieredQuestProgress(quest);
            }
            else
            {
                RequestQuestsUpdate();
            }
        });

    private void OnBuyEarlyAccess(string earlyAccessId)
    {
        var terms = _tieredQuestsModel.GetEarlyAccessEventById(earlyAccessId)?.EarlyAccess;
        // A member gets the VIP product if there is one and otherwise the regular one, which is
        // also what everybody else gets. If no product or key is found, nothing is bought and
        // nothing is shown.
        if (((ShopUtil.IsMember ? terms?.VipProduct : null) ?? terms?.RegularProduct)?.ProductKey is { } productKey)
        {
            ApplicationFacade.GetEventBus<ShopEventBus>().BuyEarlyAccess.Invoke(productKey, RequestQuestsUpdate);
        }
    }

    // Battles.
    private void GoToQuestBattle(TieredQuestState quest, string tierId, int completionId)
    {
        // Both conditions are needed: the switch may be held by an unrelated command, and a failed
        // reset leaves the line's id behind. Other lines' battles can be opened during a reset.
        if (_sending.IsHeld && _lineThatBeginsAnew == quest.QuestId)
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("global_loading"));
            return;
        }

        // Null here means that the content has no such battle, which is shown as a download error
        // without a retry.
        if (_tieredQuestsModel.GetQuestSetupWrapper(quest, tierId, completionId) is { } setup)
        {
            UnlessOver(quest, () => OpenTeamScreen(quest, setup));
        }
        else
        {
            NetworkUtil.ShowError(new BackendError(ErrorType.Download, $"The content lacks the battle {completionId} of {quest.QuestId}, {tierId}."), null);
        }
    }

    private void OpenTeamScreen(TieredQuestState quest, QuestSetupWrapper setup)
    {
        (_tieredQuestsModel.CurrentQuestSetup, _tieredQuestsModel.ChosenLine) = (setup, quest);
        var battle = ApplicationFacade.GetModel<BattleModel>();
        battle.SetupBattle(setup.BattleSetupInfo);
        battle.SetRawBattleData(setup.BattleData);
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetLoadingScreenType.Invoke(new(LoadingView.LoadingBarType.Text));
        Navigation.GoToView<BattleInfoView>();
    }

    // The egg quest of the map.

    private void AutoCompleteQuestExploration(TieredQuestEconomyData economy, int count) =>
        Spend.Some(ResourceType.PuzzleEnergy, economy.EnergyCost * count).Then(() => SendAutoCompleteQuestExplorationRequest(count));

    /// <summary>
    /// A retry comes back here and not to the spending step, so the player isn't asked for the
    /// energy a second time.
    /// </summary>
    private void SendAutoCompleteQuestExplorationRequest(int count)
    {
        if (_sending.IsHeld)
        {
            return;
        }

        // Taken before sending, so that the gains can be told from what the player had until then.
        var before = Player.CaptureResources();
        // Send isn't used, because the request itself is needed below to hold the banners and the
        // top bar.
        var request = _sending.HoldUntilAnswered(ApplicationFacade.GetManager<IBackend>().AutoCompleteQuest(new AutoCompleteQuestRequest { RepetitionCount = count }))
            .AddFulfilled(answer => OnAutoCompleted(answer, before))
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => SendAutoCompleteQuestExplorationRequest(count), inBootstrap: false));

        // Banners and counters must not tell the rewards before their cards do.
        var navigation = ApplicationFacade.GetEventBus<NavigationEventBus>();
        navigation.EnableTopBannerNotifications.HoldDuring(request);
        navigation.SetTopBarResourcesLocked.HoldDuring(request);
    }

    private void OnAutoCompleted(AutoCompleteQuestResponse answer, Dictionary<ResourceType, int> before)
    {
        var refill = ApplicationFacade.GetEventBus<RefillEventBus>();
        refill.UpdateBattleEnergies.Invoke(answer.UpdatedEnergy);
        refill.EnergiesUpdated.Invoke();
        Player.SetResources(answer.UpdatedResources);
        foreach (var resource in answer.UpdatedResources)
        {
            // The answer has new totals, so the gain is the difference: 65 after 40 is tracked as
            // 25. A resource missing from the earlier amounts counts from 0, and one that fell or
            // stayed equal isn't tracked.
            if (resource.Amount - before.GetValueOrDefault(resource.Type) is > 0 and var earned)
            {
                ApplicationFacade.GetEventBus<TrackingEventBus>().BattleResourceEarned.Invoke(BattleType.TieredQuest, resource.Type, earned);
            }
        }

        // Comes last, with the resources from before the request but the trust as it is now, after
        // the new resources were set.
        ApplicationFacade.GetEventBus<BattleEventBus>().PlayAutoCompleteQuestWinSequence.Invoke(answer.Rewards, before, Player.CaptureTrust());
    }
}
