using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>
/// The end, and the restart within the running program, for when the content changed, the account was switched or another device took the
/// session over. Only the client framework and the static state outlive it.
/// </content>
public static partial class Startup
{
    private static bool _restarting;
    private static Routine? _lastRestart;

    /// <summary>Restarts without touching the game-server session.</summary>
    public static void DoRebootstrap() => Restart(disconnectGameServer: false);

    /// <summary>Restarts and closes the game-server session first.</summary>
    public static void DoDisconnectAndRebootstrap() => Restart(disconnectGameServer: true);

    /// <summary>Restarts with a new session of the same player, when the boot didn't get to the game.</summary>
    public static void RetryBoot()
    {
        ApplicationFacade.GetService<IGameServer>()?.Disconnect(new DisconnectBootRetryException("The boot didn't get on."));
        DoRebootstrap();
    }

    /// <summary>Ends the game for good. Called by the host between two frames.</summary>
    public static void ShutDown()
    {
        _lastRestart?.Stop();
        _lastRestart = null;
        RemoveAllObjects();
        Stage.Current.RunFrame();
        Deinitialize();
        RuntimeHook.Deinitialize();
        (ApplicationFacade.GetServiceProvider() as IFramework)?.Dispose();
        ApplicationFacade.BindServiceProvider(null);
        Stage.Current.RunFrame();
    }

    private static void Restart(bool disconnectGameServer)
    {
        if (disconnectGameServer)
        {
            ApplicationFacade.GetService<IGameServer>()?.Disconnect(new DisconnectionManualException());
        }

        // Two restarts side by side would tear down what the other has just bound.
        if (!_restarting)
        {
            _restarting = true;
            _lastRestart = Stage.Current.Routines.Start(RebootstrapGame());
        }
    }

    /// <summary>
    /// Each step has a frame of its own, because what the engine destroys goes at the end of a frame. The stage itself runs
    /// this routine: the frame hook is among what is replaced.
    /// </summary>
    private static IEnumerator RebootstrapGame()
    {
        try
        {
            // Whoever asks for the restart may do so between two frames, where this one would count as over too early.
            yield return null;

            RemoveAllObjects();
            RuntimeHook.Disable();
            yield return null;

            Deinitialize();
            DatabaseManager.FlushAll();
            Templates.Forget();
            yield return null;

            RuntimeHook.Deinitialize();
            RuntimeHook.Initialize();
            yield return null;

            GC.Collect();
            BootstrapGame(invokeBinding: false, bindEventBuses: true);
            Stage.Current.LoadScene(FirstScene);
            yield return null;
        }
        finally
        {
            _restarting = false;
        }

        ApplicationFacade.GetEventBus<ApplicationEventBus>().BindingDone.Invoke();
    }

    /// <summary>Leaves the stage to the frame hook and the client framework.</summary>
    private static void RemoveAllObjects()
    {
        Stage.Current.LoadScene(Stage.EmptyScene);
        var framework = (ApplicationFacade.GetServiceProvider()?.GetService(typeof(IEngineObjectManager)) as IEngineObjectManager)?.Object;
        foreach (var root in Stage.Current.PermanentScene.Roots.ToList())
        {
            if (root != framework && root.GetComponent<RuntimeHook>() == null)
            {
                root.Destroy();
            }
        }
    }
}
