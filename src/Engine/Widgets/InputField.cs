namespace Kelvar.Engine;

/// <summary>A text that the player writes.</summary>
[Element("input", typeof(Picture))]
public partial class InputField : Widget
{
    private readonly TextCursor _cursor = new();
    private string _composition = "";

    /// <summary>Setting it from code reports the change too, inside the call.</summary>
    [Authored]
    public string Text
    {
        get;
        set
        {
            var text = LineBreaks ? value : value.Replace("\n", "").Replace("\r", "");
            if (field != text)
            {
                field = text;
                _cursor.Clamp(text);
                Show();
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

    /// <summary>Sees each typed or pasted character with the text and its place there, and gives what to write; '\0' refuses it.</summary>
    public Func<string, int, char, char>? CharacterFilter { get; set; }

    [Authored]
    public WidgetEvent<string> Changed { get; } = new();

    /// <summary>Enter was pressed. Code can raise it too.</summary>
    [Authored]
    public WidgetEvent<string> Submit { get; } = new();

    public bool IsFocused => Stage.Current.Keyboard.Focused == this;

    /// <summary>Selects the field for typing.</summary>
    public void Focus()
    {
        if (Interactable && !ReadOnly)
        {
            Stage.Current.Keyboard.Focus(this);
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
        if (IsFocused)
        {
            Stage.Current.Keyboard.Focus(null);
        }
    }

    /// <summary>Replaces the selection, as far as filter and limit allow.</summary>
    private void Write(string typed)
    {
        var text = Text.Remove(_cursor.Start, _cursor.End - _cursor.Start);
        var at = _cursor.Start;
        foreach (var character in typed)
        {
            var written = CharacterFilter?.Invoke(text, at, character) ?? character;
            if (written != '\0' && (LineBreaks || written is not ('\n' or '\r')) && (CharacterLimit == 0 || text.Length < CharacterLimit))
            {
                text = text.Insert(at++, written.ToString());
            }
        }

        _cursor.MoveTo(at);
        Text = text;
        _cursor.Clamp(Text);
        Show();
    }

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
}
