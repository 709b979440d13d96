/*
 * Checks typing into input fields, along with the caret, selection, clipboard, focus and the
 * dropdown, on a whole stage driven by simulated hands and keys. The constructor opens one field
 * from a template before each test, and Dispose closes the stage afterwards; some tests open
 * further templates on the same stage. Input goes in through the stage and takes effect as frames
 * are run, after which the tests read the field, the form it submits to or a picture. Whether the
 * Back key got past a field is read from the keyboard's BackWentDown.
 */
using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine.Tests;

public sealed class TypingTests : IDisposable
{
    /// <summary>
    /// The attributes with # point to the ids of the children, and Submit names a method of the
    /// NameForm beside the field. The limit of 12 applies to all tests that do not set it to 0.
    /// </summary>
    private const string Field = """
        <template name='Test'>
          <input id='name' size='600 90' Label='#text' Placeholder='#hint' CharacterLimit='12' Submit='Accept'>
            <touch fill='0'/>
            <label id='text' fill='10' Align='Left'/>
            <label id='hint' fill='10' text='Your name'/>
            <component type='NameForm'/>
          </input>
        </template>
        """;

    /// <summary>
    /// The label lies in a clip that leaves 28 free on either side, so 832 - 56 = 776 can be seen.
    /// There is no character limit, which lets a text grow far beyond that.
    /// </summary>
    private const string ChatField = """
        <template name='Chat'>
          <input id='line' size='832 96' at='-136 0' Label='#words'>
            <touch fill='0'/>
            <clip fill='28 8'><label id='words' fill='0' Align='Left' Plain='true'/></clip>
          </input>
        </template>
        """;

    private readonly TestStage _test = new();
    private readonly InputField _field;

    public TypingTests() => _field = _test.Open(Field).GetComponentInChildren<InputField>()!;

    public void Dispose() => _test.Dispose();

    [Fact]
    public void A_tapped_field_takes_text_until_a_tap_elsewhere()
    {
        _test.Type("nobody listens");
        // The placeholder is still there, so the letters typed without a focused field went
        // nowhere.
        Assert.True(_test.Find<GameObject>("hint").Active);

        _test.Tap("name");
        _test.Type("Ember");
        Assert.Equal(("Ember", "Ember"), (_field.Text, _field.Label.Text));
        Assert.False(_field.Placeholder!.Active);

        _test.Press(Key.Back);
        Assert.False(_field.IsFocused);
        // The field has used the key up to lose its focus, so nothing behind it may take the same
        // press as a wish to go back.
        Assert.False(_test.Stage.Keyboard.BackWentDown);
        _test.Hands.Press(Key.Back);
        // Looks from inside the frame, while the key press is new. The field no longer has the
        // focus, so this second press gets through.
        CanvasUpdateRegistry.beforePerformUpdate += () => Assert.True(_test.Stage.Keyboard.BackWentDown);
        _test.Run();
    }

    [Fact]
    public void What_lies_over_a_field_keeps_all_keys_from_it_until_it_has_gone()
    {
        _test.Tap("name");
        _test.Type("Ember");
        // The note covers just a part of the field, so the "!" still arrives. The message covers
        // the whole stage and holds back letters and Enter alike.
        var note = _test.Open("<template name='Note'><touch size='100 100'/></template>");
        _test.Type("!");
        var message = _test.Open("<template name='Message'><touch size='1152 2048'/></template>");
        _test.Type("Otter");
        _test.Press(Key.Enter);
        Assert.Equal(("Ember!", null), (_field.Text, _field.GetComponent<NameForm>()!.Accepted));

        var isForMessage = false;
        // Collected with |= because the handler may run in several frames, while the key goes down
        // in one of them.
        CanvasUpdateRegistry.beforePerformUpdate += () => isForMessage |= _test.Stage.Keyboard.BackWentDown;
        _test.Press(Key.Back);
        Assert.True(isForMessage);
        Array.ForEach([note, message], static thing => thing.Destroy());
        // Arrives without a new tap, so the field kept its focus beneath the message.
        _test.Type("?");
        Assert.Equal("Ember!?", _field.Text);
    }

