/*
 * Turns bus events into analytics events and user properties. The constructor prepares the client
 * and connects the handlers in four groups: session, player, features and battles. Most handlers
 * build a property set and pass it to Send, which asks CanLogEvent before LogEvent adds the
 * envelope and hands it to the client; user properties go to the client without an envelope. Ids,
 * times and battle counters live in AnalyticsModel, where one handler leaves them for another: the
 * counters are reset when a battle is requested, raised during it and read when its outcome
 * arrives.
 */
using System.Globalization;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Social;
using Social.GamerId;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Makes reports of what the buses tell: events in one common envelope, and properties that say where the player stands. It only
/// listens, and no feature calls it.
/// </summary>
public sealed class AnalyticsController : IController
{
    /// <summary>
    /// The five names that LogEvent fills in itself. A handler's properties are added to the same
    /// dictionary, so they must not use these names.
    /// </summary>
    public const string EventEpochSuperProperty = "event_epoch";
    public const string EventTimestampSuperProperty = "event_timestamp";
    public const string EventDateSuperProperty = "event_date";
    public const string SessionIdSuperProperty = "session_id_event";
    public const string EventNameSuperProperty = "event_name";
    /// <summary>
    /// Unix second 0 is written as "1970-01-01 00:00:00", with hours from 00 to 23.
    /// </summary>
    public const string EventTimestampFormat = "yyyy-MM-dd HH:mm:ss";
    public const string Iso8601DateFormat = "yyyy-MM-dd";

    /// <summary>
    /// CanLogEvent looks these names up in the ignore list of the options, so a renamed event no
    /// longer matches an entry made for the old name.
    /// </summary>
    public const string BootstrapEvent = "bootstrapStep";
    public const string EndSessionEvent = "end_session";
    public const string TutorialStepEvent = "ftueStep";
    public const string InAppPurchaseEvent = "InAppPurchase";
    public const string RuvadaVevuEvent = "RuvadaVevu";
    public const string NotificationsEvent = "Notifications";
    public const string HudEvent = "Hud";
    public const string RvEvent = "adVideo";
    public const string DownloadAssetsEvent = "downloadAssets";
    public const string CdnAssetDownloadedEvent = "cdnAssetDownloaded";
    public const string BattleEndEvent = "battleEnd";
    public const string BattleArenaEndEvent = "battleArenaEnd";
    public const string DefenseSetEvent = "defenseSet";

    public const string TutorialStepNumberProperty = "ftue_step_nb";
    public const string TutorialStepProperty = "ftue_step";
    public const string TutorialTypeProperty = "ftue_type";
    public const string EntryPointProperty = "EntryPoint";
    public const string EntryPointMinorProperty = "EntryPointMinor";
    public const string FunnelProperty = "Funnel";
    public const string ProductProperty = "Product";
    public const string IapTypeProperty = "IAP_type";
    public const string GameFeatureProperty = "game_feature";
    public const string NotifTypeProperty = "notif_type";
    public const string TargetProperty = "target";
    public const string ViewTypeProperty = "view_type";
    public const string ActionDurationProperty = "action_duration";
    public const string RvAdIdProperty = "ad_id";
    public const string RvContextProperty = "context";
    /// <summary>
    /// Differs from FunnelProperty in its first letter, so the two are separate properties.
    /// </summary>
    public const string RvFunnelProperty = "funnel";
    public const string RvIsAvailableProperty = "is_available";
    public const string RvRewardIdProperty = "reward_id";
    public const string DownloadAssetsStateProperty = "state";
    /// <summary>
    /// Shared by two events: the download of all assets, where the sender measures the duration,
    /// and a single CDN file, where OnCdnAssetDownloadFinished computes it.
    /// </summary>
    public const string DownloadAssetsDurationProperty = "duration";
    public const string DownloadAssetsMbPerSecondProperty = "mbPerSecond";
    public const string CdnAssetFileNameProperty = "fileName";

    private const string NotAvailable = AnalyticsUtil.NotAvailableValue;
    /// <summary>
    /// Has to equal the text that the sender of BootstrapStep uses, because this step sets the zero
    /// point for the durations of the later ones.
    /// </summary>
    private const string FirstBootstrapStep = "before splash";
    private const string NoTrackingDialog = "na_android";

    /// <summary>The dragons of an arena team that fight from the start.</summary>
    private const int ArenaFrontLine = 3;

    /// <summary>
    /// Has the kind UTC, so the dates made from it don't depend on the device's time zone.
    /// </summary>
    private static readonly DateTime EpochTime = DateTime.UnixEpoch;

    /// <summary>
    /// A resource that is missing here is not reported when it changes, except for the scales,
    /// which OnResourceChanged catches earlier as a range.
    /// </summary>
    private static readonly Dictionary<ResourceType, string> BalanceProperties = new()
    {
        [ResourceType.Rune] = "balance_rune",
        [ResourceType.Coin] = "balance_coin",
        [ResourceType.Fish] = "balance_fish",
        [ResourceType.Egg] = "balance_egg",
        [ResourceType.PuzzleEnergy] = "balance_puzzle_energy",
        [ResourceType.GuildEnergy] = "balance_guild_energy",
        [ResourceType.PvPEnergy] = "balance_pvp_energy",
        [ResourceType.Xp] = "user_exp",
        [ResourceType.DragonTokenBasic] = "balance_token_basic",
        [ResourceType.DragonTokenPremium] = "balance_token_premium",
        [ResourceType.HallrimKeys] = "balance_hallrim_keys",
        [ResourceType.AlphaKeys] = "balance_alpha_keys",
        [ResourceType.AlphaPoints] = "balance_alpha_point",
    };

