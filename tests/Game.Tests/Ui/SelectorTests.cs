/*
 * Plays taps, long presses, drags and the wheel on three controls: a button that can be held, a
 * selector and a row of pages. Their events are written to a shared log, whose order and length
 * show what was reported and what was not.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Ui;

public sealed class SelectorTests : IDisposable
{
    private readonly TestStage _stage = new();
    private readonly List<string> _log = [];

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_long_press_is_told_while_it_lasts_and_gives_no_click()
    {
        _stage.Open("<template name='T'><touch id='it' size='200 200'><component type='UIHoldableButton'/></touch></template>");
        var button = _stage.Find<UIHoldableButton>("it");
        button.Click.AddListener(() => _log.Add("tap"));
        button.OnHoldEnterEvent += () => _log.Add("held");
        button.OnHoldExitEvent += () => _log.Add("let go");

        _stage.Tap("it");
        _stage.Press("it", 0.3f);
        Assert.Equal(["tap", "held", "let go"], _log);

        // Nobody lets go this time. After the reset the button must fall idle and stay silent for
        // 30 frames, though the finger is still down, so the log keeps its three entries.
        _stage.Hands.PressButton();
        _stage.Run(2);
        Assert.Equal(UIHoldableButton.InteractiveState.Pressed, button.CurrentState);
        button.ResetInteraction();
        _stage.Run(30);
        Assert.Equal((3, UIHoldableButton.InteractiveState.Idle), (_log.Count, button.CurrentState));
    }

    [Fact]
    public void Choices_go_round_both_ways()
    {
        _stage.Open("""
            <template name="T"><use id="it" template="Selector"><_choices><item id="a"/><item id="b"/><item id="c"/></_choices></use></template>
            """);
        _stage.Find<SelectFromList>("it").OnSelectionChanged += choice => _log.Add(choice.Id);

        // From a, one step back wraps round to c, the next step forward wraps to a again, and the
        // last one gives b.
        _stage.Tap("previous");
        _stage.Tap("next");
        _stage.Tap("next");
        Assert.Equal(["c", "a", "b"], _log);
    }

    [Fact]
    public void Pages_turn_by_swipes_unless_they_are_locked()
    {
        _stage.Open("""
            <template name="T"><touch id="it" size="400 200"><component type="UIScrollable"/><row anchor="left">
              <picture size="400 200"/><picture size="400 200"/><picture size="400 200"/></row></touch></template>
            """);
        var pages = _stage.Find<UIScrollable>("it");
        pages.EventBus.OnSelectedIndexChange.Connect(index => _log.Add($"{index}"));

        _stage.Drag("it", new Vector2(-300, 0));
        _stage.Run(30);
        // Three pages leave two steps between the first and the last, so page 1 stands at 1/2.
        Assert.Equal((1, 0.5f), (pages.SelectedIndex, pages.HorizontalNormalizedPosition));

        pages.SetCanScroll(false);
        _stage.Drag("it", new Vector2(-300, 0));
        _stage.Hands.TurnWheel(new Vector2(0, -1));
        _stage.Run(30);
        Assert.Equal((1, 0.5f), (pages.SelectedIndex, pages.HorizontalNormalizedPosition));

        // The lock holds off the player's gestures but not a jump by code. That jump is not
        // reported either, which is why the log ends with the single swipe.
        pages.SnapToIndex(2);
        Assert.Equal(1, pages.HorizontalNormalizedPosition);
        pages.SetCanScroll(true);
        _stage.Drag("it", new Vector2(-300, 0));
        Assert.Equal(["1"], _log);
    }
}
