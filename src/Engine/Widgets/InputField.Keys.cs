/*
 * Turns keys, typed text and compositions into cursor moves and edits. Moves go through Move,
 * which redraws; edits go through Write, which replaces the selection, so erasing means selecting
 * something and writing nothing. A composition stays outside Text and is only inserted for
 * display.
 */
namespace Kelvar.Engine;

public partial class InputField : IKeyboardTarget
{
    /// <summary>
    /// True means the key was handled, even if nothing changed by it.
    /// </summary>
    public virtual bool OnKey(Key key, bool withShift)
    {
        switch (key)
        {
            case Key.Left:
                // Without shift a selection collapses to its near side: from 2 to 5, Left goes to
                // 2 and Right to 5.
                Move(_cursor.HasSelection && !withShift ? _cursor.Start : TextCursor.Previous(Text, _cursor.Position), withShift);
                return true;
            case Key.Right:
                Move(_cursor.HasSelection && !withShift ? _cursor.End : TextCursor.Next(Text, _cursor.Position), withShift);
                return true;
            case Key.Home or Key.Up:
                Move(0, withShift);
                return true;
            case Key.End or Key.Down:
                Move(Text.Length, withShift);
                return true;
            case Key.Backspace:
                Erase(TextCursor.Previous(Text, _cursor.Position));
                return true;
            case Key.Delete:
                Erase(TextCursor.Next(Text, _cursor.Position));
                return true;
            case Key.Enter:
                Enter();
                return true;
            case Key.Back:
                Stage.Current.Keyboard.Focus(null);
                return true;
            default:
                return OnClipboardKey(key);
        }
    }

    public virtual void OnText(string text) => Write(text);

    public virtual void OnComposition(string text)
    {
        // Text is untouched, so Changed isn't raised for unfinished input.
        _composition = text;
        Show();
    }

    public virtual void OnFocus(bool hasFocus)
    {
        // Runs on gaining and losing focus alike, and before Show, which would draw the old
        // composition again.
        _composition = "";
        _cursor.MoveTo(Text.Length);
        Show();
    }

    private bool OnClipboardKey(Key key)
    {
        if (key == Key.SelectAll)
        {
            _cursor.SelectAll(Text);
            Show();
        }
        else if (key == Key.Paste)
        {
            Write(Clipboard.Read());
        }
        else if (key is Key.Copy or Key.Cut && _cursor.HasSelection)
        {
            // Copied before Write removes it from Text.
            Clipboard.Write(Text[_cursor.Start.._cursor.End]);
            if (key == Key.Cut)
            {
                Write("");
            }
        }

        // Copy and Cut count as handled even without a selection.
        return key is Key.SelectAll or Key.Paste or Key.Copy or Key.Cut;
    }

    private void Enter()
    {
        if (LineBreaks)
        {
            Write("\n");
        }
        else
        {
            Submit.Invoke(Text);
        }
    }

    /// <summary>
    /// An existing selection is erased instead and the given place ignored. Otherwise Backspace at
    /// 3 in plain letters selects 2 to 3, which Write then removes.
    /// </summary>
    private void Erase(int until)
    {
        if (!_cursor.HasSelection)
        {
            _cursor.MoveTo(until, selects: true);
        }

        Write("");
    }

    private void Move(int position, bool selects)
    {
        _cursor.MoveTo(position, selects);
        Show();
    }
}
