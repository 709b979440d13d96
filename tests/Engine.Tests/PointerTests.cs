/*
 * Checks which object hears of a press, a click or a drag, and in which order. Add places square
 * probes on a canvas, and they write what they are told into one shared log, so a test can compare
 * the order across objects. Drag feeds the stage's input directly with a frame for each step,
 * while DoubleClick and some tests go through the Hands of the TestStage. Probes added later lie
 * in front of earlier ones, unless they have another parent.
 */
using System.Numerics;

namespace Kelvar.Engine.Tests;

public sealed class PointerTests : IDisposable
{
    private readonly TestStage _test = new();
    /// <summary>
    /// Has to stand below the TestStage: initialisers run in this order, and the canvas is never
    /// handed to the stage, which must already be there to find it.
    /// </summary>
    private readonly Transform _canvas = new GameObject("canvas").AddComponent<Canvas>().Transform;
    private readonly List<string> _log = [];

    public void Dispose() => _test.Dispose();

    [Fact]
    public void On_release_the_click_comes_before_the_end_of_the_drag()
    {
        Add("tile", new Vector2(0, 0), 200, takesDrags: true);

        Drag(new Vector2(0, 0), new Vector2(40, 0));

        // The pointer ends at 40, still on the tile that reaches to 100. As the tile itself takes
        // the drag, it keeps the press and gets its click, before the drag ends.
        Assert.Equal(["enter tile", "down tile", "may drag tile", "begin tile 40", "drag tile 40", "up tile", "click tile", "end tile 40"], _log);
    }

    [Fact]
    public void Others_are_entered_while_one_holds_the_press()
    {
        Add("left", new Vector2(-200, 0), 200, takesDrags: true);
        Add("right", new Vector2(200, 0), 200, takesDrags: true);

        // Left covers -300 to -100 and right 100 to 300. The press began on left and ends
        // elsewhere, so neither gets a click.
        Drag(new Vector2(-200, 0), new Vector2(200, 0));

        Assert.Contains("enter right", _log);
        Assert.DoesNotContain("click left", _log);
        Assert.DoesNotContain("down right", _log);
    }

    [Fact]
    public void A_drag_from_above_takes_the_press_over()
    {
        var list = Add("list", Vector2.Zero, 600, takesDrags: true);
        Add("card", Vector2.Zero, 100, takesDrags: false, list.Transform);

        Drag(Vector2.Zero, new Vector2(0, 20));

        // The card takes no drags, so the list above it in the tree does. When the drag begins,
        // the card is told "up" without a click, although the pointer is still on it. The zeros
        // are the sideways movement of a drag that goes straight up.
        Assert.Equal(
            ["enter card", "enter list", "down card", "may drag list", "up card", "begin list 0", "drag list 0", "end list 0"], _log);
    }

    [Fact]
    public void A_small_tremble_is_still_a_click()
    {
        var list = Add("list", Vector2.Zero, 600, takesDrags: true);
        Add("card", Vector2.Zero, 100, takesDrags: false, list.Transform);

        // About 7 units of way are too few for a drag; the 20 of the test above are enough.
        Drag(Vector2.Zero, new Vector2(5, 5));

        Assert.Contains("click card", _log);
    }

    [Fact]
    public void The_second_half_of_a_double_click_is_not_for_what_the_first_has_brought_up()
    {
        Add("room", Vector2.Zero, 400, takesDrags: false);
        var door = Add("door", Vector2.Zero, 400, takesDrags: false);
        // The click is logged before this runs, so it counts itself: the door stays after its
        // first click and goes off with the second. From the third on, each click closes it at
        // once.
        door.Clicked = () => door.GameObject.Active = _log.Count(line => line == "click door") < 2;

        DoubleClick();
        Assert.Equal(["click door", "click door"], Clicks);

        door.GameObject.Active = true;
        DoubleClick();
        // The door closed with the first half, and the second half fell on the room behind it. The
        // room must not hear of it, so only one line is added.
        Assert.Equal(["click door", "click door", "click door"], Clicks);

        // After a pause the next click is a new one, and the room gets both halves.
        _test.Run(seconds: 0.5f);
        DoubleClick();
        Assert.Equal(["click room", "click room"], Clicks.Skip(3));
    }

    [Fact]
    public void A_double_click_is_one_also_when_a_slow_frame_has_held_its_second_half_up()
    {
        Add("room", Vector2.Zero, 400, takesDrags: false);
        var door = Add("door", Vector2.Zero, 400, takesDrags: false);
        door.Clicked = () => door.GameObject.Active = false;

        // Half a second passes after the first click, yet the second still belongs to it and must
        // not reach the room.
        DoubleClick(secondsOfFrame: 0.5f);

        Assert.Equal(["click door"], Clicks);
    }

    [Fact]
    public void Two_clicks_that_a_slow_frame_has_held_up_both_count()
    {
        foreach (var (name, x) in new[] { ("left", -200), ("right", 200) })
        {
            Add(name, new Vector2(x, 0), 200, takesDrags: false);
            // Both clicks are queued, each with its place, before a single frame runs. They must
            // be told apart by where they fell, although they arrive together.
            _test.Hands.MoveTo(new Vector2(x, 0));
            _test.Hands.PressButton();
            _test.Hands.ReleaseButton();
        }

        _test.Run();

        Assert.Equal(["click left", "click right"], Clicks);
    }

