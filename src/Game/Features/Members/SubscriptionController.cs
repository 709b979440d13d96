/*
 * Sends the membership's requests to the server, writes the answers into PlayerModel and tells the
 * views through SubscriptionEventBus. The constructor connects the handlers, and Dispose has to
 * undo both the bus connections and the two guild handlers. Update asks for a new state once the
 * time of the present one is up. A purchase runs from Offer through OnBuySubscription to Reload
 * and Welcome, set off by the store's callback or, through _welcomeLate, by a later login.
 * SubscriptionModel reads what is written here, so values needed for a comparison are taken before
 * an answer is stored.
 */
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Offers the membership and completes its purchase, collects its daily runes, and keeps the marks of members up to date.</summary>
public sealed class SubscriptionController : IController
{
    /// <summary>
    /// In milliseconds, as the server's time is: a refresh sent at 100,000 puts the next one at
    /// 130,000, unless a failure brings it forward.
    /// </summary>
    private const long PauseBetweenRefreshes = 30_000;

    private readonly BusConnections _connections = new();
    private readonly PlayerModel _playerModel = ApplicationFacade.GetModel<PlayerModel>();
    private readonly TimeModel _time = ApplicationFacade.GetModel<TimeModel>();
    private readonly SubscriptionModel _subscriptionModel = ApplicationFacade.GetModel<SubscriptionModel>();
    private readonly SubscriptionEventBus _events = ApplicationFacade.GetEventBus<SubscriptionEventBus>();
    private readonly GuildModel _guildModel = SocialManager.Instance.GetModel<GuildModel>();
    /// <summary>
    /// Shared by both requests of the tower, so a collection and a tap on the collector can't be
    /// under way together.
    /// </summary>
    private readonly LeasedSwitch _sending = new();

    /// <summary>
    /// Gives the time of the next try after a failed refresh. A fulfilled one resets it through
    /// Recover.
    /// </summary>
    private readonly Patience _patience = new();
    private long _nextRefreshTime;

    /// <summary>Welcomes the player to the membership that he has bought last, if he has it by now and hasn't heard of it.</summary>
    private Action? _welcomeLate;

