namespace Kelvar.Engine;

/// <summary>A component that can hold the focus and then gets keys and text before anyone else.</summary>
public interface IKeyboardTarget
{
    /// <summary>True when the key has done something here; otherwise it is offered to the rest of the program.</summary>
    bool OnKey(Key key, bool withShift);

    void OnText(string text);

    /// <summary>Text that an input method is still putting together; empty when it is done or given up.</summary>
    void OnComposition(string text);

    void OnFocus(bool hasFocus);
}

/// <summary>The keys of this frame, and the widget that they are meant for.</summary>
public sealed class Keyboard
{
    private readonly HashSet<Key> _wentDown = [];

    /// <summary>The component that gets what is typed; none most of the time.</summary>
    public Component? Focused { get; private set; }

    /// <summary>Whether the back key was pressed in this frame and no input field needed it.</summary>
    public bool BackWentDown => WentDown(Key.Back);

    /// <summary>Whether a key was pressed in this frame that no widget had a use for.</summary>
    public bool WentDown(Key key) => _wentDown.Contains(key);

    /// <summary>Gives the focus to a component that is an <see cref="IKeyboardTarget"/>, or to none.</summary>
    public void Focus(Component? target)
    {
        if (Focused == target)
        {
            return;
        }

        var before = Focused;
        Focused = target;
        (before as IKeyboardTarget)?.OnFocus(false);
        (target as IKeyboardTarget)?.OnFocus(true);
    }

    internal void BeginFrame()
    {
        _wentDown.Clear();
        if (Focused is { Running: false })
        {
            Focus(null);
        }
    }

    internal void Press(Key key, bool withShift, Pointer pointer)
    {
        if (FindTarget(pointer)?.OnKey(key, withShift) != true && !pointer.Offer(key))
        {
            _wentDown.Add(key);
        }
    }

    internal void Type(string text, Pointer pointer) => FindTarget(pointer)?.OnText(text);

    internal void Compose(string text) => (Focused as IKeyboardTarget)?.OnComposition(text);

    /// <summary>A press outside the focused widget takes the focus away.</summary>
    internal void OnPressed(GameObject? top)
    {
        if (Focused is not null && top?.Transform.IsChildOf(Focused.Transform) != true)
        {
            Focus(null);
        }
    }

    /// <summary>While a message lies over the field, nobody means to write into that. It keeps the focus for afterwards.</summary>
    private IKeyboardTarget? FindTarget(Pointer pointer) => Focused is { } focused && pointer.Reaches(focused.Transform) ? focused as IKeyboardTarget : null;
}
