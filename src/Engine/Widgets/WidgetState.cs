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
    ColorTint,
    None,
}