    public SubscriptionController()
    {
        _connections.Connect(_events.VipVisibilityUpdate, SetVisibility);
        _connections.Connect(_events.ShowSubscriptionPopup, OnShowSubscriptionPopup);
        _connections.Connect(_events.ShowFreeTrial, ShowFreeTrial);
        _connections.Connect(_events.CollectDailyRunes, CollectDailyRunes);
        _connections.Connect(_events.RunesCollectorNonVipTapped, OnRunesCollectorTapped);
        _connections.Connect(GameEvents.PlayerGameUpdated, UpdateOwnMark);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, SchedulePushNotifications);
        // The lambda reads the field at each login, so it finds a welcome that was set long after
        // this connection was made, and does nothing while there is none.
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, () => _welcomeLate?.Invoke());
        _guildModel.OnNewGuild += QueryGuildmates;
        _guildModel.OnChanged += OnGuildChanged;
    }

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static ApplicationEventBus GameEvents => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    /// <summary>The server says that a membership has begun.</summary>
    public static void OnSubscriptionEvent(SubscriptionEvent push)
    {
        // A purchase that was broken off is settled during the login. The player's state that follows has it.
        var player = ApplicationFacade.GetModel<PlayerModel>();
        if (player.SubscriptionData != null)
        {
            player.SetDragons(push.Dragons);
            player.SetOwnedDragons(push.OwnedDragons);
            player.SubscriptionData = push.SubscriptionData;
            GameEvents.PlayerGameUpdated.Invoke();
            IdfaManager.TriggerAdjustEvents(push.SkanFlagsOld, push.SkanFlagsNew);
        }
    }

    public void Update()
    {
        // Runs with the game's updates, so the cheap state and time checks hold back the request.
        // It also waits for the connection to the game.
        if (_subscriptionModel.IsOutOfDate() && _time.ServerUnixMillisecondTimestamp >= _nextRefreshTime && PostLoginHandler.PlayerConnectedToGame)
        {
            // Set before the request goes out. Otherwise the updates that pass before the answer
            // would each send another.
            _nextRefreshTime = _time.ServerUnixMillisecondTimestamp + PauseBetweenRefreshes;
            RefreshSubscription();
        }
    }

    public void Dispose()
    {
        _connections.Dispose();
        _guildModel.OnNewGuild -= QueryGuildmates;
        _guildModel.OnChanged -= OnGuildChanged;
    }

    private static void Report(SubscriptionPurchaseEntryPoint entryPoint, IapAnalyticsAction action) =>
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().RuvadaVevuEvent.Invoke(entryPoint, action);

    /// <summary>
    /// On failure the earlier of two times counts, so patience can shorten the pause but not
    /// lengthen it. With the next refresh at 130,000, a wait until 105,000 gives 105,000, while one
    /// until 160,000 leaves 130,000.
    /// </summary>
    private void RefreshSubscription() => Backend.RefreshSubscription(new())
        .AddFulfilled(answer =>
        {
            _patience.Recover();
            (_playerModel.SubscriptionData, _playerModel.CapacityState) = (answer.Subscription, answer.CapacityState);
            GameEvents.PlayerGameUpdated.Invoke();
            _events.SubscriptionUpdated.Invoke();
        })
        .AddFailed(_ => _nextRefreshTime = Math.Min(_nextRefreshTime, _patience.Wait(_time.ServerUnixMillisecondTimestamp)));

    // The tower.

    private void CollectDailyRunes() => SendOne(() => Backend.SubscriptionCollectRunes(new()), answer =>
    {
        // Both are read before the answer overwrites them. 120 runes before and 150 after are
        // announced as 30, and a level that goes from 2 to 3 as a level-up.
        var (level, runes) = (_subscriptionModel.Data.SubscriptionLevel, _playerModel.GetResourceAmount(ResourceType.Rune));
        // Has to stand before SubscriptionData is replaced, or the answer would be compared with
        // itself and no letter would be fetched.
        if (answer.SubscriptionData.DragonsGiven.Count > _subscriptionModel.Data.DragonsGiven.Count)
        {
            // The members' dragon waits in a letter.
            ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.MessageCenter);
        }

        _playerModel.SetResources(answer.UpdatedResources);
        _playerModel.SubscriptionData = answer.SubscriptionData;
        _events.DailyRunesCollected.Invoke(_playerModel.GetResourceAmount(ResourceType.Rune) - runes, answer.SubscriptionData.SubscriptionLevel > level);
    });

    /// <summary>
    /// The new data carries the time of the last tap, from which IsCollectorPromptDue counts the
    /// pause until the tower calls again.
    /// </summary>
    private void OnRunesCollectorTapped() => SendOne(() => Backend.SubscriptionTapRunesCollector(new()), answer => _playerModel.SubscriptionData = answer.SubscriptionData);

    /// <summary>
    /// Takes a function instead of a promise, because a retry has to send a new request. A call
    /// that comes while another waits for its answer is dropped, not queued.
    /// </summary>
    private void SendOne<TResponse>(Func<Promise<TResponse, BackendError>> send, Action<TResponse> answered)
    {
        if (_sending.IsHeld)
        {
            return;
        }

        _sending.HoldUntilAnswered(send()).AddFulfilled(answered).AddFailed(error =>
            NetworkUtil.HandleErrorWithRetry(error, () => SendOne(send, answered), inBootstrap: false));
    }

    private void SchedulePushNotifications()
    {
        // A member is reminded of the next runes if he is still a member by then. In decay the
        // reminder comes an hour before the end, so 5 hours left give a delay of 4. Anybody else
        // gets 0, which means none.
        var (key, delay) = _subscriptionModel.IsSubscribed()
            ? ("global_vip_next_collect", _subscriptionModel.IsMemberAtNextCollect() ? _subscriptionModel.GetTimeToNextCollect() : 0)
            : _subscriptionModel.IsDecayInProgress() ? ("global_vip_decay_description", _subscriptionModel.GetDecayTimeLeft() - TimeSpan.MillisecondsPerHour)
            : ("", 0);
        // The delay is zero or less when the runes are ready already or the decay has an hour or
        // less to go. Neither gets a reminder.
        if (delay > 0 && _playerModel.IsFeatureOpen(Feature.Subscription))
        {
            // The hour given to a decay reminder is the one taken off its delay above, so the two
            // have to be changed together.
            Reminders.Add(key, NotificationFlag.General, TimeSpan.FromMilliseconds(delay), TrackingFeature.Vip)
                .StaysTrue = _subscriptionModel.IsSubscribed() ? null : TimeSpan.FromHours(1);
        }
    }

    // The marks.

    private void UpdateOwnMark() =>
        PlayerInfo.GetPlayer(SocialManager.Services.GetAccountId()).UpdateVipState(_subscriptionModel.IsSubscribed() && _subscriptionModel.Data.VipVisible);

    /// <summary>
    /// Shows the choice before the server has answered. For a failure it hands over two ways on:
    /// one puts the opposite mark back, the other starts the whole change again.
    /// </summary>
    private void SetVisibility(bool isVisible)
    {
        ShowMark(isVisible);
        Backend.UpdateSubscriptionVisibility(new() { VipVisible = isVisible }).AddFailed(error =>
            NetworkUtil.HandleWithRetryWithServerError(error, () => ShowMark(!isVisible), () => SetVisibility(isVisible)));
    }

    /// <summary>
    /// The order matters: UpdateOwnMark reads VipVisible from the data set just before, and the
    /// views are told last. Without subscription data nothing is stored, but the views still hear
    /// of it.
    /// </summary>
    private void ShowMark(bool isVisible)
    {
        _playerModel.SubscriptionData?.VipVisible = isVisible;
        UpdateOwnMark();
        _events.SubscriptionUpdated.Invoke();
    }

    /// <summary>
    /// Changes in the guild can come in quick succession, so they ask at most when the model's five
    /// minutes have passed. A new guild goes straight to QueryGuildmates and doesn't wait.
    /// </summary>
    private void OnGuildChanged()
    {
        if (_subscriptionModel.NeedVipGuildmatesRefresh())
        {
            QueryGuildmates();
        }
    }

    private void QueryGuildmates()
    {
        if (_guildModel.GuildInfo?.Members is not { } members)
        {
            return;
        }

        Backend.GetSubscribedGuildMembers(new() { AccountsToCheck = [.. members.Select(static member => member.AccountId)] }).AddFulfilled(answer =>
        {
            // Noted with the answer and not with the request, so after a failure the next change
            // in the guild may ask again at once.
            _subscriptionModel.LastGuildMembersSubscriptionStatusRefresh = _time.ServerUnixMillisecondTimestamp;
            // The guild is read anew, since it may have changed or been left while the request was
            // out. ToList makes a copy, so the loop doesn't depend on the list staying as it is.
            foreach (var member in _guildModel.GuildInfo?.Members?.ToList() ?? [])
            {
                member.UpdateVipState(answer.SubscribedUsers.Contains(member.AccountId));
            }
        });
    }

    // Joining.

    private void OnShowSubscriptionPopup(SubscriptionPurchaseEntryPoint entryPoint, Action? callback)
    {
        if (_playerModel.IsFeatureOpen(Feature.Subscription))
        {
            Offer(entryPoint, SubscriptionModel.SUBSCRIPTION_ONE_MONTH, callback);
        }
        else
        {
            VipBuildingLockedPopupHandler.Show();
        }
    }

    private void ShowFreeTrial()
    {
        // An empty price text means that there is no price to show for the trial, and then it
        // isn't offered. The prompt isn't marked as seen either, so it can still come later.
        if (_subscriptionModel.IsFreeTrialPromptDue() && ShopUtil.GetPriceTextRealCash(SubscriptionModel.Config.SubscriptionFreeTrialPackage).Length > 0)
        {
            // Set here ahead of the server's answer, so that the prompt isn't found due again in
            // the meantime.
            _subscriptionModel.Data.LastFreeTrialPromptTime = _time.ServerUnixMillisecondTimestamp;
            Backend.SetFreeTrialSeen(new()).AddFulfilled(answer => _playerModel.SubscriptionData = answer.SubscriptionData);
            Offer(SubscriptionPurchaseEntryPoint.FreeTrialHomeView, SubscriptionModel.SUBSCRIPTION_ONE_MONTH_FREE_TRIAL, null);
        }
    }

    /// <summary>
    /// The callback is only passed along here. It runs at the very end, after the purchase and its
    /// welcome.
    /// </summary>
    private void Offer(SubscriptionPurchaseEntryPoint entryPoint, long subscriptionId, Action? callback)
    {
        Report(entryPoint, IapAnalyticsAction.View);
        Navigation.ShowPopup<VipSubscriptionOfferPopupHandler>(out var popup);
        popup.IsFreeTrial = subscriptionId == SubscriptionModel.SUBSCRIPTION_ONE_MONTH_FREE_TRIAL;
        popup.Question.Then(() => OnBuySubscription(entryPoint, subscriptionId, callback));
    }

    private void OnBuySubscription(SubscriptionPurchaseEntryPoint entryPoint, long subscriptionId, Action? callback)
    {
        // Noted now: the push that brings the dragon is there before the store reports.
        var known = _playerModel.Dragons.AllDragons.Select(static dragon => dragon.Uid).ToHashSet();
        // Kept from before the purchase: the room to work out how many slots were gained, the
        // length of the history to tell at a later login whether a membership was added.
        var (room, memberships) = (_playerModel.CapacityState?.ExtraVipRosterStorage ?? 0, _subscriptionModel.Data.History.Count);
        Report(entryPoint, IapAnalyticsAction.Clicks);
        _welcomeLate = () =>
        {
            // A longer history proves that the purchase went through, for example 2 entries before
            // and 3 now. While the popup of a running purchase is open, the welcome stays in place
            // and is left to the store's callback or another login.
            if (_subscriptionModel.Data.History.Count > memberships && ApplicationFacade.GetModel<IapModel>().BuyInProgressPopupHandler == null)
            {
                Reload();
            }
        };
        ApplicationFacade.GetEventBus<ShopEventBus>().BuySubscription.Invoke(entryPoint, subscriptionId, () =>
        {
            Report(entryPoint, IapAnalyticsAction.Purchase);
            Reload();
        });

        void Reload()
        {
            // Cleared before the request, so that a login during it doesn't start a second
            // welcome. A failed request comes back here through AskAgain.
            _welcomeLate = null;
            Backend.GetPlayerGame(new()).AddFulfilled(Welcome).AddFailed(error => NetworkUtil.AskAgain(error, Reload));
        }

        void Welcome(GetPlayerGameResponse answer)
        {
            // He may have won others since, if this was late.
            var gift = new RewardPayload
            {
                PlayerDragonsGiven = answer.Data.Dragons.FindAll(dragon => dragon.Id == SubscriptionModel.Config.ExclusiveDragonId && !known.Contains(dragon.Uid)),
            };
            // Comes before the popup, which takes its level and its slots from the models that
            // this updates.
            PlayerController.UpdatePlayerGame(answer.Data);
            GameEvents.PlayerGameUpdated.Invoke();
            // GoOn is handed over for both outcomes, so the callback and the gift follow even if
            // the popup can't be shown.
            ScreenGate.Report(() => ShowSubscribedPopup(room).Finally(GoOn), otherwise: GoOn);
            _events.SubscriptionUpdated.Invoke();

            void GoOn()
            {
                // The caller goes on first, then the dragon is presented.
                callback?.Invoke();
                ShowGift(gift);
            }
        }
    }

    private Question ShowSubscribedPopup(int previousExtraVipRoster)
    {
        Navigation.ShowPopup<VipSubscribedPopupHandler>(out var popup);
        popup.VipLevel = _subscriptionModel.Data.SubscriptionLevel;
        // With room for 10 before and 15 now, the popup shows 5. Missing capacity data counts as 0
        // on both sides.
        popup.ExtraRosterSlots = (_playerModel.CapacityState?.ExtraVipRosterStorage ?? 0) - previousExtraVipRoster;
        AudioPlayer.PlayOnce(AudioEvents.Vip.GetSubscribed());
        return popup.Question;
    }

    private void ShowGift(RewardPayload gift)
    {
        // The dragon filter in Welcome may find nothing, and then no reward sequence is started.
        if (gift.HasRewards)
        {
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(
                new RewardSequencePayload(gift, gift.PlayerDragonsGiven.ConvertAll(static dragon => dragon.Id), _playerModel.CaptureTrust()), RewardSequenceStep.PlayAllSteps);
        }
    }
}