    [Fact]
    public void The_end_of_a_long_text_is_seen_while_it_grows_and_its_beginning_once_it_fits_again()
    {
        var field = _test.Open(ChatField).GetComponentInChildren<InputField>()!;
        _test.Tap("line");
        var start = field.Label.Transform.AnchoredPosition.X;
        // Six times the visible width makes sure that the label has to move to show its end.
        while (field.Label.PreferredWidth < 6 * field.Label.Transform.Size.X)
        {
            _test.Type("We play ");
        }

        _test.Run(frames: 3);
        Assert.True(field.Label.Transform.AnchoredPosition.X < start);
        // Guards against a label that has moved so far that no letters are seen: smooth letter
        // edges give many shades, an empty field few.
        Assert.True(CountColours() > 8);

        while (field.Text.Length > 12)
        {
            _test.Press(Key.Backspace);
        }

        // Compared exactly, because a text that fits must go back to its first position and not
        // just near it.
        Assert.Equal(start, field.Label.Transform.AnchoredPosition.X);

        int CountColours()
        {
            using var picture = _test.TakePicture();
            return picture.Pixels.Distinct().Count();
        }
    }

    [Theory]
    [InlineData(Key.SelectAll)]
    [InlineData(Key.Home)]
    [InlineData(Key.End)]
    public void Selection_and_caret_are_seen_in_the_field_and_nowhere_else(Key key)
    {
        var field = _test.Open(ChatField).GetComponentInChildren<InputField>()!;
        // 40 times 8 letters are 320, far more than fit, so a selection that was not clipped would
        // reach beyond the field.
        field.Text = string.Concat(Enumerable.Repeat("We play ", 40));
        _test.Run(frames: 3);
        using var before = _test.TakePicture();
        field.Focus();
        _test.Press(key);
        using var marked = _test.TakePicture();
        // Long enough for the blinking caret to go out, so the two pictures differ.
        _test.Run(seconds: 0.6f);
        using var withoutCaret = _test.TakePicture();

        // On a stage 1152 wide the clip runs from 52 to 828: the middle lies at 576 - 136 = 440,
        // with 388 on either side. The picture is half as large, hence 26 to 414.
        Assert.All(FindChanges(before, marked), static x => Assert.InRange(x, 26, 414));
        Assert.NotEmpty(FindChanges(marked, withoutCaret));

        // Gives the columns in which at least one pixel differs.
        static IEnumerable<int> FindChanges(SKBitmap one, SKBitmap other) =>
            Enumerable.Range(0, one.Width).Where(x => Enumerable.Range(0, one.Height).Any(y => one.GetPixel(x, y) != other.GetPixel(x, y)));
    }

    [Fact]
    public void The_second_half_of_a_double_click_leaves_the_field_that_the_first_has_opened()
    {
        _test.Open("<template name='Door'><button id='door' size='600 900'><touch fill='0'/></button></template>");
        var door = _test.Find<Button>("door");
        door.Click.AddListener(() =>
        {
            door.GameObject.Active = false;
            _field.Focus();
        });
        // This point is on the door, which reaches 450 up, but not on the field, which reaches
        // only 45. Once the door is gone, the second click hits a place beside the field, where a
        // tap would normally take the focus away.
        _test.Hands.MoveTo(new Vector2(0, 300));
        for (var i = 0; i < 2; i++)
        {
            _test.Hands.PressButton();
            _test.Run(frames: 4);
            _test.Hands.ReleaseButton();
            _test.Run(frames: 4);
        }

        Assert.True(_field.IsFocused);
    }

    [Fact]
    public void A_held_escape_leaves_only_the_field()
    {
        var left = 0;
        CanvasUpdateRegistry.beforePerformUpdate += () => left += _test.Stage.Keyboard.BackWentDown ? 1 : 0;
        _field.Focus();

        // The key that took the focus away must be let go before it counts again, or holding it a
        // little too long would also leave the screen.
        _test.Hands.Hold(Key.Back, seconds: 2, seconds => _test.Run(seconds: seconds));
        Assert.Equal((false, 0), (_field.IsFocused, left));

        _test.Hands.Hold(Key.Back, seconds: 2, seconds => _test.Run(seconds: seconds));
        // Two seconds of holding count as one press.
        Assert.Equal(1, left);
    }

    /// <summary>
    /// An emoji with a skin tone is two characters for Unicode and four chars in C#, but one
    /// Backspace removes it whole. The last row has 11 letters, and the emoji would go past 12, so
    /// it is left out entirely rather than cut in half.
    /// </summary>
    [Theory]
    [InlineData("abc", new[] { Key.Left, Key.Backspace }, "ac")]
    [InlineData("abc", new[] { Key.Home, Key.Delete }, "bc")]
    [InlineData("a👍🏽c", new[] { Key.Left, Key.Backspace }, "ac")]
    [InlineData("abc", new[] { Key.SelectAll, Key.Cut, Key.Paste, Key.Paste }, "abcabc")]
    [InlineData("much too long for it", new Key[0], "much too lon")]
    [InlineData("no\nlines", new Key[0], "nolines")]
    [InlineData("eleven of a👍🏽", new Key[0], "eleven of a")]
    public void Keys_edit_the_text(string typed, Key[] keys, string expected)
    {
        _field.Focus();
        _test.Type(typed);
        foreach (var key in keys)
        {
            _test.Press(key);
        }

        Assert.Equal(expected, _field.Text);
    }

