/*
 * Checks the timeline that plays animations read from XML: its events, transitions, layers and
 * waits, and the messages for faulty files. Play reads a snippet, binds a Timeline to the puppet
 * and notes the events it raises in _heard. The tests then move time by hand through Update, and
 * look at the state, the parameters or the puppet's values. The wait test instead moves the shared
 * FrameTime with a fake clock. xUnit makes a new instance for each test case, so _heard and
 * _puppet start empty.
 */
using System.Numerics;
using Microsoft.Extensions.Time.Testing;

namespace Kelvar.Engine.Tests;

public sealed class TimelineTests
{
    private readonly List<string> _heard = [];
    private readonly Puppet _puppet = new();

    [Fact]
    public void Events_fire_in_order_once_a_round_however_long_the_frame()
    {
        // The events are written out of order on purpose: they must fire by time, not by their
        // place in the file.
        var timeline = Play("""
            <state name="spin" duration="1" loop="true">
              <event name="start" at="0"/><event name="late" at="1"/><event name="middle" at="0.5"/>
            </state>
            """);

        timeline.Update(0.5f);
        // Goes from 0.5 to 2.1 in one step. On the way lie the ends at 1 and 2, the middle at 1.5
        // and two new starts, and none may be lost. The normalized time keeps counting whole
        // rounds, so it is 2.1 and not 0.1.
        timeline.Update(1.6f);

        Assert.Equal(["start", "middle", "late", "start", "middle", "late", "start"], _heard);
        Assert.Equal(2.1f, timeline.GetState().NormalizedTime, 0.001f);
    }

    /// <summary>
    /// An event exactly at the starting point still fires, as 0.25 shows, but a start at 1 also
    /// skips the event at 1.
    /// </summary>
    [Theory]
    [InlineData(0f, "first last")]
    [InlineData(0.25f, "first last")]
    [InlineData(0.3f, "last")]
    [InlineData(1f, "")]
    public void A_start_in_the_middle_skips_the_events_before_it_and_a_jump_to_the_end_skips_all(float from, string expected)
    {
        var timeline = Play("""<state name="show" duration="1"><event name="first" at="0.25"/><event name="last" at="1"/></state>""");

        timeline.Play("show", normalizedTime: from);
        timeline.Update(5);
        // The second update shows that a finished state without a loop fires nothing again and
        // that its time stays at 1.
        timeline.Update(5);

        Assert.Equal(expected, string.Join(' ', _heard));
        Assert.Equal(1, timeline.GetState().NormalizedTime);
    }

    [Fact]
    public void A_handler_may_replay_the_same_state_from_inside_its_event()
    {
        var timeline = Play("""<state name="loop" duration="0.1"><event name="Loop" at="0.1"/></state>""");
        timeline.EventReached += _ => timeline.Play("loop");

        // Ten seconds would hold a hundred rounds of 0.1, yet the event is heard once. The replay
        // begins afresh and does not use up the rest of the frame, or a handler like this could
        // keep a single update going for a long time.
        timeline.Update(10);
        Assert.Equal(["Loop"], _heard);
        timeline.Update(10);
        Assert.Equal(["Loop", "Loop"], _heard);
    }

    [Fact]
    public void A_short_state_is_seen_for_a_frame_and_its_visit_counted()
    {
        // The last "go" stands outside the states and still leads from idle to spin. The one
        // inside spin has no condition and is taken when the state has run out.
        var timeline = Play("""
            <trigger name="turn"/>
            <state name="idle"/>
            <state name="spin" duration="0.01"><event name="Decrease" at="0.01"/><go to="idle"/></state>
            <go to="spin" when="turn"/>
            """);
        var entered = new WaitForStateEntered(timeline, "spin");

        timeline.SetParameter("turn", 1);
        // The frame is ten times as long as spin lasts, but spin is still the state at its end, so
        // that it can be drawn once. Taking the transition has also set the trigger back to 0.
        timeline.Update(0.1f);
        Assert.Equal("spin", timeline.GetState().Name);
        Assert.Equal(0, timeline.GetParameter("turn"));
        timeline.Update(0.1f);
        Assert.Equal("idle", timeline.GetState().Name);
        Assert.Equal(["Decrease"], _heard);
        // Asked only now, when spin has already gone: the wait must notice a visit that it did not
        // see itself.
        Assert.False(entered.KeepWaiting);

        timeline.Play("spin");
        // A state started by Play gets its one frame as well, not only one reached by a
        // transition.
        timeline.Update(0.1f);
        Assert.Equal("spin", timeline.GetState().Name);
    }

