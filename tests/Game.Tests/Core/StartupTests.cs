/*
 * Starts, restarts and ends the whole game on a test stage. TestGame.Start binds it and RunUntil
 * runs frames until a condition holds. Restart and Census support the search for leftovers: the
 * first gives a weak reference to the old event bus, the second describes the frame listeners and
 * root objects.
 */
using System.Collections;
using System.Runtime.CompilerServices;
using Kelvar.Core.Chains;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Core;

public sealed class StartupTests : IDisposable
{
    private readonly TestGame _game = new();

    /// <summary>
    /// Looked up at each use, because a restart may put another model in place.
    /// </summary>
    private static Chain BootChain => ApplicationFacade.GetModel<ApplicationModel>().BootChain!;

    /// <summary>The splash screen leaves a moment after the first screen has come.</summary>
    private static bool IsOpen => BootChain is { IsCompleted: true } && Stage.Current.FindComponent<SplashScreenView>() == null;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_boot_runs_to_its_end()
    {
        _game.Start();
        var isDone = false;
        TestGame.Application.AppInitDone.ConnectOnce(() => isDone = true);

        _game.RunUntil(() => isDone);

        Assert.Equal((true, 1f), (BootChain.IsCompleted, BootChain.Progress));
        Assert.True(ApplicationFacade.GetModel<ApplicationModel>().ModelsBound);
    }

    [Fact]
    public void A_development_build_tells_what_it_talks_to()
    {
        // Set before the start, so that the boot already finds it.
        ConfigurationOverrides.Set("Environment", "Dev");
        _game.Start();
        var isLoggedIn = false;
        ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess.Connect(() => isLoggedIn = true);
        _game.RunUntil(() => isLoggedIn);

        // The splash screen is still there at the login, which is why the test doesn't wait for
        // IsOpen.
        var texts = Stage.Current.FindComponent<SplashScreenView>()!.GetComponentsInChildren<Label>().Select(static label => label.Text).ToList();
        Assert.Contains(texts, static text => text.StartsWith("Build Url : kelvar-", StringComparison.OrdinalIgnoreCase));
        Assert.Contains("Environment : <color=#FFFFFFFF>127.0.0.1</color>", texts);
    }

    [Fact]
    public void Restarts_leave_nothing_behind()
    {
        _game.Start();
        _game.RunUntil(() => IsOpen);
        // Taken only once the splash screen is gone, since Restart waits for the same state and
        // the two counts must be comparable.
        var before = Census();

        var buses = Enumerable.Range(0, 10).Select(_ => Restart()).ToList();

        // A connection that was just being opened lets go a moment later.
        SpinWait.SpinUntil(() => !AreAlive(buses), TimeSpan.FromSeconds(20));
        Assert.Equal(before, Census());
        Assert.False(AreAlive(buses));

        static bool AreAlive(List<WeakReference> buses)
        {
            // A weak reference stays alive until a collection, so each look forces one.
            GC.Collect();
            return buses.Exists(static bus => bus.IsAlive);
        }
    }

    [Fact]
    public void What_runs_for_the_game_ends_with_it()
    {
        _game.Start();
        _game.RunUntil(() => IsOpen);
        // Both routines run on the hook and not on an object of the game. One asks for a model
        // until it is gone, the other never ends by itself and keeps using a view of the old game.
        RuntimeHook.StartRoutine(Watch());
        RuntimeHook.StartRoutine(Animate(new GameObject("view").AddComponent<Canvas>()!));

        Restart();

        Assert.Empty(_game.TakeErrors());

        static IEnumerator Watch()
        {
            while (ApplicationFacade.GetModel<ApplicationModel>() != null)
            {
                yield return null;
            }
        }

        static IEnumerator Animate(Component view)
        {
            while (true)
            {
                view.StartRoutine(Array.Empty<object>().GetEnumerator());
                yield return null;
            }
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void The_game_can_end_in_any_frame_of_a_restart_and_stays_ended(int frames)
    {
        _game.Start();
        // Only asks for the restart. The number of frames then decides how far it has come when
        // the game is ended, from not begun (0) to four frames in.
        Startup.DoRebootstrap();
        _game.Stage.Run(frames);

        Startup.ShutDown();
        // Gives a restart that is still pending the time to bind the game again, which it must not
        // do.
        _game.Stage.Run(frames: 6);

        Assert.Empty(_game.TakeErrors());
        Assert.False(Startup.AppIsBound);
    }

    /// <summary>Restarts and gives the old event bus, which lives on only when somebody outside still listens for it.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference Restart()
    {
        var old = new WeakReference(TestGame.Application);
        Startup.DoRebootstrap();
        // A second request while the first is pending must not do any harm.
        Startup.DoRebootstrap();
        // Without this wait the next condition could hold at once for the old game.
        _game.RunUntil(() => !Startup.AppIsBound);
        _game.RunUntil(() => Startup.AppIsBound && IsOpen);
        return old;
    }

    /// <summary>The listeners and objects that are there now.</summary>
    private static string Census()
    {
        var stage = Stage.Current;
        // Sorted by name, so that the order of creation makes no difference.
        var objects = stage.Scenes.SelectMany(scene => scene.Roots).Select(root => root.Name).Order();
        return $"{RuntimeHook.OnUpdate!.Count} frame listeners; {string.Join(", ", objects)}";
    }
}