    [Fact]
    public void Only_what_is_seen_can_be_touched_and_everything_there_is_listed_front_to_back()
    {
        Add("behind", Vector2.Zero, 400, takesDrags: false);
        Add("hidden", Vector2.Zero, 400, takesDrags: false).GameObject.Active = false;
        Add("through", Vector2.Zero, 400, takesDrags: false).CatchesPointer = false;
        Add("front", Vector2.Zero, 100, takesDrags: false);
        var found = new List<GameObject>();

        _test.Stage.Pointer.FindAt(new Vector2(10, 10), found);
        Assert.Equal(["front", "behind"], found.Select(item => item.Name));

        // 150 lies outside front, which reaches to 50, and inside behind, which reaches to 200.
        // The list is used again, so FindAt must drop what it held.
        _test.Stage.Pointer.FindAt(new Vector2(150, 10), found);
        Assert.Equal(["behind"], found.Select(item => item.Name));
    }

    [Fact]
    public void A_thing_of_a_scene_can_be_tapped_where_its_camera_shows_it()
    {
        new GameObject("camera").AddComponent<Camera>().Perspective = true;
        var dragon = Add("dragon", Vector2.Zero, 10, takesDrags: false);
        // Moved out of the canvas before it gets its place, so that the place is one in the scene.
        dragon.Transform.SetParent(null);
        dragon.Transform.LocalPosition = new Vector3(0, 30, 60);
        var found = new List<GameObject>();

        // The dragon stands 30 high and 60 deep but is found at 880 on the stage: the point has to
        // go through the camera's perspective.
        _test.Stage.Pointer.FindAt(new Vector2(0, 880), found);
        Assert.Equal(["dragon"], found.Select(item => item.Name));

        _test.Stage.Pointer.FindAt(new Vector2(0, 700), found);
        Assert.Empty(found);
    }

    /// <summary>
    /// Evaluated anew at each use, so it includes clicks logged since the last look.
    /// </summary>
    private IEnumerable<string> Clicks => _log.Where(line => line.StartsWith("click", StringComparison.Ordinal));

    /// <param name="secondsOfFrame">What a click brings up may take a while to be drawn.</param>
    private void DoubleClick(float secondsOfFrame = 0.05f)
    {
        for (var i = 0; i < 2; i++)
        {
            // The second press lands 1 unit aside, as a hand is not quite still.
            _test.Hands.MoveTo(new Vector2(i, 0));
            _test.Hands.PressButton();
            _test.Run(frames: 4);
            _test.Hands.ReleaseButton();
            _test.Hands.GoUnheard();
            _test.Run(seconds: secondsOfFrame);
        }
    }

    private void Drag(Vector2 from, Vector2 to)
    {
        var input = _test.Stage.Input;
        input.MovePointer(from);
        input.PressPointer();
        // A frame after each step lets press, movement and release be handled one by one, which
        // the expected logs count on.
        _test.Run();
        input.MovePointer(to);
        _test.Run();
        input.ReleasePointer();
        _test.Run();
    }

    private Probe Add(string name, Vector2 at, float size, bool takesDrags, Transform? parent = null)
    {
        var node = new GameObject(name, parent ?? _canvas);
        // The type decides who can be dragged: a plain Probe lacks the drag interfaces, so a drag
        // that begins on it goes to a parent that has them.
        Probe probe = takesDrags ? node.AddComponent<DragProbe>() : node.AddComponent<Probe>();
        probe.Log = _log;
        (probe.Transform.AnchoredPosition, probe.Transform.SizeDelta) = (at, new Vector2(size));
        return probe;
    }

    /// <summary>
    /// A Graphic, so that the pointer can hit it, though it draws nothing.
    /// </summary>
    private class Probe : Graphic, IPointerEnterHandler, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler
    {
        public List<string> Log { get; set; } = [];

        public Action? Clicked { get; set; }

        public override void Draw(Painter painter)
        {
        }

        public void OnPointerEnter(PointerEvent pointer) => Say("enter");

        public void OnPointerDown(PointerEvent pointer) => Say("down");

        public void OnPointerUp(PointerEvent pointer) => Say("up");

        public void OnPointerClick(PointerEvent pointer)
        {
            Say("click");
            // Comes after the log line, since an attached action may count the clicks so far, this
            // one included.
            Clicked?.Invoke();
        }

        protected void Say(string what, string more = "") => Log.Add($"{what} {GameObject.Name}{more}");
    }

    private sealed class DragProbe : Probe, IPotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
    {
        public void OnPotentialDrag(PointerEvent pointer) => Say("may drag");

        public void OnBeginDrag(PointerEvent pointer) => Say("begin", $" {pointer.Delta.X}");

        public void OnDrag(PointerEvent pointer) => Say("drag", $" {pointer.Delta.X}");

        public void OnEndDrag(PointerEvent pointer) => Say("end", $" {pointer.Delta.X}");
    }
}
