using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Starts the game: first the event buses and the frame hook, then, once the client framework runs, everything that is bound
/// in the service locator. The game's own boot begins when <see cref="ApplicationEventBus.BindingDone"/> fires.
/// </summary>
public static partial class Startup
{
    /// <summary>The scene that the program begins with.</summary>
    public const string FirstScene = "Main";

    /// <summary>Whether everything is registered: from the end of the binding until a restart tears it down.</summary>
    public static bool AppIsBound { get; private set; }

    /// <summary>The first entry point, called before the first scene is loaded.</summary>
    public static void BootstrapBeforeLoad()
    {
        BindEventBuses();
        RuntimeHook.Initialize();
    }

    /// <summary>
    /// The second entry point, called when the first scene is loaded. The frames run on while the client framework starts;
    /// the task fails when it can't, and nothing is bound then.
    /// </summary>
    public static async Task BootstrapGame()
    {
        var framework = await Initializer.InitializeAsync();
        ApplicationFacade.BindServiceProvider(framework);
        ApplicationFacade.GetService<INetworkTimeManager>()!.SyncEveryLogin = true;
        BootstrapGame(invokeBinding: true, bindEventBuses: false);
    }

    /// <summary>Registers everything. After a restart the buses are bound too, and the caller announces the end of the binding.</summary>
    public static void BootstrapGame(bool invokeBinding, bool bindEventBuses)
    {
        Stage.Current.TargetFrameRate = 60;
        RuntimeHook.OnUpdate += ApplicationFacade.Update;
        ThreadUtility.InitializeUtility();
        if (bindEventBuses)
        {
            BindEventBuses();
        }

        BrimloTypeConverters.RegisterBrimloTypeConverters();
        AssetManager.Reset(AssetLoadMode.UseBundles);
        BindResources();
        BindModels();
        BindManagers();
        BindControllers();
        ApplicationFacade.GetManager<KelvarNavigationManager>().InitializeManager();
        AppIsBound = true;
        if (invokeBinding)
        {
            ApplicationFacade.GetEventBus<ApplicationEventBus>().BindingDone.Invoke();
        }
    }

    /// <summary>Tears everything down. Controllers go first, so that each can still disconnect from its buses.</summary>
    public static void Deinitialize()
    {
        ApplicationFacade.ClearAllControllers();
        ApplicationFacade.ClearAllManagers();
        ApplicationFacade.ClearAllModels();
        ApplicationFacade.ClearAllEventBuses();
        ApplicationFacade.ClearAllResources();
        AssetManager.Reset(AssetLoadMode.UseLocal);
        AppIsBound = false;
    }
}
