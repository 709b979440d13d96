/*
 * Tests small widgets that need little around them: a popup button, a text with variables, a
 * listener for animator states, a hopping picture and a text caret. Each test opens a template, by
 * name or as inline markup, on the stage of a TestNavigation, acts on it by taps, keys or frames,
 * and reads the result from the components. Disposing of the navigation also asserts that no error
 * was logged, so a test can fail there after its own asserts have passed.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar.Game.Tests.Ui;

public sealed class SmallWidgetTests : IDisposable
{
    private readonly TestNavigation _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_colour_wheel_opens_by_its_button_and_closes_by_the_back_key()
    {
        _game.Stage.Open("ColorWheelButton");
        _game.Stage.Tap("wheel");
        _game.Settle();
        var texts = _game.Model.PopupRoot!.GetComponentsInChildren<Label>().Select(label => label.Text);
        Assert.Contains(LocalizationManager.GetLocalizedValue("color_wheel_title"), texts);

        _game.Stage.Run(frames: 60);
        _game.Stage.Press(Key.Back);
        _game.Settle();
        // The popup counts as closed when no view of its kind is left under the popup root, so the
        // closing has to be settled first.
        Assert.Empty(_game.Model.PopupRoot.GetComponentsInChildren<GenericPopupView>());
    }

    [Fact]
    public void A_rich_text_fills_in_keys_and_variables()
    {
        // The text joins a localization key and a variable. The label starts out plain and must
        // end up not plain, as the variable brings in sprite markup.
        _game.Stage.Open("<template name='T'><label id='it' plain='true'><component type='RichLocalizedText' _text='loc:card_full ${amount}'/></label></template>");
        _game.Stage.Find<RichLocalizedText>("it").SetVariable("amount", "<sprite=3>12");
        var label = _game.Stage.Find<Label>("it");
        Assert.Equal((LocalizationManager.GetLocalizedValue("card_full") + " <sprite=3>12", false), (label.Text, label.Plain));
    }

    [Fact]
    public void A_state_tells_the_listener_beside_it_when_it_begins_and_ends()
    {
        // All three components sit on one object: the animator plays, DispatchStateEvents names
        // the state to report, and the listener raises the event.
        _game.Stage.Open("""
            <template name="T"><object id="it">
              <component type="Animator" controller="ui/popup"/><component type="StateMachineBehaviourEventListener"/><component type="DispatchStateEvents" state="popup_out"/>
            </object></template>
            """);
        var heard = new List<string>();
        _game.Stage.Find<StateMachineBehaviourEventListener>("it").OnStateMachineBehaviourEvent += (_, what, state) => heard.Add($"{what} {state}");
        // Playing popup_in is what ends popup_out. Its own beginning goes unheard, because
        // DispatchStateEvents names popup_out alone.
        foreach (var state in new[] { "popup_out", "popup_in" })
        {
            _game.Stage.Find<Animator>("it").Play(state);
            _game.Stage.Run(2);
        }

        Assert.Equal(["Enter popup_out", "Exit popup_out"], heard);
    }

    [Fact]
    public void What_hops_lands_where_it_stood_also_when_it_is_tapped_or_hidden_in_the_air()
    {
        _game.Stage.Open("<template name='T'><picture id='it' art='map/forest/small_sheep' size='200 200' at='10 20'><component type='Hopper'/></picture></template>");
        var sheep = _game.Stage.Find<Hopper>("it");
        // Both ways to break off a hop are tried on the same sheep, so a landing that is off by a
        // little would also spoil the next round.
        foreach (var interrupt in new Action[] { () => _game.Stage.Tap("it"), () => sheep.GameObject.Active = false })
        {
            sheep.GameObject.Active = true;
            _game.Stage.Tap("it");
            _game.Stage.Run(6);
            // It stands at 20, so more than 30 proves that it is in the air when the interruption
            // comes.
            Assert.True(sheep.Transform.AnchoredPosition.Y > 30);

            interrupt();
            _game.Stage.Run(60);
            Assert.Equal(20, sheep.Transform.AnchoredPosition.Y);
        }
    }

    [Fact]
    public void A_caret_that_was_taken_over_still_follows_the_typing()
    {
        // The object inside the field names the field as its parent and the field's label as its
        // text, and so takes the caret over.
        _game.Stage.Open("""
            <template name="T"><use id="it" template="TextField"><object id="over"><component type="GetCaret" _parent="#it" _text="#it.text"/></object></use></template>
            """);
        _game.Stage.Tap("it");
        _game.Stage.Type("Ember");
        // The caret must now be found under the object that took it, while the typed text still
        // reaches the field's own label.
        Assert.NotNull(_game.Stage.Find<Transform>("over").GetComponentInChildren<Caret>());
        Assert.True(_game.Stage.Find<Label>("text") is { Wrap: true, Text: "Ember" });
    }
}