    [Fact]
    public void Triggers_stay_set_until_a_transition_uses_them_or_they_are_reset()
    {
        // Both conditions in "go level&gt;1" must hold. While level is 0 the trigger alone leads
        // nowhere, and it must not be used up by the failed try.
        var timeline = Play("""
            <trigger name="go"/><integer name="level"/>
            <state name="a" duration="1"><go to="b"/></state>
            <state name="b"><go to="c" when="go level&gt;1"/></state>
            <state name="c"/>
            """);

        timeline.SetParameter("go", 1);
        timeline.Update(1);
        timeline.Update(0);
        Assert.Equal("b", timeline.GetState().Name);
        Assert.Equal(1, timeline.GetParameter("go"));
        timeline.SetParameter("level", 2);
        // An update of 0 lets no time pass but still checks the transitions.
        timeline.Update(0);
        Assert.Equal("c", timeline.GetState().Name);

        timeline.SetParameter("go", 1);
        // Goes back to the first state and clears the trigger, which would otherwise still be set.
        timeline.Rebind();
        Assert.Equal("a", timeline.GetState().Name);
        Assert.Equal(0, timeline.GetParameter("go"));
    }

    [Fact]
    public void Layers_add_up_and_values_rest_where_nothing_moves_them()
    {
        // Must come before Play, since this is the value that the head has to return to once no
        // track moves it.
        _puppet["head.rotation"].Value = new Vector4(5);
        var timeline = Play("""
            <float name="finger"/>
            <state name="nod" duration="1"><track on="head" rotation="0:5 1:25:Linear"/><go to="rest" blend="1"/></state>
            <state name="rest"/>
            <layer name="Petting" additive="true">
              <state name="follow"><track on="head" by="finger" rotation="0:5 1:15:Linear"/></state>
            </layer>
            """);

        // Halfway from 5 to 25 is 15. The finger is at 0, so the additive layer adds nothing yet.
        timeline.Update(0.5f);
        Assert.Equal(15, _puppet["head.rotation"].Value.X, 0.01f);
        timeline.SetParameter("finger", 0.5f);
        // The parameter drives this track instead of time: at 0.5 it stands at 10, which is 5
        // above its start, and 15 + 5 = 20.
        timeline.Update(0);
        Assert.Equal(20, _puppet["head.rotation"].Value.X, 0.01f);

        timeline.SetParameter("finger", 0);
        timeline.Update(0.5f);
        // The nod ended with the update before; this one covers the blend of 1 second into rest,
        // which has no track, so the value is back at 5.
        timeline.Update(1);
        Assert.Equal(5, _puppet["head.rotation"].Value.X, 0.01f);
    }

    [Fact]
    public void Every_wait_ends()
    {
        var clock = new FakeTimeProvider();
        FrameTime.Start(clock);
        var timeline = Play("""<state name="idle" duration="1"/><state name="never"/>""");
        var ended = new WaitForStateEnded(timeline, "never");
        var entered = new WaitForStateEntered(timeline, "never");
        var heard = new WaitForAnimationEvent(timeline);
        // A state that is not playing counts as ended, so this wait is over at once.
        Assert.False(ended.KeepWaiting);
        Assert.True(entered.KeepWaiting);

        // 110 frames of 0.1 seconds make 11 seconds. The timeline is never updated, so the two
        // waits can end only by giving up after a time.
        for (var i = 0; i < 110; i++)
        {
            clock.Advance(TimeSpan.FromSeconds(0.1));
            FrameTime.BeginFrame();
        }

        Assert.False(entered.KeepWaiting);
        Assert.False(heard.KeepWaiting);
    }