    /// <summary>In the order of their resources.</summary>
    private static readonly string[] ScaleNames =
    [
        "defender_standard", "defender_polished", "defender_flawless",
        "tactical_standard", "tactical_polished", "tactical_flawless",
        "savage_standard", "savage_polished", "savage_flawless",
        "cunning_standard", "cunning_polished", "cunning_flawless",
        "valorous_standard", "valorous_polished", "valorous_flawless",
    ];

    /// <summary>
    /// Written as not available for a new account, so that the properties exist before their values
    /// are known. Later handlers replace some of them, such as OnGamerIdChanged for the first two.
    /// </summary>
    private static readonly string[] UnknownOfNewAccounts =
    [
        "gamer_id", "gamer_id_tag", "gc_account", "gp_account", "adjust_isOrganic", "adjust_networkName", "adjust_acquisition_epoch",
        "adjust_reattribution_epoch", "adjust_store", "adjust_campaignName", "adjust_adgroupName", "adjust_clickReferer", "adjust_activityKind",
        "adjust_lastCostAmount", "adjust_totalCost", "adjust_initialCost", "adjust_advertising_id", "current_guild_id", "current_guild_name",
    ];

    /// <summary>
    /// Releases the bus connections together in Dispose. The two RuntimeHook handlers are not among
    /// them and are removed by hand.
    /// </summary>
    private readonly GuardedConnections _connections = new();
    /// <summary>
    /// Fetched before the constructor's body runs, so the model has to be registered before this
    /// controller is created.
    /// </summary>
    private readonly AnalyticsModel _analyticsModel = ApplicationFacade.GetModel<AnalyticsModel>();

    public AnalyticsController()
    {
        // Joins the device's id and the local time in seconds, as in "abc_1000", so the steps of
        // one start can be told from those of another start on the same device.
        _analyticsModel.BootstrapId = $"{ApplicationFacade.GetService<IDeviceInformation>()!.DeviceUid}_{Time.LocalUnixTimestamp}";
        // Must come before Init, which reads the flag once to decide whether it logs
        // "session_start". That event goes from the client straight to the journal and has no
        // envelope.
        Client.TrackSessionEvents = true;
        Client.Init();

        var events = ApplicationFacade.GetEventBus<AnalyticsEventBus>();
        ListenToSession(events);
        ListenToPlayer(events);
        ListenToFeatures(events);
        ListenToBattles(events);
        RuntimeHook.OnApplicationFocused += OnApplicationFocused;
        RuntimeHook.OnApplicationQuits += OnSessionEnd;
    }

    /// <summary>How a battle has ended. One that the player pays to go on with ends twice.</summary>
    public enum BattleOutcome
    {
        Win = 0,
        Lose = 1,
        Resign = 2,

        /// <summary>Out of turns.</summary>
        OOT = 3,
        /// <summary>
        /// Not the end of the fight: OnBattleContinue reports it and then starts the counters
        /// again, so the same battle sends another report later.
        /// </summary>
        Continue = 4,
    }

    private static TimeModel Time => ApplicationFacade.GetModel<TimeModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private AnalyticsClient Client => _analyticsModel.Amplitude;

    /// <summary>The options can switch an event off for everybody, and all of them for children.</summary>
    public static bool CanLogEvent(string eventName) =>
        OrvaneConfig.LoadedConfig?.AnalyticsConfig?.IgnoredEvents?.Contains(eventName) != true && !AnalyticsUtil.IsCoppaFiltered();

    /// <summary>Sends an event without asking whether it may.</summary>
    public void LogEvent(string eventName, PropertyDict? properties = null)
    {
        // The server's clock counts once the session has a time; until then, as in the first
        // bootstrap steps, the local clock stands in.
        var seconds = ApplicationFacade.GetService<ISessionInformation>()!.Time != null ? Time.ServerUnixTimestamp : Time.LocalUnixTimestamp;
        var envelope = new PropertyDict
        {
            [EventEpochSuperProperty] = seconds,
            [EventTimestampSuperProperty] = Format(seconds, EventTimestampFormat),
            [EventDateSuperProperty] = Format(seconds, Iso8601DateFormat),
            [SessionIdSuperProperty] = _analyticsModel.SessionId,
            [EventNameSuperProperty] = eventName,
        };
        // Without properties the event consists of the envelope alone.
        foreach (var (name, value) in properties ?? [])
        {
            envelope.Add(name, value);
        }

        Client.LogEvent(eventName, envelope);
    }

    public void Update()
    {
    }

    /// <summary>
    /// The hooks are reached through the type and outlive this controller, so a handler left there
    /// would keep it in memory and go on reporting.
    /// </summary>
    public void Dispose()
    {
        _connections.Dispose();
        RuntimeHook.OnApplicationFocused -= OnApplicationFocused;
        RuntimeHook.OnApplicationQuits -= OnSessionEnd;
    }

    /// <summary>
    /// The invariant culture keeps the Gregorian calendar and the plain separators on every device.
    /// 86400 with the date format gives "1970-01-02".
    /// </summary>
    private static string Format(long unixSeconds, string format) => EpochTime.AddSeconds(unixSeconds).ToString(format, CultureInfo.InvariantCulture);

