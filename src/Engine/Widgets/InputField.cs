using System.Numerics;
using System.Text;

namespace Kelvar.Engine;

/// <summary>A text that the player writes.</summary>
[Element("input", typeof(Picture))]
public partial class InputField : Widget, IPointerClickHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IKeyboardTarget
{
    private readonly TextCursor _cursor = new();
    private string _composition = "";
    private bool _isSelecting;
    private Caret? _caret;

    /// <summary>How far the text has moved to the left to keep the caret in sight.</summary>
    private float _scrolled;

    /// <summary>Setting it from code reports the change too, inside the call. A caret at the end stays there.</summary>
    [Authored]
    public string Text
    {
        get;
        set
        {
            var text = LineBreaks ? value : value.Replace("\n", "").Replace("\r", "");
            if (field != text)
            {
                var isAtEnd = _cursor.Start == field.Length;
                field = text;
                _cursor.Clamp(text);
                Move(isAtEnd ? text.Length : _cursor.Position, selects: !isAtEnd);
                Changed.Invoke(text);
            }
        }
    } = "";

    /// <summary>Shows the text.</summary>
    [Authored]
    public Label Label { get; set; }

    /// <summary>Seen while there is no text.</summary>
    [Authored]
    public GameObject? Placeholder { get; set; }

    /// <summary>Whether Enter begins a new line instead of submitting.</summary>
    [Authored]
    public bool LineBreaks { get; set; }

    [Authored]
    public bool ReadOnly { get; set; }

    /// <summary>Most UTF-16 units that can be typed; 0 for any number.</summary>
    [Authored]
    public int CharacterLimit { get; set; }

    /// <summary>Sees each typed or pasted character with the text that it goes into and its place there, and gives what to write; '\0' refuses it.</summary>
    public Func<string, int, char, char>? CharacterFilter { get; set; }

    [Authored]
    public WidgetEvent<string> Changed { get; } = new();

    /// <summary>Enter was pressed. Code can raise it too.</summary>
    [Authored]
    public WidgetEvent<string> Submit { get; } = new();

    public bool IsFocused => Stage.Current.Keyboard.Focused == this;

    private bool IsWritable => Interactable && !ReadOnly;

    /// <summary>Selects the field for typing, behind what it has already.</summary>
    public void Focus()
    {
        if (!IsFocused)
        {
            FocusAt(Text.Length);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Label.Plain = true;
        Show();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _isSelecting = false;
        if (IsFocused)
        {
            Stage.Current.Keyboard.Focus(null);
        }
    }

    /// <summary>Replaces the selection, as far as filter and limit allow.</summary>
    private void Write(string typed)
    {
        var start = _cursor.Start;
        var text = Text.Remove(start, _cursor.End - start);
        var written = Fit(typed, text, start);
        Text = text.Insert(start, written);

        // A listener may have refused what was written: the caret then stays before the letters that follow it.
        var wasTaken = Text.AsSpan(Math.Min(start, Text.Length)).StartsWith(written);
        Move(Math.Clamp(wasTaken ? start + written.Length : Text.Length - (text.Length - start), 0, Text.Length), selects: false);
    }

    /// <summary>What a text takes of the typed one. A letter of several parts, such as an emoji, goes in whole or not at all.</summary>
    private string Fit(string typed, string text, int at)
    {
        var room = CharacterLimit == 0 ? int.MaxValue : CharacterLimit - text.Length;
        var written = new StringBuilder();
        for (var (from, to) = (0, 0); from < typed.Length; from = to)
        {
            to = TextCursor.Next(typed, from);
            var letter = string.Concat(typed[from..to].Select(part => CharacterFilter?.Invoke(text, at, part) ?? part).Where(IsAllowed));
            if (written.Length + letter.Length > room)
            {
                break;
            }

            written.Append(letter);
        }

        return written.ToString();
    }

    private bool IsAllowed(char part) => part == '\n' ? LineBreaks : !char.IsControl(part);

    private void Show()
    {
        if (Label is null)
        {
            return;
        }

        Label.Text = Text.Insert(Math.Min(_cursor.Position, Text.Length), _composition);
        if (Placeholder is not null)
        {
            Placeholder.Active = Label.Text.Length == 0;
        }

        ShowCaret();
    }

    /// <summary>A drag that ends here also counts as a click, which would give the selection up.</summary>
    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (!_isSelecting)
        {
            FocusAt(PlaceAt(pointer.WorldPosition));
        }
    }