    [Theory]
    [InlineData(new[] { Key.Up }, "one|\ntwo\nsix")]
    [InlineData(new[] { Key.Up, Key.Home }, "|one\ntwo\nsix")]
    [InlineData(new[] { Key.Up, Key.Up }, "|one\ntwo\nsix")]
    [InlineData(new[] { Key.Home, Key.Down }, "one\ntwo\n|six")]
    [InlineData(new[] { Key.Down, Key.Down }, "one\ntwo\nsix|")]
    [InlineData(new[] { Key.Home, Key.End }, "one\ntwo|\nsix")]
    public void Keys_go_from_line_to_line(Key[] keys, string expected)
    {
        (_field.LineBreaks, _field.CharacterLimit) = (true, 0);
        _field.Focus();
        _test.Type("one\ntwo\nsix");
        // Up and End put the caret behind "two", where each row of keys begins.
        _test.Press(Key.Up);
        _test.Press(Key.End);
        foreach (var key in keys)
        {
            _test.Press(key);
        }

        // Marks where the caret is. From the first line Up goes to the very beginning, and from
        // the last line Down goes to the very end.
        _test.Type("|");
        Assert.Equal(expected, _field.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_drag_selects_what_it_passes_over(bool wasFocused)
    {
        _field.Text = "Ember";
        if (wasFocused)
        {
            _field.Focus();
            // Puts the caret where the drag will end. If the press did not set a new starting
            // point, nothing would be selected and "Ash" would land before "Ember".
            _test.Press(Key.Home);
        }

        _test.Drag("name", new Vector2(-280, 0));
        _test.Type("Ash");
        Assert.Equal("Ash", _field.Text);
    }

    [Fact]
    public void A_click_goes_to_the_letter_under_it_before_a_long_text_moves()
    {
        (_field.Text, _field.CharacterLimit) = (new string('-', 300), 0);
        // The field shows the beginning of the text until it is tapped. If it scrolled to the end
        // before the click was read, the x would land near 300 instead of within the first
        // hundred.
        _test.Tap("name");
        _test.Type("x");
        Assert.InRange(_field.Text.IndexOf('x'), 1, 100);
    }

    /// <summary>
    /// Several chars that make one sign, ligatures such as "ffi" and an accent written on its own
    /// are the cases where a caret could jump back. Gaps at the same place are allowed.
    /// </summary>
    [Theory]
    [InlineData("two 👍🏽 up")]
    [InlineData("office, flea, affluent")]
    [InlineData("cafe\u0301 noir")]
    public void Each_gap_between_letters_lies_behind_the_one_before(string text)
    {
        _field.Text = text;
        var gaps = _field.Label.Layout.Carets.Select(gap => gap.X).ToArray();
        Assert.Equal(gaps.Order(), gaps);
    }

    /// <summary>
    /// In a field of one line the tab and the line break become one space each. With line breaks,
    /// \r\n becomes \n and the tab is dropped. The bell character goes in both.
    /// </summary>
    [Theory]
    [InlineData(false, "one two three")]
    [InlineData(true, "onetwo\nthree")]
    public void Pasted_text_has_only_letters_that_the_field_can_show(bool lineBreaks, string expected)
    {
        (_field.LineBreaks, _field.CharacterLimit) = (lineBreaks, 0);
        _field.Focus();
        Clipboard.Write("one\ttwo\r\nthree\a");
        _test.Press(Key.Paste);
        Assert.Equal(expected, _field.Text);
    }

    [Fact]
    public void Tab_goes_round_the_fields_that_can_be_written_into()
    {
        var fields = _test.Open("""
            <template name='Test'>
              <input id='first' at='0 200' size='600 90' Label='#a'><touch fill='0'/><label id='a'/></input>
              <input id='closed' at='0 0' size='600 90' Label='#b' Interactable='false'><touch fill='0'/><label id='b'/></input>
              <input id='last' at='0 -200' size='600 90' Label='#c'><touch fill='0'/><label id='c'/></input>
            </template>
            """).GetComponentsInChildren<InputField>();
        // Takes the field of the constructor out of the round, which would otherwise have one more
        // stop.
        _field.GameObject.Active = false;
        fields[0].Focus();
        // Skips the field in the middle, which is not interactable. The next Tab goes from the
        // last field back to the first, and Shift the other way round.
        _test.Press(Key.Tab);
        Assert.True(fields[2].IsFocused);
        _test.Press(Key.Tab);
        Assert.True(fields[0].IsFocused);
        _test.Press(Key.Tab, withShift: true);
        Assert.True(fields[2].IsFocused);
    }

    [Theory]
    [InlineData(Key.SelectAll)]
    [InlineData(Key.Cut)]
    public void A_letter_that_is_written_with_AltGr_is_no_command(Key key)
    {
        _field.Focus();
        _test.Type("Jag");
        _test.Press(Key.SelectAll);
        // Drops the selection and leaves the caret at the end.
        _test.Press(Key.Right);
        // Windows reports AltGr as Ctrl and Alt together, so this can look like a shortcut. If
        // select all were obeyed, the letter would replace "Jag" and leave just "ą".
        _test.Hands.Press(key, withAltGr: true);
        _test.Type("ą");
        Assert.Equal("Jagą", _field.Text);
    }

    [Fact]
    public void A_field_that_is_switched_off_while_it_is_written_into_takes_nothing_until_it_is_on_again()
    {
        _field.Focus();
        _test.Type("Em");
        _field.Interactable = false;
        _test.Type("x");
        _test.Press(Key.Backspace);
        _test.Press(Key.Enter);
        Assert.Equal(("Em", null), (_field.Text, _field.GetComponent<NameForm>()!.Accepted));

        _field.Interactable = true;
        _field.Text = "Emb";
        // No new tap is needed once the field is on again, and the caret stands behind the text
        // that was set by code.
        _test.Type("er");
        Assert.Equal("Ember", _field.Text);
    }

    [Fact]
    public void A_listener_may_correct_the_text_inside_the_call()
    {
        var seen = new List<string>();
        _field.Changed.AddListener(text =>
        {
            seen.Add(text);
            _field.Text = text.ToUpperInvariant();
        });
        // Returning '\0' drops the character, so "a1b" arrives as "ab".
        _field.CharacterFilter = (_, _, character) => char.IsDigit(character) ? '\0' : character;
        _field.Focus();

        _test.Type("a1b");
        // The same text again is not reported. Without that rule the listener above, which sets
        // the text in each call, would call itself without end.
        _field.Text = "AB";

        Assert.Equal(["ab", "AB"], seen);
        _test.Press(Key.Enter);
        Assert.Equal("AB", _field.GetComponent<NameForm>()!.Accepted);
    }

    [Fact]
    public void A_dropdown_opens_over_everything_and_reports_a_new_choice_once()
    {
        var dropdown = _test.Open("""
            <template name='Test'>
              <dropdown id='reason' size='400 80' Caption='#caption' List='#list' Item='#item'>
                <touch fill='0'/>
                <label id='caption' text='Choose'/>
                <column id='list' anchor='top' at='0 -90'><button id='item' size='400 80'><touch fill='0'/><label/></button></column>
                <Options><item>Spam</item><item>Rude</item></Options>
              </dropdown>
              <button id='below' size='400 300' at='0 -200'><touch fill='0'/></button>
            </template>
            """).GetComponentInChildren<Dropdown>()!;
        var chosen = new List<int>();
        dropdown.Changed.AddListener(chosen.Add);
        Assert.Equal("Choose", dropdown.Caption.Text);

        _test.Tap("reason");
        // Child 2 belongs to option 1, because the button that serves as the pattern for the rows
        // comes first in the list.
        _test.Stage.Pointer.Tap(dropdown.List.Transform.Children[2].GameObject);
        Assert.Equal([1], chosen);
        Assert.Equal("Rude", dropdown.Caption.Text);
        Assert.False(dropdown.IsOpen);

        _test.Tap("reason");
        // Closes the list and goes no further; the next press, with the list closed, reaches the
        // stage.
        _test.Press(Key.Back);
        Assert.Equal((false, false), (dropdown.IsOpen, _test.Stage.Keyboard.BackWentDown));
        _test.Press(Key.Back);
        Assert.True(_test.Stage.Keyboard.BackWentDown);

        // Sets no option at all and tells no listener, so the count of choices stays at 1 and the
        // caption is free for a text of its own.
        dropdown.SetSilently(-1);
        dropdown.Caption.Text = "None";
        Assert.Equal((1, "None"), (chosen.Count, dropdown.Caption.Text));
    }
}

/// <summary>
/// Receives what the field submits. The template finds the class and its method by their names as
/// text, so renaming either here means changing the template too.
/// </summary>
public sealed class NameForm : Component
{
    /// <summary>
    /// Stays null until something is submitted, which is how the tests tell that Enter did not get
    /// through.
    /// </summary>
    public string? Accepted { get; private set; }

    public void Accept(string name) => Accepted = name;
}
