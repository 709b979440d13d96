/*
 * Brings the game up, takes it down and restarts it within the running program. The host calls
 * BootstrapBeforeLoad, then the asynchronous BootstrapGame, which starts the client framework and
 * hands over to the overload that registers everything; BindingDone then tells the rest of the
 * game. A restart runs as a routine over several frames: it removes the objects, calls
 * Deinitialize, replaces the frame hook and binds again, while the client framework stays.
 * ShutDown goes the same way down without coming up again. AppIsBound and IsRestarting tell other
 * code which of these phases it is in.
 */
using System.Collections;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core.Chains;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Kelvar.Tweens;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
using Social.Chat;
using Social.GamerId;
using Social.Leaderboard;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Starts the game: first the event buses and the frame hook, then, once the client framework runs, everything that is bound
/// in the service locator. The game's own boot begins when <see cref="ApplicationEventBus.BindingDone"/> fires.
/// </summary>
public static class Startup
{
    /// <summary>The scene that the program begins with.</summary>
    public const string FirstScene = "Main";

    /// <summary>
    /// The routine of the latest restart, kept so that ShutDown can stop it if it is still running.
    /// </summary>
    private static Routine? _lastRestart;

    /// <summary>Whether everything is registered: from the end of the binding until a restart tears it down.</summary>
    public static bool AppIsBound { get; private set; }

    /// <summary>Whether the screen is being taken down and set up anew.</summary>
    public static bool IsRestarting { get; private set; }

    /// <summary>The first entry point, called before the first scene is loaded.</summary>
    public static void BootstrapBeforeLoad()
    {
        // The buses come first because Main may connect to BindingDone while the client framework
        // is still starting.
        BindEventBuses();
        RuntimeHook.Initialize();
    }

    /// <summary>
    /// The second entry point, called when the first scene is loaded. The frames run on while the client framework starts;
    /// the task fails when it can't, and nothing is bound then.
    /// </summary>
    public static async Task BootstrapGame()
    {
        // If this throws, the lines below don't run: no provider is bound and AppIsBound stays
        // false.
        var framework = await Initializer.InitializeAsync();
        // From here on GetService finds the framework's services. The next line, the time model,
        // the automation setting and the social manager depend on it.
        ApplicationFacade.BindServiceProvider(framework);
        // Set once per program run. A restart uses the other overload and keeps the framework, so
        // the setting stays with it.
        ApplicationFacade.GetService<INetworkTimeManager>()!.SyncEveryLogin = true;
        // The buses already exist from BootstrapBeforeLoad. Binding them again here would part the
        // listeners that have connected since from the buses in use.
        BootstrapGame(invokeBinding: true, bindEventBuses: false);
    }

    /// <summary>Registers everything. After a restart the buses are bound too, and the caller announces the end of the binding.</summary>
    public static void BootstrapGame(bool invokeBinding, bool bindEventBuses)
    {
        // Holds while binding and booting begin; Main sets the rate to 0 once the binding is done.
        Stage.Current.TargetFrameRate = 60;
        // This makes the frame hook drive everything registered. It is added once per binding, and
        // a restart replaces the hook before it comes here again; a second handler on the same
        // hook would update everything twice a frame.
        RuntimeHook.OnUpdate += ApplicationFacade.Update;
        ThreadUtility.InitializeUtility();
        // True only after a restart, whose teardown has cleared the buses.
        if (bindEventBuses)
        {
            BindEventBuses();
        }

        // The counterpart of the reset to UseLocal in Deinitialize: bundles are the source of
        // assets only while the game is bound.
        AssetManager.Reset(AssetLoadMode.UseBundles);
        // Each layer may use those before it: models find the resources, managers the models, the
        // social modules the managers, and controllers all of these.
        BindResources();
        BindModels();
        BindManagers();
        CreateSocialManager();
        BindControllers();
        // Waits until the controllers are registered, so that what it sets off finds its
        // listeners.
        ApplicationFacade.GetManager<KelvarNavigationManager>().InitializeManager();
        // Set before BindingDone fires, so that a listener asking for it gets the right answer. A
        // Main created from now on does its work at once instead of connecting to the event.
        AppIsBound = true;
        // The restart passes false, because it loads the first scene after this method and fires
        // the event itself a frame later.
        if (invokeBinding)
        {
            ApplicationFacade.GetEventBus<ApplicationEventBus>().BindingDone.Invoke();
        }
    }