    /// <summary>
    /// Pads with zeros so that numbers up to 99 sort correctly as text: 7 becomes "07", while 120
    /// stays "120".
    /// </summary>
    private static string TwoDigits(int number) => number.ToString("D2", CultureInfo.InvariantCulture);

    private static string OrElse(string? text, string placeholder) => string.IsNullOrEmpty(text) ? placeholder : text;

    /// <summary>The sender has given the list up, so it goes back to its pool here.</summary>
    private static string Join(ListPool.List<string> names)
    {
        // The text is complete before the list is disposed, so the result stays valid. Neither the
        // sender nor a handler may touch the list afterwards.
        using (names)
        {
            return string.Join(',', names);
        }
    }

    /// <summary>
    /// Builds a new set on each call, because OnNewAccount adds the account's id and level to what
    /// it gets.
    /// </summary>
    private static PropertyDict InitializeUserProperties()
    {
        var properties = new PropertyDict
        {
            ["active_days"] = 1,
            ["paying_user"] = false,
            ["total_amount_spent"] = 0,
            ["nbVerifiedTransaction"] = 0,
            ["nbInvalidTransaction"] = 0,
            ["is_ftue"] = true,
        };
        Array.ForEach(UnknownOfNewAccounts, name => properties.Add(name, NotAvailable));
        return properties;
    }

    /// <summary>
    /// Reads the reachability once and puts the name of its value behind "Reachable", unless there
    /// is no connection.
    /// </summary>
    private static string DescribeNetwork() => Device.ReadReachability() is var way and not NetworkReachability.NotReachable
        ? $"Reachable{way}"
        : nameof(NetworkReachability.NotReachable);

    /// <summary>
    /// Drops the event silently when it is switched off. The caller has built the properties by
    /// then, so the pooled lists that Join takes are returned even for an event that isn't sent.
    /// </summary>
    private void Send(string eventName, PropertyDict properties)
    {
        if (CanLogEvent(eventName))
        {
            LogEvent(eventName, properties);
        }
    }

    /// <summary>
    /// Asks only for the children's filter. The ignore list holds names of events and has no effect
    /// on user properties.
    /// </summary>
    private void SetUnlessFiltered(PropertyDict properties)
    {
        if (!AnalyticsUtil.IsCoppaFiltered())
        {
            Client.SetUserProperties(properties);
        }
    }

