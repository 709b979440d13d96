/*
 * Checks how animations read from XML run on game objects: through Animator, which moves between
 * states by itself or by triggers, and through AnimationPlayer, which plays a named clip. Most
 * tests share the Turn animation and a root object with a child "dial" that its tracks move, and
 * step time by hand with TestStage.Run. A Listener on the root writes down the events and the
 * entering and leaving of "spin", so that their order can be compared. The last test checks
 * templates instead, against the needs that the TurnCount component below declares.
 */
namespace Kelvar.Engine.Tests;

public sealed class AnimatorTests : IDisposable
{
    /// <summary>
    /// The state "intro" starts the dial 50 higher and brings it back in 0.2 seconds, then gives
    /// way to "idle". The trigger "turn" leads to "spin" from whichever state is current, because
    /// its go stands outside the states. The event "Decrease" lies at 0.1, exactly at the end of
    /// "spin", which makes it the edge case for events that must not be lost.
    /// </summary>
    private const string Turn = """
        <animation>
          <trigger name="turn"/>
          <state name="intro" duration="0.2"><track on="dial" shift="0:0,50 0.2:0,0"/><go to="idle"/></state>
          <state name="idle"/>
          <state name="spin" duration="0.1">
            <track on="dial" rotation="0:0 0.1:90:Linear"/><event name="Decrease" at="0.1"/><go to="idle"/>
          </state>
          <go to="spin" when="turn"/>
        </animation>
        """;

    private readonly TestStage _test = new();
    private readonly GameObject _root = new("turn count");
    private readonly GameObject _dial;
    private readonly Listener _listener;

    public AnimatorTests()
    {
        _dial = new GameObject("dial", _root.Transform);
        // The shifts are added to this resting place: with 50 from "intro" the Y is 70, and 20
        // once it is over.
        _dial.Transform.AnchoredPosition = new(10, 20);
        _listener = _root.AddComponent<Listener>();
        // Limits the hook to "spin", so the comings and goings of "intro" and "idle" don't appear
        // in Heard.
        _listener.State = "spin";
    }

    public void Dispose() => _test.Dispose();

    [Fact]
    public void The_first_state_is_current_at_once_and_again_after_each_showing()
    {
        var animator = AddAnimator();
        Assert.Equal("intro", animator.Timeline.GetState().Name);
        // No frame has run yet, so the first pose must be applied as the controller is set;
        // otherwise the dial would be seen at 20 for a moment.
        Assert.Equal(70, _dial.Transform.AnchoredPosition.Y);

        _test.Run(20);
        Assert.Equal("idle", animator.Timeline.GetState().Name);
        Assert.Equal(20, _dial.Transform.AnchoredPosition.Y);

        _root.Active = false;
        _root.Active = true;
        Assert.Equal("intro", animator.Timeline.GetState().Name);

        _test.Run(20);
        // With KeepState the same hiding and showing must leave "idle" in place, where it went
        // back to "intro" above.
        animator.KeepState = true;
        _root.Active = false;
        _root.Active = true;
        Assert.Equal("idle", animator.Timeline.GetState().Name);
    }

    [Fact]
    public void What_an_earlier_component_sets_as_the_object_is_shown_again_is_played()
    {
        // Must come before the animator: the greeter is then enabled first and sets the trigger
        // while the animator is still about to start again. That start must not throw the trigger
        // away.
        _root.AddComponent<Greeter>();
        var animator = AddAnimator();
        _root.Active = false;
        _root.Active = true;
        _test.Run(2);
        Assert.Equal("spin", animator.Timeline.GetState().Name);
    }

