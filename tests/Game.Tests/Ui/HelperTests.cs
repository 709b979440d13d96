/*
 * Exercises small UI components one at a time on a bare stage, without a server or a player. Most
 * tests open a template written inline, let the stage run for some frames and compare positions,
 * colours or visibility. The animation listener and the tooltip panel need no template and are
 * added to fresh objects. Two private subclasses at the end supply the least that the abstract
 * tooltip classes ask for, so that calls and children can be counted.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Ui;

public sealed class HelperTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Followers_look_at_go_with_and_stop_short_of_their_target()
    {
        _stage.Open("""
            <template name="T">
              <object id="target" at="300 300"/><object id="upper" at="0 100"/><object id="lower" at="0 -100"/>
              <object id="eye"><component type="LookAt" _target="#target" _mainAxis="Y"/></object>
              <object id="shadow" at="0 -50"><component type="FollowTarget" _target="#target" _x="true"/></object>
              <object id="lift" at="20 0"><component type="VerticalPushPull" _driver="#target" _upperLimit="#upper" _lowerLimit="#lower"/></object>
            </template>
            """);
        // From the origin the target lies at 45 degrees to the upper right. The Y axis points up
        // at rest and has to turn clockwise to meet it, hence the minus.
        Assert.Equal(-45, _stage.Find<Transform>("eye").LocalEulerAngles.Z, 0.01f);
        // The shadow follows in x alone, so it takes 300 and keeps its own -50. The lift keeps its
        // x of 20 and would go to 300, but the upper limit holds it at 100.
        Assert.Equal((new Vector2(300, -50), new Vector2(20, 100)), (PlaceOf("shadow"), PlaceOf("lift")));

        Vector2 PlaceOf(string name) => Vector2.Round(_stage.Find<RectTransform>(name).AnchoredPosition);
    }

    [Fact]
    public void Content_exactly_at_the_turning_point_leaves_things_as_they_are()
    {
        var view = _stage.Open("""
            <template name="T">
              <object id="content"/><object id="above"/>
              <component type="VerticalHideShow" _scrollContent="#content"><_toShowAbove><item>#above</item></_toShowAbove></component>
            </template>
            """);
        // Zero comes three times with different results: hidden at the start, still shown after 5
        // and still hidden after -5. The order of the heights is therefore part of the test.
        float[] heights = [0, 5, 0, -5, 0];
        Assert.Equal([false, true, true, false, false], heights.Select(height =>
        {
            _stage.Find<RectTransform>("content").AnchoredPosition = new Vector2(0, height);
            _stage.Run();
            return view.Transform.Find("above")!.GameObject.Active;
        }).ToList());
    }

    [Fact]
    public void A_fade_takes_over_from_the_one_before_and_one_without_time_is_done_at_once()
    {
        _stage.Open("<template name='T'><picture id='it' isBlock='true'><component type='FadeInOut'/></picture></template>");
        var (fade, picture) = (_stage.Find<FadeInOut>("it"), _stage.Find<Picture>("it"));
        fade.FadeIn(2);
        _stage.Run(3, 0.1f);
        fade.FadeOut(1);
        _stage.Run(5, 0.1f);
        // Five steps of 0.1 are half of the one second, so the alpha is 0.5. That holds only if
        // the second fade begins at 0 and does not go on from where the first had got to.
        Assert.Equal(0.5f, picture.Color.A, 0.01f);
        // Three more seconds outlast both fades. Were the first still at work, it would pull the
        // alpha away from full black.
        _stage.Run(30, 0.1f);
        Assert.Equal(Color.Black, picture.Color);

        fade.FadeIn(0);
        Assert.Equal(0, picture.Color.A);
    }

    [Fact]
    public void Events_of_animations_are_sorted_by_their_text_and_reach_nobody_from_the_pool()
    {
        var (listener, heard) = (new GameObject().AddComponent<AnimationEventListener>(), new List<string>());
        listener.OnAnimationEnd += (_, _) => heard.Add("end");
        listener.OnAnimationNext += (_, _) => heard.Add("next");
        listener.OnAnimationLoop += (_, _) => heard.Add("loop");
        listener.OnAnimationEvent += (_, reached) => heard.Add(reached.Text);
        AnimationEvent[] events = [Event("A", 0.2f), Event("Loop", 0.5f), Event("A", 0.4f), Event("BuffNext", 1), Event("Destroy", 1)];
        Array.ForEach(events, ((IAnimationListener)listener).OnAnimationEvent);
        AnimationEventListener.OnPool(listener);
        // The same five events are sent again after the listener went to the pool. The list below
        // still has five entries, so none of these got through.
        Array.ForEach(events, listener.OnEvent);

        Assert.Equal(["A", "loop", "A", "next", "end"], heard);
        // "A" occurs at 0.2 and 0.4 and "Loop" at 0.5. The result of 0.1 shows that the later "A"
        // counts, as the first would give 0.3. A text that is missing gives -1.
        Assert.Equal(0.1f, AnimationEventUtil.TimeBetween2Events(events, "A", "Loop"), 0.001f);
        Assert.Equal(-1, AnimationEventUtil.TimeBetween2Events(events, "A", "C"));

        static AnimationEvent Event(string text, float time) => new(Time: time, Name: "OnEvent", Text: text);
    }

    [Fact]
    public void An_inspector_asks_once_for_each_tap_or_hold_and_not_at_all_when_it_is_empty()
    {
        _stage.Open("<template name='T'><touch id='it' size='200 200'/></template>");
        var inspector = _stage.Find<GameObject>("it").AddComponent<Inspector>();
        inspector.ReadyInspection("egg");
        // Switching off and on again would leave a second subscription if the first were not
        // dropped, and each gesture would then be recorded twice.
        inspector.Enabled = false;
        inspector.Enabled = true;
        _stage.Tap("it");
        _stage.Press("it", 0.4f);
        // From here on there is nothing to inspect, so the last tap must add no third entry.
        inspector.ResetInspector();
        _stage.Tap("it");
        Assert.Equal(["egg", "egg"], inspector.Asked);
    }

    [Fact]
    public void A_panel_that_is_filled_again_keeps_nothing_of_before()
    {
        var panel = new GameObject().AddComponent<Panel>();
        panel.SetPreviewPanel("egg");
        panel.SetPreviewPanel("fish");
        Assert.Equal((1, "fish"), (panel.Transform.Children.Count, panel.Transform.Children[0].GameObject.Name));
    }

    private sealed class Inspector : TooltipInspector<string>
    {
        public List<string> Asked { get; } = [];

        protected override bool TooltipOnClick => true;

        protected override bool TooltipOnHold => true;

        protected override void Inspect(string data) => Asked.Add(data);
    }

    private sealed class Panel : ToolTipPanel<string>
    {
        /// <summary>
        /// With no blocks of its own, the panel gets its content from SetupContent alone, which
        /// makes the child count meaningful.
        /// </summary>
        protected override List<ComponentBlockBase> InitializeComponentBlocks() => [];

        protected override IEnumerable<GameObject> SetupContent(string data) => [new GameObject(data, Transform)];
    }
}