    /// <summary>Tears everything down. Controllers go first, so that each can still disconnect from its buses.</summary>
    public static void Deinitialize()
    {
        // The social manager has layers of its own. Each is cleared next to the game's layer of
        // the same kind, since the two use one another.
        var social = SocialManager.Instance;
        social.ClearConnectors();
        ApplicationFacade.ClearAllControllers();
        social.ClearControllers();
        // ShutDown may come before the binding has ended, and then there are no notes of this run
        // to write.
        if (AppIsBound)
        {
            // Stands after the controllers, so that what they note on leaving is still written,
            // and before managers and models go.
            KeepNotes();
        }

        // The order from here is managers, models, buses, resources: users go before what they
        // use.
        ApplicationFacade.ClearAllManagers();
        social.ClearManagers();
        ApplicationFacade.ClearAllModels();
        social.ClearModels();
        ApplicationFacade.ClearAllEventBuses();
        social.ClearBuses();
        social.ClearDependencies();
        ApplicationFacade.ClearAllResources();
        AssetManager.Reset(AssetLoadMode.UseLocal);
        // Stays false until BootstrapGame has run through again, also if that fails on the way.
        AppIsBound = false;
    }

    /// <summary>What the player has seen and been told is only noted while he plays. This writes it to the disk, which takes a moment.</summary>
    public static void KeepNotes()
    {
        // The game and the social part keep separate preferences, so both have to be saved.
        EnginePreferences.Save();
        SocialManager.Services.SavePreferences();
    }

    /// <summary>
    /// Called from BootstrapBeforeLoad at the start and from BootstrapGame after a restart, never
    /// both for one binding. A new bus belongs here and needs no further line for the restart.
    /// </summary>
    private static void BindEventBuses()
    {
        ApplicationFacade.RegisterEventBus<AchievementsEventBus>();
        ApplicationFacade.RegisterEventBus<AnalyticsEventBus>();
        ApplicationFacade.RegisterEventBus<AppFlowEventBus>();
        ApplicationFacade.RegisterEventBus<ArenaEventBus>();
        ApplicationFacade.RegisterEventBus<AssetEventBus>();
        ApplicationFacade.RegisterEventBus<ApplicationEventBus>();
        ApplicationFacade.RegisterEventBus<AudioEventBus>();
        ApplicationFacade.RegisterEventBus<BattleEventBus>();
        ApplicationFacade.RegisterEventBus<BookEventBus>();
        ApplicationFacade.RegisterEventBus<BreedingEventBus>();
        ApplicationFacade.RegisterEventBus<BuildingEventBus>();
        ApplicationFacade.RegisterEventBus<CoppaEventBus>();
        ApplicationFacade.RegisterEventBus<BrimloEventBus>();
        ApplicationFacade.RegisterEventBus<DialogueEventBus>();
        ApplicationFacade.RegisterEventBus<DraftsEventBus>();
        ApplicationFacade.RegisterEventBus<DragonCardStateEventBus>();
        ApplicationFacade.RegisterEventBus<ExplorationEventBus>();
        ApplicationFacade.RegisterEventBus<FloatingNotificationEventBus>();
        ApplicationFacade.RegisterEventBus<HatcheryEventBus>();
        ApplicationFacade.RegisterEventBus<LoginEventBus>();
        ApplicationFacade.RegisterEventBus<MissionsEventBus>();
        ApplicationFacade.RegisterEventBus<NavigationEventBus>();
        ApplicationFacade.RegisterEventBus<NotificationEventBus>();
        ApplicationFacade.RegisterEventBus<ZazAvadadEventBus>();
        ApplicationFacade.RegisterEventBus<NurturingEventBus>();
        ApplicationFacade.RegisterEventBus<RefillEventBus>();
        ApplicationFacade.RegisterEventBus<ResourcesEventBus>();
        ApplicationFacade.RegisterEventBus<RewardSequenceEventBus>();
        ApplicationFacade.RegisterEventBus<RewardVideoEventBus>();
        ApplicationFacade.RegisterEventBus<SettingsEventBus>();
        ApplicationFacade.RegisterEventBus<ShopEventBus>();
        ApplicationFacade.RegisterEventBus<IapEventsBus>();
        ApplicationFacade.RegisterEventBus<SubscriptionEventBus>();
        ApplicationFacade.RegisterEventBus<TieredQuestsEventBus>();
        ApplicationFacade.RegisterEventBus<TooltipEventBus>();
        ApplicationFacade.RegisterEventBus<TutorialsEventBus>();
        ApplicationFacade.RegisterEventBus<UpgradeBuildingEventBus>();
        ApplicationFacade.RegisterEventBus<UpsellEventBus>();
        ApplicationFacade.RegisterEventBus<WorldAlphaEventBus>();
        ApplicationFacade.RegisterEventBus<WorldMapEventBus>();
        ApplicationFacade.RegisterEventBus<DraftBoxEventBus>();
        ApplicationFacade.RegisterEventBus<TrackingEventBus>();
    }

