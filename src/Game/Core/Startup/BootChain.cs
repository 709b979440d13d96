/*
 * Describes the boot as a tree of steps, which Build puts together and returns to its caller.
 * After the splash screen an asset branch and a data branch run side by side, and within the data
 * branch the login runs beside the loading of the databases. The branches keep in step through
 * events: one dispatches what another waits for, so moving a dispatch can leave a branch waiting.
 * The asset branch leads to OpenGame, which chooses what the player sees first. Buses and managers
 * must be registered before Build, because the steps take hold of them while the tree is put
 * together.
 */
using Kelvar.Core.Chains;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Social;
using Social.GamerId;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The steps from the end of the binding to the first screen. Each feature adds its steps at their place; the names stand in
/// the timing report, and a step's weight is its share of the loading bar.
/// </summary>
public static class BootChain
{
    /// <summary>
    /// Looked up at each use instead of being kept in a field, since a restart clears the buses and
    /// managers and registers new ones. A static field would go on pointing at the old ones.
    /// </summary>
    private static ApplicationEventBus Application => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    private static LoginEventBus Login => ApplicationFacade.GetEventBus<LoginEventBus>();

    private static AssetEventBus Assets => ApplicationFacade.GetEventBus<AssetEventBus>();

    private static MissionsEventBus Missions => ApplicationFacade.GetEventBus<MissionsEventBus>();

    private static TutorialsEventBus Tutorials => ApplicationFacade.GetEventBus<TutorialsEventBus>();

    private static LocalizationLoader Localization => ApplicationFacade.GetManager<LocalizationLoader>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <param name="monitored">The part that the loading bar follows.</param>
    public static Chain Build(out Chain monitored)
    {
        // The same object goes into the master chain and out to the caller, who can follow it
        // while the master runs. The weights on this level, 0.05, 0.05 and 0.9, add up to 1.
        monitored = new Chain("Main (Monitored)", 1f)
        {
            AnalyticsStep("Main - Log Before Splash Screen Analytics step", 0.05f, "before splash"),
            new PromiseChainStep("Main - Load Splash Screen", 0.05f, canFail: true, LoadSplashScreen),
            new AsyncChain("Main Parallel", 0.9f) { AssetBundles(), Data() },
        };
        // The second part has weight 0 in its declaration, so its steps take no share of the bar.
        return new Chain("Master", 1f) { monitored, Unmonitored() };
    }

