namespace Kelvar.Engine;

/// <summary>The keys that mean something to the program; all others arrive only as text.</summary>
public enum Key
{
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Backspace,
    Delete,
    Enter,
    Tab,
    SelectAll,
    Copy,
    Cut,
    Paste,

    /// <summary>Escape, or the back button of the mouse.</summary>
    Back,
}