    /// <summary>
    /// Begins with the save file, which is read again at each binding, so a restart goes on from
    /// what is on the disk.
    /// </summary>
    private static void BindResources()
    {
        ApplicationFacade.RegisterResource(LocalSaveFile.LoadGame());
        ApplicationFacade.RegisterResource(new MaterialPool());
        ApplicationFacade.RegisterResource<WebViewPopupPool>();
        // The client gets this device's journal when it is made, so it is built here and not by
        // the locator.
        ApplicationFacade.RegisterResource(new AttributionClient(Journal.OfThisDevice()));
        // Must be set before the boot chain loads the databases. DatabaseManager is static and
        // isn't reached by the clearing of the locator.
        DatabaseManager.SetDatabaseLoader(new RuntimeOptionsDatabaseLoader(new BackendDatabaseSource()));
    }

    private static void BindModels()
    {
        ApplicationFacade.RegisterModel<AccountModel>();
        ApplicationFacade.RegisterModel<AchievementsModel>();
        ApplicationFacade.RegisterModel<AnalyticsModel>();
        ApplicationFacade.RegisterModel<ApplicationModel>();
        ApplicationFacade.RegisterModel<ArenaModel>();
        ApplicationFacade.RegisterModel<BackButtonModel>();
        // The content is made by a function and not passed ready, because the databases are loaded
        // only later in the boot. DatabaseManager.Content is read when the function is called.
        ApplicationFacade.RegisterModel(new BattleModel(static () => new BattleContent(DatabaseManager.Content)));
        ApplicationFacade.RegisterModel<BrimloModel>();
        ApplicationFacade.RegisterModel<BreedingModel>();
        ApplicationFacade.RegisterModel<DraftsModel>();
        ApplicationFacade.RegisterModel<SubscriptionModel>();
        ApplicationFacade.RegisterModel<ErrorModel>();
        ApplicationFacade.RegisterModel<HelpshiftModel>();
        ApplicationFacade.RegisterModel<IdfaModel>();
        ApplicationFacade.RegisterModel<FloatingNotificationModel>();
        ApplicationFacade.RegisterModel<LoginModel>();
        ApplicationFacade.RegisterModel<MissionsModel>();
        ApplicationFacade.RegisterModel<GameSyncModel>();
        ApplicationFacade.RegisterModel<PlayerModel>();
        ApplicationFacade.RegisterModel<ExplorationModelV2>();
        ApplicationFacade.RegisterModel<ShopModel>();
        ApplicationFacade.RegisterModel<IapModel>();
        ApplicationFacade.RegisterModel<NurturingModel>();
        ApplicationFacade.RegisterModel<TutorialsModel>();
        ApplicationFacade.RegisterModel<WorldAlphaModel>();
        ApplicationFacade.RegisterModel<TieredQuestsModel>();
        ApplicationFacade.RegisterModel<NotificationModel>();
        ApplicationFacade.RegisterModel<MobileNotificationModel>();
        ApplicationFacade.RegisterModel<RewardSequenceModel>();
        ApplicationFacade.RegisterModel<RewardVideoModel>();
        // The framework outlives a restart, so the same service is asked again and a new model is
        // made from its answer.
        ApplicationFacade.RegisterModel(
            new TimeModel(ApplicationFacade.GetService<INetworkTimeProvider>()!.GetNetworkTime<Backend.Pirro1>()));
    }