    /// <summary>
    /// Texts and popups for errors come before the first remote request, so that a failed download
    /// can be reported. Arguments that are calls, such as GetYieldInstruction(), are evaluated
    /// while the chain is built; method names without brackets, such as OpenGame, are called at
    /// their step. The wait for ModelsReady holds the home screen back until the login branch has
    /// dispatched it. The weights add up to 1, so a new step with a weight has to take its share
    /// from another.
    /// </summary>
    private static Chain AssetBundles() => new("Asset Bundles", 0.4f)
    {
        new FunctionChainStep("Asset Bundles - Load Embedded Manifest", 0.01f, BundleManifestHandler.LoadEmbeddedManifest),
        new PromiseChainStep("Asset Bundles - Load Core Embedded Bundles", 0.01f, canFail: true, BundleManager.LoadCoreEmbeddedBundles),
        new PromiseChainStep("Asset Bundles - Load Core Localization", 0.01f, canFail: true, Localization.LoadCoreLocalization),
        new EventChainStep("Asset Bundles - Core Localization Loaded", 0.01f, Assets.CoreLocalizationLoaded),
        new EventChainStep("Asset Bundles - Load Error View", 0.01f, Assets.LoadErrorView),
        new EventChainStep("Asset Bundles - Embedded Asset Loaded", 0.01f, Assets.EmbeddedBundlesLoaded),
        new EventChainStep("Asset Bundles - Core Popups Loaded", 0f, Assets.CorePopupsLoaded),
        new FunctionChainStep("Asset Bundles - Load Inline Manifest", 0.04f, BundleManifestHandler.LoadInlineManifest),
        new PromiseChainStep("Asset Bundles - Load Remote Manifest", 0.05f, canFail: true, BundleManifestHandler.DownloadAndLoadRemoteManifest),
        new FunctionChainStep("Asset Bundles - Clear Cache if necessary", 0.01f, BundleManifestHandler.ClearCache),
        new PromiseChainStep("Asset Bundles - Download Asset Db", 0.02f, canFail: true, DownloadAssetDatabaseBundle),
        new PromiseChainStep("Asset Bundles - Init Asset Db", 0.08f, canFail: true, AssetDatabase.Initialize),
        new PromiseChainStep("Asset Bundles - Load Localization Bundle", 0.04f, canFail: true, DownloadLocalizationBundle),
        new PromiseChainStep("Asset Bundles - Download Bootstrap Bundles", 0.25f, canFail: true, BundleManager.DownloadBootstrapBundles),
        new EventChainStep("Asset Loading - Global Pool Initialization", 0.01f, Application.InitializeGlobalPools),
        new AsyncChain("View Creation", 0.2f)
        {
            new Chain("Navigation Init", 0.75f)
            {
                // The method is bound to the navigation manager that is registered while the chain
                // is built. A chain therefore belongs to one binding, and a restart needs a new
                // one.
                new PromiseChainStep("Navigation Init - Init Views", 0.9f, canFail: true, Navigation.InitializeViews),
                new EventChainStep("Navigation Init - Dispatch Navigation Ready", 0.1f, Application.NavigationReady),
            },
            new FunctionChainStep("View Creation - Notification Root", 0.25f, FloatingNotificationController.CreateNotificationRoot),
        },
        new EnumeratorChainStep("Asset Bundles - Wait for Global Pools", 0.01f, Application.GlobalPoolsInitialized.GetYieldInstruction()),
        new EnumeratorChainStep("Asset Bundles - Wait for Models Ready", 0.01f, Application.ModelsReady.GetYieldInstruction()),
        AnalyticsStep("Asset Bundles - Log Wait for Online Options Analytics step", 0.02f, "wait for oo"),
        new EnumeratorChainStep("Asset Bundles - Download Everything", 0.02f, DownloadEverythingPopupHandler.DownloadAllRemoteBundles()),
        new PromiseChainStep("Asset Bundles - Open Game", 0.18f, canFail: true, OpenGame),
        AnalyticsStep("Asset Bundles - Log Home Scren Analytics step", 0f, "home screen"),
    };

    /// <summary>
    /// Login and databases start together but meet halfway: the login stops at DatabasesReady,
    /// which the database branch dispatches as its last step.
    /// </summary>
    private static Chain Data() => new("Data", 0.6f)
    {
        new AsyncChain("Login & Databases", 0.9f) { UserLogin(), DatabaseLoading() },
    };