    private void ListenToSession(AnalyticsEventBus events)
    {
        var application = ApplicationFacade.GetEventBus<ApplicationEventBus>();
        // OnSessionEnd measures from this moment, and a later SessionReady moves it.
        _connections.Connect(SessionReadyCommand.SessionReady, () => _analyticsModel.SessionStartTimestamp = Time.ServerUnixTimestamp);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess, OnLogin);
        // These two steps get their names here, while those from the BootstrapStep event bring
        // their own.
        _connections.Connect(application.ModelsReady, () => OnBootstrapStep("models ready"));
        _connections.Connect(application.AppInitDone, () => OnBootstrapStep("init done"));
        _connections.Connect(events.BootstrapStep, OnBootstrapStep);
        // Bootstrap steps sent after this carry the flag as true, which shows whether a step ran
        // with the options already there.
        _connections.Connect(events.BootstrapOnlineDatabaseDownloaded, () => _analyticsModel.OnlineOptionsDownloaded = true);
    }

    private void OnLogin()
    {
        // A filtered player gets no user id, no session id and none of the properties below.
        if (AnalyticsUtil.IsCoppaFiltered())
        {
            return;
        }

        var session = ApplicationFacade.GetService<ISessionInformation>()!;
        var (userId, now) = ($"{session.AccountId}", Time.ServerUnixTimestamp);
        // The first method in the credential manager's order counts; a player without one is
        // reported as not available.
        var method = ApplicationFacade.GetService<CredentialManager>()!.GetAllMethods().FirstOrDefault() ?? NotAvailable;
        // Must precede the properties: a change of user makes the client forget what it knew, and
        // each line in the journal carries the id that is set at that time.
        Client.SetUserId(userId);
        Client.SetUserProperties(new()
        {
            ["login_method"] = method,
            ["network_reachability"] = DescribeNetwork(),
            ["is_coppa"] = CoppaGdprUtil.GetIsGdprOrCoppa(),
            ["game_language"] = $"{ApplicationFacade.GetService<ILanguageInformation>()!.Language}",
        });
        // NewAccount can be null, which counts as an existing account.
        if (session.NewAccount == true)
        {
            OnNewAccount(session, method, now);
        }

        // Account 42 at second 1000 gives "42_1000". LogEvent reads it from the model, so the
        // envelopes of later events carry it.
        _analyticsModel.SessionId = $"{userId}_{now}";
        Client.SetUserProperty("session_id", _analyticsModel.SessionId);
        // Has to follow OnNewAccount, which sets "gp_account" to not available and would otherwise
        // wipe out the id of a connected player.
        if (ApplicationFacade.GetService<Google>() is { CredentialState: CredentialState.Connected })
        {
            Client.SetUserProperty("gp_account", ApplicationFacade.GetService<IGooglePirro1Authenticator>()!.UserId);
        }
    }

    /// <summary>
    /// Called by OnLogin after it has turned filtered players away and set the user id. The values
    /// set once stay as they are if the client already has one under that name; the starting values
    /// are overwritten.
    /// </summary>
    private void OnNewAccount(ISessionInformation session, string method, long now)
    {
        Client.SetOnceUserProperty("customer_support_key", session.CustomerId);
        Client.SetOnceUserProperty("user_creation_date", Format(now, Iso8601DateFormat));
        Client.SetOnceUserProperty("first_login_method", method);
        Client.SetOnceUserProperty("user_creation_epoch", now);
        Client.SetOnceUserProperty("first_app_version", ApplicationFacade.GetService<IBuildInformation>()!.GameVersion);
        var properties = InitializeUserProperties();
        properties.Add("account_id", $"{session.AccountId}");
        // The first level is written as "01", in the same form that OnPlayerLevelUp uses later.
        properties.Add("user_level", TwoDigits(1));
        Client.SetUserProperties(properties);
        Client.SetOnceUserProperty("first_platform", Device.PlatformName);
        LogEvent("New Account");
    }

    /// <summary>
    /// Measures each step from the first one, not from the step before. With the reference at 2
    /// seconds, a step at 3.5 seconds reports 1500 milliseconds.
    /// </summary>
    private void OnBootstrapStep(string step)
    {
        var now = (float)FrameTime.RealtimeSinceStartup;
        // The reference is moved before the event is built, so the first step itself reports a
        // duration of 0.
        if (step == FirstBootstrapStep)
        {
            _analyticsModel.BootstrapReferenceTime = now;
        }

        Send(BootstrapEvent, new()
        {
            ["bootstrap_id"] = _analyticsModel.BootstrapId,
            ["bootstrap_step"] = step,
            ["bootstrap_step_result"] = "complete",
            ["online_options_downloaded"] = _analyticsModel.OnlineOptionsDownloaded,
            ["online_options_revision"] = _analyticsModel.OnlineOptionsVersion,
            ["duration"] = (int)((now - _analyticsModel.BootstrapReferenceTime) * TimeModel.SecondsToMs),
        });
    }

    /// <summary>
    /// Only the loss of focus is reported. Getting it back sends nothing and leaves the session's
    /// start alone.
    /// </summary>
    private void OnApplicationFocused(bool hasFocus)
    {
        if (!hasFocus)
        {
            OnSessionEnd();
        }
    }

    private void OnSessionEnd()
    {
        // A value below 1 means that no session was ready yet, so there is nothing to measure. The
        // start isn't cleared here: after a start at second 1000, losses of focus at 1060 and 1300
        // report 60 and 300.
        if (_analyticsModel.SessionStartTimestamp >= 1)
        {
            // This handler hangs on RuntimeHook and not on the guarded connections, so it asks for
            // the guard itself.
            GuardedConnections.Guard(() => Send(EndSessionEvent, new() { ["session_duration"] = Time.ServerUnixTimestamp - _analyticsModel.SessionStartTimestamp }));
        }
    }

    private void ListenToPlayer(AnalyticsEventBus events)
    {
        var login = ApplicationFacade.GetEventBus<LoginEventBus>();
        // OnLogin writes this property only once per login, so a change of the status in between
        // has to be passed on here.
        _connections.Connect(login.CoppaStatusChanged, () => Client.SetUserProperty("is_coppa", CoppaGdprUtil.GetIsGdprOrCoppa()));
        _connections.Connect(login.AgeGateButtonPressed, range => Client.SetUserProperty("age_gate", range));
        _connections.Connect(ApplicationFacade.GetEventBus<ResourcesEventBus>().OnResourceChanged, OnResourceChanged);
        _connections.Connect(events.PlayerLevelUp, OnPlayerLevelUp);
        _connections.Connect(events.RosterExpanded, OnRosterChange);
        _connections.Connect(events.SettingsChanged, OnSettingsChanged);
        _connections.Connect(events.IdfaStatusChanged, OnIdfaStatusChanged);
        // This bus belongs to the SocialManager and not to the facade that has the other ones.
        _connections.Connect(SocialManager.Instance.GetEventBus<GamerIdEventBus>().ChangeCompleted, OnGamerIdChanged);
    }

    /// <summary>
    /// Replaces the placeholders that a new account got for both names.
    /// </summary>
    private void OnGamerIdChanged()
    {
        var gamer = SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo;
        SetUnlessFiltered(new() { ["gamer_id"] = gamer.Alias, ["gamer_id_tag"] = gamer.Tag });
    }

    private void OnResourceChanged(ResourceType type)
    {
        // Relies on the order of the enum: the scales must lie between these two values without a
        // gap, and in the order of ScaleNames.
        if (type is >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleValorousFlawless)
        {
            // One changed scale sends the amounts of all 15, as two arrays that belong together by
            // index: index 4 is "tactical_polished" and reads ScaleDefenderStandard + 4. The
            // client compares arrays by content, so equal amounts are not written again.
            SetUnlessFiltered(new()
            {
                ["balance_scale_name"] = ScaleNames,
                ["balance_scale_qty"] = ScaleNames.Select((_, i) => Player.GetResourceAmount(ResourceType.ScaleDefenderStandard + i)).ToArray(),
            });
        }
        else if (BalanceProperties.TryGetValue(type, out var name))
        {
            SetUnlessFiltered(new() { [name] = Player.GetResourceAmount(type) });
        }
    }

    /// <summary>
    /// The roster's capacity is reported along with the level. If it hasn't changed, the client
    /// drops it.
    /// </summary>
    private void OnPlayerLevelUp()
    {
        SetUnlessFiltered(new() { ["user_level"] = TwoDigits(Player.GetCurrentLevel()) });
        OnRosterChange();
    }

    private void OnRosterChange() => SetUnlessFiltered(new() { ["current_roster_cap"] = Player.GetRosterCapacity() });

    /// <summary>
    /// Sends the whole set whichever setting was touched. The client writes all of them if one
    /// differs from what it knows, and nothing otherwise.
    /// </summary>
    private void OnSettingsChanged()
    {
        var settings = GameSettings.Settings;
        SetUnlessFiltered(new()
        {
            ["is_powersave"] = settings.PowerSaverEnabled,
            ["notification_general_activated"] = settings.GeneralNotificationsEnabled,
            ["notification_promotions_activated"] = settings.PromotionsNotificationsEnabled,
            ["notification_progress_activated"] = settings.ProgressNotificationsEnabled,
            ["is_music_enabled"] = settings.MusicEnabled,
            ["is_automatic_download"] = (int)settings.AutomaticDownloadEnum,
            ["is_sfx_enabled"] = settings.SfxEnabled,
            ["is_rune_confirmation_enabled"] = settings.RuneConfirmationEnabled,
            ["is_support_privacy"] = settings.SupportPrivacy,
        });
    }

    private void OnIdfaStatusChanged()
    {
        // Null before the first full state. The status then becomes an empty text and the count 0.
        var prompts = ApplicationFacade.GetModel<AccountModel>().SystemPromptTrackingStorage;
        // The count is the higher one of the two prompts, not their sum: 2 and 1 give 2.
        Client.SetUserProperties(new()
        {
            ["native_idfa_answer"] = NoTrackingDialog,
            ["last_idfa_answer"] = ApplicationFacade.GetModel<IdfaModel>().IsIos14OrLater ? $"{prompts?.Ios14IDFAData?.EnumCurrentStatus}" : NoTrackingDialog,
            ["nth_idfa_prompt"] = Math.Max(prompts?.Ios14IDFAData?.AutopromptCount ?? 0, prompts?.Ios14IDFAPrePromptData?.AutopromptCount ?? 0),
        });
    }

    /// <summary>
    /// Most lambdas only choose the funnel and the order of the arguments for a shared Send method,
    /// so that events of one kind keep the same properties.
    /// </summary>
    private void ListenToFeatures(AnalyticsEventBus events)
    {
        _connections.Connect(events.TutorialActivateStep, OnTutorialActivateStep);
        _connections.Connect(events.BasicTutorialStep, OnBasicTutorialStep);
        _connections.Connect(events.RuvadaVevuEvent, (from, action) => Send(RuvadaVevuEvent, new() { [EntryPointProperty] = from, [FunnelProperty] = action }));

        _connections.Connect(events.InAppPurchase, OnInAppPurchase);
        // Views and scrolls bring pooled lists, which Join turns into one text with commas and
        // gives back; a click brings a single product as text.
        _connections.Connect(events.InAppViews, (from, products, types) => SendShopEvent(from, Funnel.Views, Join(products), Join(types)));
        _connections.Connect(events.InAppClicks, (from, product, type) => SendShopEvent(from, Funnel.Clicks, product, type));
        _connections.Connect(events.InAppScroll, (from, products, types) => SendShopEvent(from, Funnel.Scroll, Join(products), Join(types)));

        _connections.Connect(events.NotificationsClicks, (type, target) => SendNotificationEvent(type, Funnel.Clicks, target));
        _connections.Connect(events.NotificationsViews, (type, targets) => SendNotificationEvent(type, Funnel.Views, Join(targets)));
        _connections.Connect(events.NotificationsClaim, (type, targets, all) => SendNotificationEvent(type, all ? Funnel.Claim_All : Funnel.Claim, Join(targets)));
        // The only notification event here whose sender names the feature. The others are booked
        // under the model's current one.
        _connections.Connect(events.NotificationsSend, (type, feature, target) => SendNotificationEvent(type, Funnel.Sends, target, feature));

        _connections.Connect(events.HudView, (type, target) => SendHudEvent(Funnel.Views, (ViewTypeProperty, type), (TargetProperty, OrElse(target, NotAvailable))));
        _connections.Connect(events.HudClick, target => SendHudEvent(Funnel.Clicks, (TargetProperty, target)));
        _connections.Connect(events.HudScroll, duration => SendHudEvent(Funnel.Scroll, (ActionDurationProperty, duration)));
        _connections.Connect(events.HudPet, (target, duration) => SendHudEvent(Funnel.Pet, (ActionDurationProperty, duration), (TargetProperty, target)));

        _connections.Connect(events.RewardVideoInteract, OnRewardVideoInteraction);
        _connections.Connect(events.DownloadAllAssets, OnAssetsDownload);
        // Keeps the first start in milliseconds if the same file is announced again before it has
        // finished.
        _connections.Connect(events.CdnAssetDownloadStarted, file => _analyticsModel.CdnDownloadProgress.TryAdd(file, Time.ServerUnixMillisecondTimestamp));
        _connections.Connect(events.CdnAssetDownloadFinished, OnCdnAssetDownloadFinished);
    }

    private void OnTutorialActivateStep()
    {
        var tutorials = ApplicationFacade.GetModel<TutorialsModel>();
        // The index counts from zero, so the first step is "01". Without a current step or
        // tutorial, the ids are sent as null.
        SendTutorialStep(TwoDigits(tutorials.GetCurrentTutorialStepIndex() + 1), tutorials.GetCurrentTutorialStep()?.Id, tutorials.GetCurrentTutorialState()?.TutorialId);
    }

    /// <summary>The steps before the first tutorial have three digits, so that they sort in front of its own.</summary>
    private void OnBasicTutorialStep(string id) => SendTutorialStep(
        id switch
        {
            TutorialsModel.TutorialStepLegalGateAccepted => "001",
            TutorialsModel.TutorialStepLoginPrompt => "002",
            TutorialsModel.TutorialStepPushNotifications => "003",
            _ => "000",
        },
        id,
        TutorialsModel.BasicTutorialId);

    private void SendTutorialStep(string number, string? step, string? tutorial) =>
        Send(TutorialStepEvent, new() { [TutorialStepNumberProperty] = number, [TutorialStepProperty] = step, [TutorialTypeProperty] = tutorial });

    /// <summary>
    /// Purchases from an offer or a popup belong to the offers, wherever the player is at that
    /// moment. For other entry points the null lets SendShopEvent take the current feature.
    /// </summary>
    private void OnInAppPurchase(PurchaseEntryPoint entryPoint, PurchaseResult result, string product, string type) =>
        SendShopEvent(entryPoint, result, product, type, entryPoint is PurchaseEntryPoint.Offers or PurchaseEntryPoint.Popup ? TrackingFeature.Offers : null);

    /// <summary>
    /// The funnel is a plain Enum because views, clicks and scrolls pass a Funnel while a purchase
    /// passes its PurchaseResult.
    /// </summary>
    private void SendShopEvent(PurchaseEntryPoint entryPoint, Enum funnel, string product, string type, TrackingFeature? feature = null) =>
        Send(InAppPurchaseEvent, new PropertyDictWithGameFeature
        {
            [GameFeatureProperty] = feature ?? _analyticsModel.CurrentFeature,
            [EntryPointProperty] = entryPoint,
            [FunnelProperty] = funnel,
            [ProductProperty] = product,
            [IapTypeProperty] = type,
        });

    private void SendNotificationEvent(NotifType type, Funnel funnel, string target, TrackingFeature? feature = null) =>
        Send(NotificationsEvent, new PropertyDictWithGameFeature
        {
            [GameFeatureProperty] = feature ?? _analyticsModel.CurrentFeature,
            [NotifTypeProperty] = type,
            [FunnelProperty] = funnel,
            [TargetProperty] = target,
        });

    /// <summary>
    /// The details are a span, which is only valid during the call, so they are copied into the
    /// properties at once.
    /// </summary>
    private void SendHudEvent(Funnel funnel, params ReadOnlySpan<(string Name, object Value)> details)
    {
        var properties = new PropertyDictWithEntryPoints();
        foreach (var (name, value) in details)
        {
            properties.Add(name, value);
        }

        properties.Add(FunnelProperty, funnel);
        Send(HudEvent, properties);
    }

    /// <summary>
    /// Availability is looked up for an ad request only and sent as the text "True" or "False".
    /// Other steps send "na", as does an empty reward id.
    /// </summary>
    private void OnRewardVideoInteraction(PlacementCategory? placement, RewardVideoFunnel funnel, string rewardId) => LogEvent(RvEvent, new()
    {
        [RvAdIdProperty] = placement?.Value,
        [RvContextProperty] = RewardVideoModel.GetContextForPlacement(placement),
        [RvFunnelProperty] = funnel,
        [RvIsAvailableProperty] = funnel == RewardVideoFunnel.AdRequest
            ? $"{ApplicationFacade.GetModel<RewardVideoModel>().GetStateForPlacement(placement) == RewardVideoPlacementState.ReadyToWatch}"
            : "na",
        [RvRewardIdProperty] = OrElse(rewardId, "na"),
    });

    private void OnAssetsDownload(DownloadAssetsState state, float megabytes, float duration)
    {
        var properties = new PropertyDict { [DownloadAssetsStateProperty] = state };
        // Duration and speed are added only when the download is over. 30 megabytes in 12 seconds
        // give 2.5, and a duration of zero gives 0 instead of a division by zero.
        if (state is DownloadAssetsState.Cancelled or DownloadAssetsState.Finished)
        {
            properties.Add(DownloadAssetsDurationProperty, duration);
            properties.Add(DownloadAssetsMbPerSecondProperty, duration > 0 ? megabytes / duration : 0);
        }

        Send(DownloadAssetsEvent, properties);
    }

    private void OnCdnAssetDownloadFinished(string file)
    {
        // Takes the start out while reading it, so the next download of the same file is measured
        // afresh. A file whose start was never noted sends nothing.
        if (_analyticsModel.CdnDownloadProgress.Remove(file, out var start))
        {
            Send(CdnAssetDownloadedEvent, new()
            {
                [CdnAssetFileNameProperty] = file,
                [DownloadAssetsDurationProperty] = (Time.ServerUnixMillisecondTimestamp - start) / TimeModel.SecondsToMs,
            });
        }
    }

    /// <summary>
    /// Connects three kinds of handlers: those that reset the counters when a battle begins, those
    /// that raise them during it, and those that report an outcome. Only a reset clears the
    /// counters, so each new way into a battle needs one, or its report includes the battle before.
    /// </summary>
    private void ListenToBattles(AnalyticsEventBus events)
    {
        var battles = ApplicationFacade.GetEventBus<BattleEventBus>();
        _connections.Connect(battles.BattleRequest, () => ResetBattleCounters());
        _connections.Connect(battles.GoToTutorialBattle, () => ResetBattleCounters());

        // The dragons of the arena are no waves: only the victory is told.
        _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().StartArenaBattle, (_, _) => ResetBattleCounters(waves: 0));
        _connections.Connect(events.AutoPlayEnabled, () => _analyticsModel.AutoPlayEnabled = true);
        // A new turn shows that the battle goes on, so it also lets the next defeat be reported.
        _connections.Connect(events.PlayerTurn, () => (_analyticsModel.PlayerTurnCount, _analyticsModel.IsDefeatReported) = (_analyticsModel.PlayerTurnCount + 1, false));
        _connections.Connect(events.WaveCompleted, () => _analyticsModel.WaveCompletedCount++);
        // Counts the player's own abilities only, while the line below counts only exhausted
        // dragons that are not the player's.
        _connections.Connect(events.BattleOnAbilityLaunched, dragon => _analyticsModel.PlayerSpellLaunchedCount += dragon.IsPlayer ? 1 : 0);
        _connections.Connect(events.BattleOnDragonExhausted, dragon => _analyticsModel.PlayerEnemyKillCount += dragon.IsPlayer ? 0 : 1);
        _connections.Connect(events.BattleWon, () => OnBattleOver(BattleOutcome.Win));
        _connections.Connect(events.BattleLost, OnBattleLost);
        _connections.Connect(events.BattleFled, () => OnBattleOver(BattleOutcome.Resign));
        _connections.Connect(events.BattleOutOfTurn, () => OnBattleOver(BattleOutcome.OOT));
        _connections.Connect(events.BattleContinueUsed, OnBattleContinue);
        _connections.Connect(events.DefenseTeamSet, _ => OnDefenseTeamSet());
    }

    /// <param name="waves">Usually one too few, because the arrival of the first wave is told like the end of one.</param>
    private void ResetBattleCounters(int waves = -1)
    {
        // From -1, the arrival of the first wave leads to 0, and two completed waves then make 2.
        var model = _analyticsModel;
        model.AutoPlayEnabled = false;
        model.ContinueUsed = false;
        model.IsDefeatReported = false;
        model.PlayerTurnCount = 0;
        model.PlayerSpellLaunchedCount = 0;
        model.PlayerEnemyKillCount = 0;
        model.PlayerDamageDealt = 0;
        model.WaveCompletedCount = waves;
    }

    /// <summary>A defeat is told by the end of the battle, and again by the button with which the player accepts it.</summary>
    private void OnBattleLost()
    {
        // The first of the two calls reports and sets the flag, and the second finds it set. The
        // player's next turn or a reset of the counters clears it.
        if (!_analyticsModel.IsDefeatReported)
        {
            _analyticsModel.IsDefeatReported = true;
            OnBattleOver(BattleOutcome.Lose);
        }
    }

    private void OnBattleContinue()
    {
        // Must come before the reset, which wipes the counters that the report reads. ContinueUsed
        // is set last for the same reason, so the report of the first continue still says that
        // none was used before.
        OnBattleOver(BattleOutcome.Continue);
        ResetBattleCounters(waves: 0);
        _analyticsModel.ContinueUsed = true;
        // The reset has switched this off, but no new AutoPlayEnabled event need follow, so the
        // state is read from the battle itself. Without a battle manager it is false.
        _analyticsModel.AutoPlayEnabled = ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.AutoPlayEnabled;
    }

    private void OnBattleOver(BattleOutcome outcome)
    {
        var battle = ApplicationFacade.GetModel<BattleModel>();
        switch (battle.SetupInfo.Type)
        {
            // Leaves before anything is collected, so test battles send no event at all.
            case BattleType.Test or BattleType.TestPvP or BattleType.DefenseTest:
                break;
            case BattleType.PvP:
                // Arena battles have an event of their own, with the common description and the
                // arena's details.
                Send(BattleArenaEndEvent, AddArena(DescribeBattle(battle, outcome), battle));
                break;
            default:
                var properties = DescribeBattle(battle, outcome);
                // The same id that AddArena sends as "environment".
                properties.Add("region", battle.SetupInfo.EnvironmentId);
                Send(BattleEndEvent, properties);
                break;
        }
    }

    /// <summary>
    /// Reads the counters as they stand, so it has to run before they are reset. Both kinds of
    /// battle reports start from this new set and add their own properties to it.
    /// </summary>
    private PropertyDict DescribeBattle(BattleModel battle, BattleOutcome outcome)
    {
        AnalyticsUtil.GetPlayerTeamList(out var team);
        var rare = battle.GetRareDropAnalyticsData();
        // Can be null, as the check below allows for; the battle is then reported without an
        // obtainable chest.
        var challengeReward = RewardsDatabase.Get().GetEntityByName(battle.SetupInfo.ChallengeRewardId);
        // The replay's text is added only when the player resigned and a log manager exists;
        // otherwise the property says not available.
        return new PropertyDict
        {
            ["battle_id"] = AnalyticsUtil.GenerateBattleId(),
            ["battle_type"] = AnalyticsUtil.GenerateBattleType(),
            ["battle_outcome"] = outcome,
            ["nb_waves_completed"] = _analyticsModel.WaveCompletedCount,
            ["player_nb_turns"] = _analyticsModel.PlayerTurnCount,
            ["reward_id"] = AnalyticsUtil.GenerateRewardId(),
            ["ftue_battle"] = ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial(),
            ["battle_waves"] = battle.GetAllWaveDatas().Count,
            ["player_nb_spells"] = _analyticsModel.PlayerSpellLaunchedCount,
            ["player_nb_kills"] = _analyticsModel.PlayerEnemyKillCount,
            ["player_dragon_id_ls"] = team.Ids,
            ["player_dragon_level_ls"] = team.Levels,
            ["player_dragon_tier_ls"] = team.Tiers,
            ["player_dragon_power_ls"] = team.PowerRatings,
            ["player_dragon_remaining_hp_ls"] = team.Staminas,
            ["dragon_ability_level"] = team.AbilityRanks,
            ["continue_attempt"] = _analyticsModel.ContinueUsed,
            ["autoplay_on"] = _analyticsModel.AutoPlayEnabled,
            ["replay_log"] = outcome == BattleOutcome.Resign && ApplicationFacade.TryGetManager<BattleLogManager>(out var logs) ? logs.Replay.Text : NotAvailable,
            ["damage_inflicted"] = _analyticsModel.PlayerDamageDealt,
            ["restriction_id"] = battle.Data.RawData?.TeamRestrictionId,
            ["team_power"] = DragonUtils.GetPowerRatingFromTeam(battle.PlayerTeam),
            ["rare_drop_obtainable"] = rare.BattleCouldHaveRareDrop,
            ["rare_drop_visible"] = rare.BagDisplaysRareDrop,
            ["rare_drop_id"] = rare.RareDropId,
            ["chest_obtainable"] = challengeReward != null && RewardUtil.GetSingleChestReward(challengeReward.Guid) != null,
        };
    }

    /// <summary>
    /// Extends the set it is given and returns that same one. It must not be called twice on a set,
    /// because the names would be added again.
    /// </summary>
    private PropertyDict AddArena(PropertyDict properties, BattleModel battle)
    {
        // Without a recorded attack an empty battle stands in, and its opponent is reported as not
        // available if the id is 0.
        var fought = Player.ArenaData.Remote?.LastOffensiveBattle() ?? new ArenaBattleData();
        var seasonStart = TimeModel.TimestampToDateTime(ApplicationFacade.GetModel<ArenaModel>().SeasonData.SeasonStart, localTime: true);
        var trophies = Player.GetResourceAmount(ResourceType.Trophy);
        // The season is named by the day it starts, in the device's local time and in the form
        // "season_yyyy-MM-dd".
        properties.Add("season_id", $"season_{seasonStart.ToString(Iso8601DateFormat, CultureInfo.InvariantCulture)}");
        // Derived from the player's trophies at the time of the report, the same number that is
        // sent beside it.
        properties.Add("league_id", ArenaDatabase.Get().GetStandingByTrophyCount(trophies));
        properties.Add("player_current_trophy", trophies);
        properties.Add("opponent_account_id", fought.OpponentId == 0 ? NotAvailable : $"{fought.OpponentId}");
        properties.Add("opponent_current_trophy", fought.OpponentHighScore);
        // Dragons beyond the front line are reinforcements, so a team of 5 has 2.
        properties.Add("nb_reinforcement", fought.OpponentTeam.Count - ArenaFrontLine);
        properties.Add("opponent_team_power", ArenaUtil.GetArenaTeamPower(fought.OpponentTeam));
        properties.Add("opponent_damage_inflicted", _analyticsModel.OpponentDamageDealt);
        properties.Add("environment", battle.SetupInfo.EnvironmentId);
        properties.Add("bot_id", OrElse(fought.BotId, NotAvailable));
        properties.Add("current_streak", Player.ArenaData.Private?.CurrentWinStreak ?? 0);
        return properties;
    }

    private void OnDefenseTeamSet()
    {
        var trophies = Player.GetResourceAmount(ResourceType.Trophy);
        AnalyticsUtil.GetDefenseTeamList(out var team);
        // A player is ranked when his account is in the season's list of top players, whatever his
        // trophies are. The league is found by trophies as in AddArena, but sent under another
        // name.
        Send(DefenseSetEvent, new()
        {
            ["player_current_trophy"] = trophies,
            ["current_league"] = ArenaDatabase.Get().GetStandingByTrophyCount(trophies),
            ["is_ranked"] = ApplicationFacade.GetModel<ArenaModel>().SeasonData.TopPlayers.Exists(entry => AccountUtil.GetIsPlayer(entry.Id)),
            ["team_power"] = AnalyticsUtil.GetDefenseTeamPower(),
            ["player_dragon_id_ls"] = team.Ids,
            ["player_dragon_level_ls"] = team.Levels,
            ["player_dragon_tier_ls"] = team.Tiers,
            ["player_dragon_power_ls"] = team.PowerRatings,
        });
    }
}