    [Fact]
    public void A_running_animation_allocates_nothing()
    {
        // Without the listener, because the growing list of heard names would count as allocations
        // of the animation.
        var timeline = Play("""
            <state name="a" duration="0.1"><track on="head" rotation="0:0 0.1:9"/><event name="x" at="0.05"/><go to="b" blend="0.05"/></state>
            <state name="b" duration="0.1"><track place="0:0,0 0.1:9,2" tint="0:#FFFFFF 0.1:#102030"/><go to="a"/></state>
            """, listen: false);
        // Some 3 seconds, or about 16 rounds through both states, let anything that is allocated
        // once be allocated before the count.
        Run(200);

        var before = GC.GetAllocatedBytesForCurrentThread();
        Run(1000);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                timeline.Update(0.016f);
            }
        }
    }

    [Theory]
    [InlineData("<state name='a'/>\n<go to='b' when='x'/>", 3, "\"b\"")]
    [InlineData("<state name='a'>\n<go to='a' when='x'/></state>", 3, "\"x\"")]
    [InlineData("<state name='a'>\n<track on='head' rotation='0:0 1:up'/></state>", 3, "rotation")]
    [InlineData("<state name='a'>\n<track on='head' rotation='0:0 1:2:Soft'/></state>", 3, "OutBack")]
    [InlineData("\n<state name='a' duration='1'><event name='x' at='2'/></state>", 3, "2")]
    [InlineData("<state name='a'/><state name='a'/>", 2, "twice")]
    [InlineData("<state name='a'>\n<track on='head' rotaton='0:0 1:2'/></state>", 3, "rotaton")]
    [InlineData("<state name='a' lop='true'/>", 2, "lop")]
    [InlineData("<state name='a'>", 2, "state")]
    public void A_faulty_file_is_told_by_name_and_line(string content, int line, string part)
    {
        var error = Assert.Throws<UserErrorException>(() => AnimationReader.Read($"<animation>\n{content}</animation>", "turn.xml"));
        Assert.StartsWith($"turn.xml:{line}: ", error.Message);
        Assert.Contains(part, error.Message);
    }

    [Fact]
    public void Missing_names_are_found()
    {
        // The name "turn" in the messages comes from the file name without its ending. It is also
        // the name of the missing parameter, so the first message has it twice.
        var controller = AnimationReader.Read("""<animation><state name="a"><event name="x"/></state></animation>""", "turn.xml");
        var needs = new AnimationNeedsAttribute { States = ["a", "b"], Events = ["x"], Parameters = ["turn"] };
        Assert.Equal(
            ["The animation \"turn\" needs the parameter \"turn\".", "The animation \"turn\" needs the state \"b\"."],
            needs.FindFaults(controller));
    }

    /// <summary>
    /// Its listener is added first, so an event is already noted when a handler added by a test
    /// runs.
    /// </summary>
    private Timeline Play(string content, bool listen = true)
    {
        var timeline = new Timeline(AnimationReader.Read($"<animation>{content}</animation>", "test.xml"), _puppet);
        if (listen)
        {
            timeline.EventReached += reached => _heard.Add(reached.Name);
        }

        return timeline;
    }

    private sealed class Puppet : IAnimated
    {
        private readonly Dictionary<string, Number> _values = [];

        /// <summary>
        /// Makes a value when it is first asked for and keeps it, so the timeline and the test hold
        /// the same object. No part is ever missing, and a misspelt name would give a fresh zero
        /// instead of an error.
        /// </summary>
        public Number this[string name] => _values.TryGetValue(name, out var value) ? value : _values[name] = new Number();

        public AnimatedValue FindValue(string part, string property, IReadOnlyList<string> choices) => this[$"{part}.{property}"];
    }

    private sealed class Number : AnimatedValue
    {
        public override Vector4 Value { get; set; }
    }
}