    private static void BindManagers()
    {
        ApplicationFacade.RegisterManager<CanvasManager>();
        ApplicationFacade.RegisterManager<CdnManager>();
        ApplicationFacade.RegisterManager<ChainUpdater>();
        ApplicationFacade.RegisterManager<IdfaManager>();
        // Other code finds it by the interface; the second type is the one that is created.
        ApplicationFacade.RegisterManager<ICheatBackend, CheatBackend>();
        // The setting comes from the framework's configuration. Without an entry under the key the
        // default false applies, and automation is off.
        ApplicationFacade.RegisterManager(
            new AutomationManager { Enabled = ApplicationFacade.GetService<IConfiguration>()!.GetBoolean(AutomationManager.ConfigurationKey, false) });
        ApplicationFacade.RegisterManager<KelvarNavigationManager>();
        ApplicationFacade.RegisterManager<LocalizationLoader>();
        // Has to come before the next two lines, which read the recalled settings. Otherwise the
        // player's choice for sound and music would not reach the managers.
        GameSettings.Recall();
        // Registration returns the new manager, so the setting is applied before anything can
        // play.
        ApplicationFacade.RegisterManager<AudioManager>().SfxEnabled = GameSettings.Settings.SfxEnabled;
        ApplicationFacade.RegisterManager<GlobalMusicManager>().MusicEnabled = GameSettings.Settings.MusicEnabled;
        ApplicationFacade.RegisterManager<TweenManager>();
        ApplicationFacade.RegisterManager<GameNotificationsManager>();
        ApplicationFacade.RegisterManager(new RewardVideoManager(new IronSourceMediator()));
        ApplicationFacade.RegisterManager(new TapjoyManager(new GiftWall()));
        ApplicationFacade.RegisterManager(new IapManager(new IapMediator()));
        ApplicationFacade.RegisterManager<IBackend>(new OmbrelBackend());
    }

    /// <summary>
    /// Runs after the managers and before the controllers, which may connect to the social buses
    /// when they are made.
    /// </summary>
    private static void CreateSocialManager()
    {
        // One object fills all four roles of its module, so the roles share its state. The guild
        // object does the same, and the chat object fills both places of its connector.
        var gamerIds = new GamerIdImplementation();
        var guilds = new GuildImplementation();
        var chat = new GuildChatImplementation();
        // Set before the modules are made, so that tracking is in place from their first call.
        SocialTracking.TrackingImplementation = new TrackingImplementation();
        List<IModule> modules =
        [
            new GamerIdModule(gamerIds, gamerIds, gamerIds, gamerIds),
            new GuildModule(guilds, guilds, guilds, guilds, [new GuildNotificationConnector(), new GuildChatConnector(chat, chat), new GuildPresenceConnector()]),
            new PlayerProfileModule(new PlayerProfileImplementation()),
            new LeaderboardModule(),
            new MessageCenterModule(
                new MessageCenterImplementation(), new MessageCenterPanelsImplementation(), new MailboxImplementation(), new NewsImplementation(), new InterstitialImplementation()),
        ];
        // Needs the bound service provider, which becomes the mediator through which the social
        // part gets its services.
        SocialManager.Instance.Create(new SocialServiceMediator(ApplicationFacade.GetServiceProvider()!), new SocialNavigation(), modules);
        // Comes after Create, so that the modules and their buses exist when the implementations
        // set themselves up.
        gamerIds.Initialize();
        MessageCenterImplementation.Initialize();
    }