    /// <summary>
    /// It starts with a wait for CorePopupsLoaded from the asset branch, so the popups are there
    /// before a login can go wrong. Steps with WaitForEvent last until the answer comes; those
    /// without go on after the dispatch, so the exploration data may still be under way when the
    /// parallel session ends. ModelsReady lets the asset branch open the game while the remaining
    /// steps here run on, so the home screen may appear before LoginCompleted. Nothing ahead of
    /// ModelsReady may wait for what the asset branch does after it, or both would stand still.
    /// </summary>
    private static Chain UserLogin() => new("User Login", 0.45f)
    {
        new EnumeratorChainStep("User Login - Wait For Embedded Asset Loaded", 0.02f, Assets.CorePopupsLoaded.GetYieldInstruction()),
        new EventChainStep("User Login - Login", 0.29f, Login.Login).WaitForEvent(Login.LoginSuccess),
        new EventChainStep("User Login - Get Online Options", 0.45f, Application.InitOnlineOptions).WaitForEvent(Application.InitOnlineOptionsComplete),
        new EnumeratorChainStep("User Login - Wait For Databases Loaded", 0.01f, Application.DatabasesReady.GetYieldInstruction()),
        new AsyncChain("Parallel Session", 0.23f)
        {
            new EventChainStep("Parallel Session - Get Player Game", 0.9f, Application.GameDatabaseLoaded).WaitForEvent(Login.PostLoginSuccess),
            new EventChainStep("Parallel Session - Get Exploration Data", 0.05f, ApplicationFacade.GetEventBus<ExplorationEventBus>().InitData),
            new EventChainStep("Parallel Session - Get Player Missions", 0.05f, Missions.Init).WaitForEvent(Missions.InitDone),
        },
        new EventChainStep("Parallel Session - Get Tutorial States", 0f, Tutorials.GetTutorialStates).WaitForEvent(Tutorials.TutorialStatesReceived),
        new EventChainStep("Session - Initialize Store", 0f, ApplicationFacade.GetEventBus<IapEventsBus>().InitializeStoreManager),
        new EnumeratorChainStep("Session - Wait for Live Events", 0f, BrimloController.WaitForFetch()),
        new EventChainStep("Offers - Load Offers From Brimlo and the database", 0f, ApplicationFacade.GetEventBus<ShopEventBus>().LoadSections),
        new EventChainStep("Session - Dispatch Models Ready", 0.03f, Application.ModelsReady),
        new FunctionChainStep("User Login - Connect Tapjoy", 0f, ApplicationFacade.GetManager<TapjoyManager>().Connect),
        AnalyticsStep("User Login - Log Before Registry Analytics step", 0.02f, "before registry"),
        new EventChainStep("User Login - Check legal version", 0.01f, Login.CheckLegalVersion).WaitForEvent(Login.LegalVersionChecked),
        new EnumeratorChainStep("User Login - Wait for Store Init", 0f, ApplicationFacade.GetManager<IapManager>().WaitForInitialization()),
        new EventChainStep("User Login - Dispatch Done", 0.02f, Application.LoginCompleted),
        new EventChainStep("User Login - Initialize Push Notifications", 0f, ApplicationFacade.GetEventBus<NotificationEventBus>().InitializePushNotifications),
    };

    /// <summary>
    /// No step of this boot dispatches ServerExtensionReceived, so it has to come from the code
    /// that the login sets going. The load is the one promise step with canFail: false, as the
    /// login can't go past DatabasesReady without the databases.
    /// </summary>
    private static Chain DatabaseLoading() => new("Database Loading", 0.55f)
    {
        new EnumeratorChainStep("Database Loading - Wait for Loader", 0.02f, Application.ServerExtensionReceived.GetYieldInstruction()),
        new PromiseChainStep("Database Loading - Load Databases", 0.98f, canFail: false, DatabaseManager.AsyncLoadAllDatabases),
        new EventChainStep("Database Loading - Dispatch Databases Ready", 0f, Application.DatabasesReady),
    };

    /// <summary>
    /// Listeners of AppInitDone are told before the prompt is asked for, and the cleanup comes
    /// last, when the boot has let go of what it needed only on the way.
    /// </summary>
    private static Chain Unmonitored() => new("Main (Umonitored)", 0f)
    {
        new EventChainStep("Main - Dispatch Init Done", 0.33f, Application.AppInitDone),
        new FunctionChainStep("Main - GamerId Prompt", 0.34f, ShowChangeGamerId),
        new FunctionChainStep("Main - Unload Unused Resources", 0.33f, AssetManager.CleanupZombieReferences),
    };

    /// <summary>
    /// Additive loading leaves the scene that the program began with in place beside the splash
    /// screen.
    /// </summary>
    private static ScenePromise<SceneManager.SceneHandle> LoadSplashScreen() => SceneManager.LoadSceneAsync(Scenes.Splash, SceneMode.Additive);

    /// <summary>
    /// Has its own step before AssetDatabase.Initialize, so that the bundle has been asked for by
    /// the time the database is set up.
    /// </summary>
    private static PromiseBase DownloadAssetDatabaseBundle() => BundleManager.GetBundle(AssetDatabase.BundleName);

    /// <summary>Without the bundle the game shows keys for texts, and can still be left.</summary>
    private static PromiseBase DownloadLocalizationBundle() => BundleManager.GetBundle("localization")
        .AddFulfilled(_ => Localization.LoadMainLocalizations())
        .AddFailed(_ => Localization.LoadMainLocalizations());

    /// <summary>
    /// Uses the social manager's own buses, which exist only after the binding has created that
    /// manager.
    /// </summary>
    private static void ShowChangeGamerId()
    {
        // A player in the basic tutorial isn't interrupted; for him the step does nothing.
        if (!ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial())
        {
            // The listener learns from the context whether the request comes from an automated run
            // or from an ordinary boot.
            SocialManager.Instance.GetEventBus<GamerIdEventBus>().Change
                .Invoke(AutomationManager.IsEnabled ? ChangeGamerIdContext.Automation : ChangeGamerIdContext.Bootstrap);
        }
    }

