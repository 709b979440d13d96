/*
 * Fills the service locator by kind: event buses, resources, models, managers and controllers each
 * have a method. Buses come before whatever connects to them, and controllers come last, when the
 * things they work with are there. The client framework must be bound as service provider before
 * the models, because the time model is made from one of its services. Most entries name only a
 * type; where an object needs something handed to it, it is built here and registered as an
 * instance.
 */
using AudioSystem;
using Kelvar.Core.Chains;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Kelvar.Shop;
using Kelvar.Tweens;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>
/// Everything that the service locator holds, in the order of registration, which is also that of the updates. Each feature
/// adds its lines here.
/// </content>
public static partial class Startup
{
    /// <summary>
    /// Takes nothing from the client framework, so it can run before that has started. This matters
    /// because objects of the first scene may connect to a bus before the rest is bound.
    /// </summary>
    private static void BindEventBuses()
    {
        ApplicationFacade.RegisterEventBus<AchievementsEventBus>();
        ApplicationFacade.RegisterEventBus<AnalyticsEventBus>();
        ApplicationFacade.RegisterEventBus<AppFlowEventBus>();
        ApplicationFacade.RegisterEventBus<ArenaEventBus>();
        ApplicationFacade.RegisterEventBus<AssetEventBus>();
        // Carries BindingDone, to which Main connects when its scene is created before the binding
        // has ended.
        ApplicationFacade.RegisterEventBus<ApplicationEventBus>();
        ApplicationFacade.RegisterEventBus<AudioEventBus>();
        ApplicationFacade.RegisterEventBus<BattleEventBus>();
        ApplicationFacade.RegisterEventBus<BookEventBus>();
        ApplicationFacade.RegisterEventBus<BreedingEventBus>();
        ApplicationFacade.RegisterEventBus<BuildingEventBus>();
        ApplicationFacade.RegisterEventBus<CameraEventBus>();
        ApplicationFacade.RegisterEventBus<CdnEventBus>();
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
        ApplicationFacade.RegisterEventBus<QuestsEventBus>();
        ApplicationFacade.RegisterEventBus<RefillEventBus>();
        ApplicationFacade.RegisterEventBus<ResourcesEventBus>();
        ApplicationFacade.RegisterEventBus<RewardSequenceEventBus>();
        ApplicationFacade.RegisterEventBus<RewardVideoEventBus>();
        ApplicationFacade.RegisterEventBus<SettingsEventBus>();
        ApplicationFacade.RegisterEventBus<ShopEventBus>();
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
    /// Runs ahead of the models, so that the saved game and the material pool can already be found
    /// when these are made.
    /// </summary>
    private static void BindResources()
    {
        // The save file is read right here, while binding, and its result becomes the resource.
        ApplicationFacade.RegisterResource(LocalSaveFile.LoadGame());
        ApplicationFacade.RegisterResource(new MaterialPool());
        // This goes into the static DatabaseManager and not into the locator. It has to be set
        // before the boot chain reaches its step that loads the databases.
        DatabaseManager.SetDatabaseLoader(new RuntimeOptionsDatabaseLoader(new BackendDatabaseSource()));
    }

    /// <summary>
    /// Order matters to whoever adds a line: a model that looks up another while it is made needs
    /// that one above it.
    /// </summary>
    private static void BindModels()
    {
        ApplicationFacade.RegisterModel<AccountModel>();
        ApplicationFacade.RegisterModel<ApplicationModel>();
        ApplicationFacade.RegisterModel<ArenaModel>();
        ApplicationFacade.RegisterModel<BackButtonModel>();
        ApplicationFacade.RegisterModel<BrimloModel>();
        ApplicationFacade.RegisterModel<BreedingModel>();
        ApplicationFacade.RegisterModel<DraftsModel>();
        ApplicationFacade.RegisterModel<ErrorModel>();
        ApplicationFacade.RegisterModel<LoginModel>();
        ApplicationFacade.RegisterModel<GameSyncModel>();
        ApplicationFacade.RegisterModel<PlayerModel>();
        ApplicationFacade.RegisterModel<ExplorationModelV2>();
        ApplicationFacade.RegisterModel<ShopModel>();
        ApplicationFacade.RegisterModel<InterstitialModel>();
        ApplicationFacade.RegisterModel<NurturingModel>();
        ApplicationFacade.RegisterModel<TutorialsModel>();
        ApplicationFacade.RegisterModel<TieredQuestsModel>();
        ApplicationFacade.RegisterModel<NotificationModel>();
        ApplicationFacade.RegisterModel<RewardSequenceModel>();
        ApplicationFacade.RegisterModel<RewardVideoModel>();
        // Built by hand because it needs the network time of one backend type. There is no
        // fallback: if the framework has no such time service, the binding ends here with an
        // exception.
        ApplicationFacade.RegisterModel(
            new TimeModel(ApplicationFacade.GetService<INetworkTimeProvider>()!.GetNetworkTime<Backend.Pirro1>()));
    }

    /// <summary>
    /// The boot chain takes the navigation manager, the localization loader and the Tapjoy manager
    /// from here while it is being built, so they must be registered by then.
    /// </summary>
    private static void BindManagers()
    {
        ApplicationFacade.RegisterManager<CanvasManager>();
        ApplicationFacade.RegisterManager<CdnManager>();
        ApplicationFacade.RegisterManager<ChainUpdater>();
        ApplicationFacade.RegisterManager<KelvarNavigationManager>();
        ApplicationFacade.RegisterManager<LocalizationLoader>();
        ApplicationFacade.RegisterManager<AudioManager>();
        ApplicationFacade.RegisterManager<GlobalMusicManager>();
        ApplicationFacade.RegisterManager<TweenManager>();
        // The mediator is passed to the constructor, so the choice of video provider is made in
        // this one place and the manager's callers don't depend on it.
        ApplicationFacade.RegisterManager(new RewardVideoManager(new NoVideoMediator()));
        // The manager is registered whatever wall it is given, because the boot chain calls its
        // Connect.
        ApplicationFacade.RegisterManager(new TapjoyManager(new NoOfferWall()));
        // Registered under the interface, so it is looked up as IBackend and the implementation
        // can be exchanged on this line.
        ApplicationFacade.RegisterManager<IBackend>(new OmbrelBackend());
    }

    /// <summary>
    /// Comes after buses, models and managers, so that a controller can look them up and connect as
    /// soon as it is made. Teardown takes the controllers away first for the same reason.
    /// </summary>
    private static void BindControllers()
    {
        ApplicationFacade.RegisterController<ApplicationController>();
        ApplicationFacade.RegisterController<BackButtonController>();
        ApplicationFacade.RegisterController<GameSyncController>();
        ApplicationFacade.RegisterController<OnlineOptionsController>();
        ApplicationFacade.RegisterController<LoginController>();
        ApplicationFacade.RegisterController<PlayerController>();
        ApplicationFacade.RegisterController<RefillController>();
        ApplicationFacade.RegisterController<RewardSequenceController>();
        ApplicationFacade.RegisterController<UpsellController>();
        ApplicationFacade.RegisterController<BuildingController>();
        ApplicationFacade.RegisterController<UpgradeController>();
        ApplicationFacade.RegisterController<InGameNotificationController>();
    }
}