    /// <summary>
    /// The last layer to be bound and the first to be cleared. Controllers connect to buses and
    /// read models, so both must exist for as long as a controller does.
    /// </summary>
    private static void BindControllers()
    {
        ApplicationFacade.RegisterController<AccountController>();
        ApplicationFacade.RegisterController<AchievementsController>();
        ApplicationFacade.RegisterController<AdjustController>();
        ApplicationFacade.RegisterController<AnalyticsController>();
        ApplicationFacade.RegisterController<ApplicationController>();
        ApplicationFacade.RegisterController<BackButtonController>();
        ApplicationFacade.RegisterController<ClosingController>();
        ApplicationFacade.RegisterController<PressGuard>();
        ApplicationFacade.RegisterController<Hurry>();
        ApplicationFacade.RegisterController<FloatingNotificationController>();
        ApplicationFacade.RegisterController<DeepLinkController>();
        ApplicationFacade.RegisterController<GameSyncController>();
        ApplicationFacade.RegisterController<HelpshiftController>();
        ApplicationFacade.RegisterController<SystemNotificationSoftPromptController>();
        ApplicationFacade.RegisterController<OnlineOptionsController>();
        ApplicationFacade.RegisterController<LoginController>();
        ApplicationFacade.RegisterController<PlayerController>();
        ApplicationFacade.RegisterController<GeneratorController>();
        ApplicationFacade.RegisterController<BookController>();
        ApplicationFacade.RegisterController<ThruskSkinController>();
        ApplicationFacade.RegisterController<BrimloController>();
        ApplicationFacade.RegisterController<ShopController>();
        ApplicationFacade.RegisterController<DraftsController>();
        ApplicationFacade.RegisterController<SubscriptionController>();
        ApplicationFacade.RegisterController<BattleController>();
        ApplicationFacade.RegisterController<RefillController>();
        ApplicationFacade.RegisterController<ArenaController>();
        ApplicationFacade.RegisterController<ArenaMatchmakingController>();
        ApplicationFacade.RegisterController<ArenaLeaderboardController>();
        ApplicationFacade.RegisterController<ExplorationControllerV2>();
        ApplicationFacade.RegisterController<TieredQuestsController>();
        ApplicationFacade.RegisterController<MissionsController>();
        ApplicationFacade.RegisterController<RewardSequenceController>();
        ApplicationFacade.RegisterController<DragonCardStateController>();
        ApplicationFacade.RegisterController<ZazAvadadController>();
        ApplicationFacade.RegisterController<UpsellController>();
        ApplicationFacade.RegisterController<WorldAlphaController>();
        ApplicationFacade.RegisterController<BuildingController>();
        ApplicationFacade.RegisterController<HatcheryController>();
        ApplicationFacade.RegisterController<BreedingController>();
        ApplicationFacade.RegisterController<NurturingController>();
        ApplicationFacade.RegisterController<UpgradeController>();
        ApplicationFacade.RegisterController<InGameNotificationController>();
        ApplicationFacade.RegisterController<TrackingController>();
        ApplicationFacade.RegisterController<TutorialsController>();
    }

    /// <summary>
    /// Restarts with a new session of the same player. Who stayed in the old one would be without his guild and his name, which are fetched
    /// by a login.
    /// </summary>
    public static void DoRebootstrap() => Restart(new DisconnectBootRetryException("The game begins anew."));

    /// <summary>Restarts after a wish to log in as somebody else.</summary>
    public static void DoDisconnectAndRebootstrap() => Restart(new DisconnectionManualException());

    /// <summary>Ends the game for good. Called by the host between two frames.</summary>
    public static void ShutDown()
    {
        // Otherwise the frame run below would carry the restart on and bind a new game during the
        // shutdown.
        _lastRestart?.Stop();
        _lastRestart = null;
        RemoveAllObjects();
        // Destroyed objects go at the end of a frame. This method doesn't yield as the restart
        // does, so it runs the frame itself, and the objects can still reach their buses and
        // models while they go.
        Stage.Current.RunFrame();
        Deinitialize();
        // Only after Deinitialize, as in the restart, so that the hook outlives what it drives.
        RuntimeHook.Deinitialize();
        (ApplicationFacade.GetServiceProvider() as IFramework)?.Dispose();
        // The framework has been disposed of, so nothing may get a service from it any more.
        ApplicationFacade.BindServiceProvider(null);
        // Lets go of what was destroyed since the first frame.
        Stage.Current.RunFrame();
    }