    /// <summary>
    /// Has two ways out. A tutorial step set in battle goes straight to that battle; everything
    /// else, including other tutorial steps, loads the home view and may lead on to the gacha.
    /// </summary>
    private static PromiseBase OpenGame()
    {
        // What greets the player at home waits until he comes back from the market.
        var landsOnGacha = OrvaneConfig.LoadedConfig?.GoToGachaConfig is { GachaRedirectToggle: true } && ShopUtil.IsFreeGachaWaiting();
        // Without a loaded config the pattern doesn't match, landsOnGacha is false and
        // interstitials are on. With the toggle set and a free gacha waiting they are off, until
        // LandOnGacha or later code turns them on.
        ApplicationFacade.GetModel<ApplicationModel>().ShowInterstitials = !landsOnGacha;
        // No current step means no tutorial, and the block is skipped.
        if (ApplicationFacade.GetModel<TutorialsModel>().GetCurrentTutorialStep() is { } step)
        {
            // Nobody waits for this; the view is only wanted early because a tutorial is about to
            // use it.
            Navigation.PreloadView<FtueView>();
            if (step.StepView == TutorialView.Battle)
            {
                // The battle has to be set up before the navigation goes there.
                Tutorials.SetupBattle.Invoke();
                ApplicationFacade.GetEventBus<BattleEventBus>().GoToTutorialBattle.Invoke();
                // A promise over no work, so that the step has something to return. The callbacks
                // below aren't attached on this path.
                return new AggregatePromise([], canFail: false);
            }
        }

        // The promise covers the home view together with the menu views, and the step lasts as
        // long as it does.
        var opening = Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        // The check for lost content hangs on both outcomes, because it looks at whether the home
        // view is loaded and not at how the promise ended.
        return opening
            .AddFulfilled(static _ => Navigation.ShowLoadingScreen(false))
            .AddFulfilled(static _ => TellIfContentIsLost())
            .AddFulfilled(_ => LandOnGacha(landsOnGacha))
            .AddFailed(static _ => TellIfContentIsLost());
    }

    /// <summary>
    /// Takes the decision that OpenGame made before loading, so that config and shop aren't asked a
    /// second time with perhaps another answer.
    /// </summary>
    private static void LandOnGacha(bool isWanted)
    {
        // The jump needs the home view beneath it. Wanted and loaded leads to the gacha; wanted
        // but not loaded, or not wanted, ends in the other branch.
        if (isWanted && Navigation.Model.IsViewLoaded<HomeView>())
        {
            ApplicationFacade.GetEventBus<NavigationEventBus>().GoStraightToGacha.Invoke();
        }
        else
        {
            // Undoes the hold from OpenGame, since without the detour there is no return from the
            // market to wait for.
            ApplicationFacade.GetModel<ApplicationModel>().ShowInterstitials = true;
        }
    }

    /// <summary>Without its first screen the game would stand at the splash screen for ever. A tutorial may have led on from there at once.</summary>
    private static void TellIfContentIsLost()
    {
        // Both must hold: no home view, and no tutorial leading the player. During a tutorial a
        // missing home view can be intended.
        if (!Navigation.Model.IsViewLoaded<HomeView>() && !ApplicationFacade.GetModel<TutorialsModel>().IsLeading())
        {
            // The popup is given the restart as its action, which takes the player out of a boot
            // that has no screen.
            ApplicationFacade.GetResource<ErrorPopupPool>().Get()
                .Show(ErrorType.Download, Startup.DoRebootstrap, LocalizationManager.GetLocalizedValue("global_error_content"));
        }
    }

    /// <summary>
    /// The name is for the timing report, while the last argument travels with the event as its
    /// value. Changing that text changes what the analytics listeners receive.
    /// </summary>
    private static EventChainStep<string> AnalyticsStep(string name, float weight, string step) =>
        new(name, weight, ApplicationFacade.GetEventBus<AnalyticsEventBus>().BootstrapStep, step);
}
