namespace Kelvar.Engine;

public enum WidgetState
{
    Normal,
    Highlighted,
    Pressed,
    Selected,
    Disabled,
}

/// <summary>How a widget shows its state.</summary>
public enum WidgetTransition
{
    /// <summary>By its own drawings for a state, or else by a tint.</summary>
    Shown,
    None,
}