    /// <summary>
    /// Both public restarts end here and differ only in the reason given to the game server.
    /// </summary>
    private static void Restart(DisconnectionException farewell)
    {
        // Happens even while a restart is running: the session is closed in any case, only the
        // second routine is not started. Without a game server there is nothing to close.
        ApplicationFacade.GetService<IGameServer>()?.Disconnect(farewell);

        // Two restarts side by side would tear down what the other has just bound.
        if (!IsRestarting)
        {
            // Set before the routine starts, so that a request made during its first step is
            // already turned away.
            IsRestarting = true;
            _lastRestart = Stage.Current.Routines.Start(RebootstrapGame());
        }
    }

    /// <summary>
    /// Each step has a frame of its own, because what the engine destroys goes at the end of a frame. The stage itself runs
    /// this routine: the frame hook is among what is replaced.
    /// </summary>
    private static IEnumerator RebootstrapGame()
    {
        // There is no catch: if a step throws, the flag is still reset, but BindingDone below
        // isn't fired.
        try
        {
            // Whoever asks for the restart may do so between two frames, where this one would count as over too early.
            yield return null;

            // The objects get this frame to go while buses, models and managers still exist, so
            // their farewell code finds what it needs.
            RemoveAllObjects();
            RuntimeHook.Disable();
            yield return null;

            // By now the objects are gone, and the layers beneath them can be cleared.
            Deinitialize();
            // RemoveAllObjects has stopped the routines once; this catches those started since, in
            // the frame between or by the teardown.
            RuntimeHook.StopRoutines();
            // Databases and templates are static and not held by the locator, so they have to be
            // emptied separately. Kept, they would bring the old content into the new run.
            DatabaseManager.FlushAll();
            Templates.Forget();
            yield return null;

            // The new hook is made only after the old one has been given up, and gets a frame
            // before the binding adds its update to it.
            RuntimeHook.Deinitialize();
            RuntimeHook.Initialize();
            yield return null;

            // The old game is no longer referenced and the new one not yet loaded, so this is
            // where a collection frees the most.
            GC.Collect();
            // Bound before the first scene loads, so Main finds AppIsBound true and needn't wait
            // for the event.
            BootstrapGame(invokeBinding: false, bindEventBuses: true);
            Stage.Current.LoadScene(FirstScene);
            yield return null;
        }
        finally
        {
            // Reset before BindingDone fires, so that a listener may ask for another restart
            // without being turned away.
            IsRestarting = false;
        }

        // Fired by hand since the binding was told not to. The frame after LoadScene gives the
        // objects of the new scene time to connect.
        ApplicationFacade.GetEventBus<ApplicationEventBus>().BindingDone.Invoke();
    }

    /// <summary>Leaves the stage to the frame hook and the client framework. A screen that is just coming or going ends with its objects.</summary>
    private static void RemoveAllObjects()
    {
        // Routines go before the objects, so that none runs on with what is about to be destroyed.
        RuntimeHook.StopRoutines();
        // Replaces the current scene, but not the permanent one, whose objects survive a change of
        // scene and are removed one by one below.
        Stage.Current.LoadScene(Stage.EmptyScene);
        // Is null when no provider is bound or it has no such service. Then only the frame hook is
        // spared.
        var framework = (ApplicationFacade.GetServiceProvider()?.GetService(typeof(IEngineObjectManager)) as IEngineObjectManager)?.Object;
        // Works on a copy, because destroying a root can change the list being walked.
        foreach (var root in Stage.Current.PermanentScene.Roots.ToList())
        {
            // With the frame hook, the framework's object and Main as roots, only Main is
            // destroyed.
            if (root != framework && root.GetComponent<RuntimeHook>() == null)
            {
                root.Destroy();
            }
        }
    }
}