    [Fact]
    public void A_short_motion_is_seen_although_the_first_frames_take_long()
    {
        var (animator, hasty) = (AddAnimator(), new GameObject("hasty").AddComponent<Animator>());
        // Tracks find their part by name below the animator, so the second one needs a "dial" of
        // its own.
        new GameObject("dial", hasty.Transform);
        (animator.BeginsSteadily, hasty.Controller) = (true, animator.Controller);
        // Three frames of 0.1 make 0.3 seconds, more than the 0.2 of "intro". The hasty one is
        // through with it, while the one that begins steadily still shows it.
        _test.Run(frames: 3, seconds: 0.1f);
        Assert.Equal(("intro", "idle"), (animator.Timeline.GetState().Name, hasty.Timeline.GetState().Name));

        // So it is when it changes to another state later.
        _test.Run(20);
        animator.SetTrigger("turn");
        hasty.SetTrigger("turn");
        _test.Run(frames: 1);
        // This one frame is as long as the whole of "spin", so without the steady beginning the
        // state would be over before it was seen.
        _test.Run(frames: 1, seconds: 0.1f);
        Assert.Equal(("spin", "idle"), (animator.Timeline.GetState().Name, hasty.Timeline.GetState().Name));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void An_object_without_a_drawing_fades_with_all_that_is_below_it(bool takesTouches)
    {
        if (takesTouches)
        {
            // Takes touches but draws nothing, so it must not be taken for a drawing that could be
            // faded itself.
            _dial.AddComponent<NonDrawingGraphic>();
        }

        var picture = new GameObject("hand", _dial.Transform).AddComponent<Picture>();
        _root.AddComponent<Animator>().Controller = AnimationReader.Read(
            """<animation><state name="fade" duration="0.2"><track on="dial" opacity="0:0 0.2:1:Linear"/></state></animation>""", "fade.xml");
        _test.Run(1);
        // The test adds no CanvasGroup, so finding one shows that the animation fades the dial
        // through a group. The picture's own colour stays as it was.
        Assert.InRange(_dial.GetComponent<CanvasGroup>()!.Alpha, 0, 0.5f);
        Assert.Equal(1, picture.Color.A);
    }

    [Fact]
    public void A_routine_that_waits_for_a_state_sees_it_and_its_events()
    {
        var animator = AddAnimator();
        _test.Run(20);
        var steps = new List<string>();
        animator.StartRoutine(Turn());
        _test.Run(20);

        Assert.Equal(["entered", "ended"], steps);
        Assert.Equal(["in", "Decrease", "out"], _listener.Heard);

        // Inside this test the name means the routine, not the XML constant; AddAnimator still
        // reads the constant.
        System.Collections.IEnumerator Turn()
        {
            animator.SetTrigger("turn");
            yield return animator.WaitForState("spin");
            steps.Add("entered");
            yield return animator.WaitForStateEnd("spin");
            steps.Add("ended");
        }
    }

    [Fact]
    public void A_hidden_object_leaves_its_state_so_that_held_sounds_end()
    {
        AddAnimator().Play("spin");
        _root.Active = false;
        _root.Destroy();
        _test.Run();
        // The state is left once, on hiding, and destroying the object adds no second "out".
        // "Decrease" is missing because no frame ran while "spin" was current.
        Assert.Equal(["in", "out"], _listener.Heard);
    }

    [Fact]
    public void A_clip_plays_once_when_told_to_and_keeps_its_end()
    {
        var player = _root.AddComponent<AnimationPlayer>();
        player.PlayAutomatically = false;
        player.Animation = AnimationReader.Read(Turn, "turn.xml");
        player.AddClip("again", player.Animation);
        _test.Run(20);
        Assert.False(player.IsPlaying);

        player.Play("spin");
        Assert.True(player.IsPlayingClip("spin"));
        _test.Run(20);
        Assert.False(player.IsPlaying);
        Assert.Equal(1, player.NormalizedTime);
        Assert.Equal(90, _dial.Transform.LocalEulerAngles.Z, 0.1f);
        // The player reports events but neither "in" nor "out", which come from an Animator's
        // states.
        Assert.Equal(["Decrease"], _listener.Heard);

        player.SkipToEnd("spin");
        _test.Run(20);
        // Skipping to the end passes 0.1 without raising "Decrease" a second time.
        Assert.Equal(["Decrease"], _listener.Heard);
        player.Play("again");
        // The clip "again" stands for the whole animation, so it begins with "intro" and its shift
        // of 50.
        Assert.Equal(70, _dial.Transform.AnchoredPosition.Y);
    }

    [Fact]
    public void What_follows_the_clock_has_lived_on_while_it_was_hidden()
    {
        var player = _root.AddComponent<AnimationPlayer>();
        player.FollowsClock = true;
        player.Animation = AnimationReader.Read("""<animation><state name="life" duration="100" loop="true"><track on="dial" rotation="0:0 100:100:Linear"/></state></animation>""", "life.xml");
        _root.Active = false;
        _root.Active = true;
        var before = player.NormalizedTime;

        _root.Active = false;
        _test.Run(frames: 30, seconds: 1);
        _root.Active = true;

        // 30 of 100 seconds are 0.3 of the loop. Adding 1 before the remainder covers a loop that
        // began anew meanwhile: from 0.9 to 0.2 is -0.7, which becomes 0.3.
        Assert.Equal(0.3f, (player.NormalizedTime - before + 1) % 1, 0.01f);
    }

    [Theory]
    [InlineData("dial", "\"Landed\"")]
    [InlineData("dail", "\"Landed\"", "\"dial\" with the value \"shift\"", "\"dial\" with the value \"rotation\"")]
    public void A_template_names_its_animation_and_the_check_knows_what_each_needs_of_the_other(string part, params string[] missing)
    {
        var template = $"""
            <template name="TurnCount" size="200 200">
              <object id="count"><component type="Animator" controller="turn"/><object id="{part}"/></object>
              <component type="TurnCount" _turns="#count"/>
            </template>
            """;
        AssetLibrary.Add(name => name == "turn" ? AnimationReader.Read(Turn, "turn.xml") : null);

        var problems = Templates.Check(TemplateFiles.FromTexts(("TurnCount", template)));
        // Comes first because Zip stops at the shorter list and would let a surplus or missing
        // problem pass. With the part misspelt as "dail", both tracks on "dial" lose their target,
        // which makes three with "Landed".
        Assert.Equal(missing.Length, problems.Count);
        Assert.All(missing.Zip(problems), pair => Assert.Contains(pair.First, pair.Second.What));
    }

    private Animator AddAnimator()
    {
        var animator = _root.AddComponent<Animator>();
        animator.Controller = AnimationReader.Read(Turn, "turn.xml");
        return animator;
    }

    private sealed class Greeter : Component
    {
        /// <summary>
        /// There is no animator yet when the greeter is added, hence the null check.
        /// </summary>
        protected override void OnEnabled() => GameObject.GetComponent<Animator>()?.SetTrigger("turn");
    }

    private sealed class Listener : StateHook, IAnimationListener
    {
        public List<string> Heard { get; } = [];

        public void OnAnimationEvent(AnimationEvent reached) => Heard.Add(reached.Name);

        protected override void OnStateEntered(Animator animator, StateInfo state) => Heard.Add("in");

        protected override void OnStateLeft(Animator animator, StateInfo state) => Heard.Add("out");
    }
}

/// <summary>Shows the turns that are left.</summary>
public sealed partial class TurnCount : Component
{
    /// <summary>
    /// "Landed" is named although the Turn animation has no such event; this is the problem that
    /// the template check must find in both of its cases.
    /// </summary>
    [Authored, AnimationNeeds(Parameters = ["turn"], States = ["spin"], Events = ["Decrease", "Landed"])]
    private Animator _turns;

    public void OnTurn() => _turns.SetTrigger("turn");
}
