/*
 * Pins down when the hooks of a component run and what becomes of objects that are switched off,
 * destroyed or moved. Add puts a Probe on an object, and each hook of the Probe writes its name to
 * the shared log before it calls whatever the test has attached. Tests change objects, let
 * TestStage run a frame and compare the log, so the order of the lines is the order of the hooks.
 * Some clear the log midway to look at one step alone.
 */
namespace Kelvar.Engine.Tests;

public sealed class LifeCycleTests : IDisposable
{
    private readonly TestStage _test = new();
    private readonly List<string> _log = [];

    public void Dispose() => _test.Dispose();

    [Fact]
    public void Hooks_run_in_order_and_start_waits_for_the_frame()
    {
        var parent = new GameObject("parent") { Active = false };
        Add(parent, "a");
        Add(new GameObject("child", parent.Transform), "b");
        Assert.Empty(_log);

        // Switching the parent on reaches the whole tree in two rounds: both are created before
        // either is enabled, so OnEnabled can count on its neighbours having been created.
        parent.Active = true;
        Assert.Equal(["a created", "b created", "a enabled", "b enabled"], _log);

        _log.Clear();
        // A frame goes phase by phase and not object by object: both starts, then both frames,
        // then both late frames.
        _test.Run();
        Assert.Equal(["a start", "b start", "a frame", "b frame", "a late", "b late"], _log);

        _log.Clear();
        // The frame that follows adds no lines, as hooks of a frame pass over what is switched
        // off.
        parent.Active = false;
        _test.Run();
        Assert.Equal(["a disabled", "b disabled"], _log);
    }

    [Fact]
    public void An_object_may_switch_itself_off_in_any_of_its_hooks()
    {
        var quiet = Add(new GameObject("quiet"), "quiet");
        quiet.Created += () => quiet.GameObject.Active = false;
        quiet.GameObject.Active = false;
        quiet.GameObject.Active = true;
        _log.Clear();

        var parent = new GameObject("parent");
        var child = Add(new GameObject("child", parent.Transform), "child");
        // Switches the child's own flag off while it is going down with its parent. The parent's
        // return must then leave it off, and the second switch must not bring a second "disabled".
        child.Disabled += () => child.GameObject.Active = false;
        parent.Active = false;
        parent.Active = true;

        Assert.False(child.GameObject.Active);
        Assert.Equal(["child created", "child enabled", "child disabled"], _log);
    }

    [Fact]
    public void A_destroyed_object_is_gone_at_once_and_ends_with_the_frame()
    {
        var parent = new GameObject("parent");
        var doomed = Add(new GameObject("doomed", parent.Transform), "doomed");
        var below = new GameObject("below", doomed.Transform);

        // Destroying has two halves: the object, with what hangs below it, counts as dead and
        // leaves its parent at once, while OnDestroyed waits for the frame.
        doomed.GameObject.Destroy();

        Assert.False(doomed.IsAlive);
        Assert.False(below.IsAlive);
        Assert.Equal(0, parent.Transform.Children.Count);
        Assert.DoesNotContain("doomed destroyed", _log);
        _test.Run();
        Assert.Equal(["doomed disabled", "doomed destroyed"], _log[^2..]);
    }

    [Fact]
    public void The_last_hook_may_save_children_from_dying()
    {
        var pool = new GameObject("pool");
        var view = Add(new GameObject("view"), "view");
        var block = Add(new GameObject("block", view.Transform), "block");
        var lost = Add(new GameObject("lost", view.Transform), "lost");
        // Runs within the frame, before the children are taken down. Block is moved out in time
        // and is not even disabled; lost stays below the view and dies with it.
        view.Destroyed += () => block.Transform.SetParent(pool.Transform);

        view.GameObject.Destroy();
        _test.Run();

        Assert.True(block.IsAlive);
        Assert.False(lost.IsAlive);
        Assert.DoesNotContain("block disabled", _log);
        Assert.Contains("lost destroyed", _log);
    }

    [Fact]
    public void What_returns_to_a_pool_that_has_died_goes_with_it()
    {
        var pool = new GameObject("pool");
        pool.Destroy();
        _test.Run();

        var late = new GameObject("late");
        // The dead pool still accepts a child, but the next frame takes that child along.
        late.Transform.SetParent(pool.Transform);
        _test.Run();

        Assert.False(late.IsAlive);
    }

    [Fact]
    public void A_container_can_be_emptied_in_a_loop_and_filled_again()
    {
        var container = new GameObject("container").Transform;
        for (var i = 0; i < 5; i++)
        {
            _ = new GameObject($"old {i}", container);
        }

        container.DestroyChildren();
        // Added before a frame has run, so the five old ones must have left the list already and
        // the new one must not be swept away with them.
        _ = new GameObject("new", container);

        Assert.Equal("new", Assert.Single(Names(container)));
    }

    /// <summary>A window system tells more than once of the same, and of windows that were never out of sight.</summary>
    [Fact]
    public void Only_a_window_that_was_out_of_sight_comes_back()
    {
        var told = new List<bool>();
        _test.Stage.PauseChanged += told.Add;
        // The first false is dropped because the stage was not paused, and repeats are dropped
        // too; one true and one false remain.
        Array.ForEach([false, true, true, false, false], _test.Stage.ChangePause);

        Assert.Equal([true, false], told);
    }

    [Fact]
    public void A_failing_hook_is_reported_and_stops_nobody_else()
    {
        var broken = Add(new GameObject("broken"), "broken");
        broken.Frame += () => throw new InvalidOperationException("oops");
        Add(new GameObject("fine"), "fine");

        // Run throws only after the frame is through: "fine late" shows that other objects and
        // later phases still had their turn. The message has to name the object, "broken".
        var error = Assert.Throws<InvalidOperationException>(() => _test.Run());

        Assert.Contains("broken", error.Message);
        Assert.Contains("fine late", _log);
    }

    private static List<string> Names(Transform parent)
    {
        var names = new List<string>();
        foreach (var child in parent.Children)
        {
            names.Add(child.GameObject.Name);
        }

        return names;
    }

    private Probe Add(GameObject to, string name)
    {
        var active = to.Active;
        // An active object would run OnCreated within AddComponent, before Log is set, and
        // "created" would be lost. The object's own flag is put back afterwards, so one that was
        // off stays off.
        to.Active = false;
        var probe = to.AddComponent<Probe>();
        probe.Log = text => _log.Add($"{name} {text}");
        to.Active = active;
        return probe;
    }

    private sealed class Probe : Component
    {
        public Action<string> Log { get; set; } = _ => { };

        public new event Action? Created;

        public event Action? Frame;

        public event Action? Disabled;

        public event Action? Destroyed;

        protected override void OnCreated() => Say("created", Created);

        protected override void OnEnabled() => Say("enabled", null);

        protected override void OnStart() => Say("start", null);

        protected override void OnFrame() => Say("frame", Frame);

        protected override void OnLateFrame() => Say("late", null);

        protected override void OnDisabled() => Say("disabled", Disabled);

        protected override void OnDestroyed() => Say("destroyed", Destroyed);

        private void Say(string text, Action? also)
        {
            // Logged first, so that lines caused by the attached action come after the hook's own.
            Log(text);
            also?.Invoke();
        }
    }
}