    /// <summary>Selects from where the press was.</summary>
    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        _isSelecting = true;
        FocusAt(PlaceAt(StageSpace.ToWorld(pointer.PressPosition)));
    }

    public virtual void OnDrag(PointerEvent pointer) => Move(PlaceAt(pointer.WorldPosition), selects: true);

    public virtual void OnEndDrag(PointerEvent pointer) => _isSelecting = false;

    protected override void OnStart()
    {
        // Beside the text, where it is seen no farther than that.
        _caret = new GameObject("Caret", Label.Transform.Parent).AddComponent<Caret>();
        _caret.Transform.SiblingIndex = Label.Transform.SiblingIndex;
        _caret.CatchesPointer = false;
        ShowCaret();
    }

    private void ShowCaret()
    {
        if (!_caret.IsAlive)
        {
            return;
        }

        KeepCaretInSight();
        _caret.GameObject.Active = IsFocused;
        _caret.Show(Label, _cursor, _composition.Length);
    }

    private void KeepCaretInSight()
    {
        var carets = Label.Layout.Carets;
        if (LineBreaks || Label.Align != TextAlign.Left || carets.Length == 0)
        {
            return;
        }

        var (caret, width) = (carets[Math.Min(_cursor.Position + _composition.Length, carets.Length - 1)].X, Label.Transform.Size.X - Caret.Width);
        var farthest = MathF.Max(0, carets[^1].X - width);
        var wanted = IsFocused ? Math.Clamp(MathF.Min(_scrolled, farthest), MathF.Max(0, caret - width), caret) : 0;
        Label.Transform.AnchoredPosition -= new Vector2(wanted - _scrolled, 0);
        _scrolled = wanted;
    }

    /// <summary>The gap between letters that is nearest to a point of the world.</summary>
    private int PlaceAt(Vector3 world)
    {
        var point = Label.Transform.InverseTransformPoint(world);
        var carets = Label.Layout.Carets;
        var nearest = 0;
        for (var i = 1; i < carets.Length; i++)
        {
            nearest = Distance(i) < Distance(nearest) ? i : nearest;
        }

        return Math.Min(nearest, Text.Length);

        float Distance(int at)
        {
            var place = Caret.PlaceOf(Label, at);
            return MathF.Abs(place.X - point.X) + (10 * MathF.Max(0, MathF.Abs(place.Y - (Label.Layout.FontSize / 2) - point.Y) - (Label.Layout.FontSize / 2)));
        }
    }

    private int EndOfLine(int way)
    {
        var carets = Label.Layout.Carets;
        var at = _cursor.Position;
        while (at + way >= 0 && at + way < carets.Length && carets[at + way].Y == carets[at].Y)
        {
            at += way;
        }

        return at;
    }

    /// <summary>Above or below the caret. Beyond the first and the last line it is the text's own end.</summary>
    private int PlaceInNextLine(int way)
    {
        var carets = Label.Layout.Carets;
        var edge = EndOfLine(way) + way;
        if (edge < 0 || edge >= carets.Length)
        {
            return way < 0 ? 0 : Text.Length;
        }

        var wanted = carets[_cursor.Position].X;
        return Enumerable.Range(0, carets.Length).Where(i => carets[i].Y == carets[edge].Y).MinBy(i => MathF.Abs(carets[i].X - wanted));
    }

    /// <summary>A field that is switched off for a while, such as during a request, keeps the focus and takes nothing.</summary>
    public virtual bool OnKey(Key key, bool withShift)
    {
        switch (key)
        {
            case not Key.Back when !IsWritable:
                return true;
            case Key.Left:
                Move(_cursor.HasSelection && !withShift ? _cursor.Start : TextCursor.Previous(Text, _cursor.Position), withShift);
                return true;
            case Key.Right:
                Move(_cursor.HasSelection && !withShift ? _cursor.End : TextCursor.Next(Text, _cursor.Position), withShift);
                return true;
            case Key.Home or Key.End:
                Move(EndOfLine(key == Key.Home ? -1 : 1), withShift);
                return true;
            case Key.Up or Key.Down:
                Move(PlaceInNextLine(key == Key.Up ? -1 : 1), withShift);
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
            case Key.Tab:
                FocusNeighbour(withShift ? -1 : 1);
                return true;
            case Key.Back:
                Stage.Current.Keyboard.Focus(null);
                return true;
            default:
                return OnClipboardKey(key);
        }
    }

    public virtual void OnText(string text)
    {
        if (IsWritable)
        {
            Write(text);
        }
    }

    public virtual void OnComposition(string text)
    {
        _composition = text;
        Show();
    }

    public virtual void OnFocus(bool hasFocus)
    {
        _composition = "";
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
            Write(LineBreaks ? Clipboard.Read() : JoinLines(Clipboard.Read()));
        }
        else if (key is Key.Copy or Key.Cut && _cursor.HasSelection)
        {
            Clipboard.Write(Text[_cursor.Start.._cursor.End]);
            if (key == Key.Cut)
            {
                Write("");
            }
        }

        return key is Key.SelectAll or Key.Paste or Key.Copy or Key.Cut;
    }

    /// <summary>Lines and columns that are copied elsewhere are no single word.</summary>
    private static string JoinLines(string text) => string.Join(' ', text.Split(['\r', '\n', '\t'], StringSplitOptions.RemoveEmptyEntries));

    /// <summary>Goes round the fields of the screen that the player can write into.</summary>
    private void FocusNeighbour(int way)
    {
        var fields = GetComponentInParent<Canvas>()?.GetComponentsInChildren<InputField>().FindAll(static field => field.IsWritable);
        if (fields is { Count: > 1 })
        {
            fields[(fields.IndexOf(this) + way + fields.Count) % fields.Count].Focus();
        }
    }

    /// <summary>The caret is in place before the focus comes, or a long text would first move to its end, away from under the mouse.</summary>
    private void FocusAt(int place)
    {
        if (IsWritable)
        {
            Move(place, selects: false);
            Stage.Current.Keyboard.Focus(this);
        }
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
