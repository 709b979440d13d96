namespace Kelvar.Engine;

/// <summary>Fades everything below it together, lays light on it, and can take it out of the pointer's reach.</summary>
[Element("group")]
public sealed partial class CanvasGroup : Component
{
    /// <summary>Multiplies the opacity of all that is below.</summary>
    [Authored]
    public float Alpha { get; set; } = 1;

    /// <summary>Multiplies the colours of all that is below, except of what shines itself. None leaves the light that a group above has.</summary>
    [Authored]
    public Color? Light { get; set; }

    /// <summary>Whether anything below catches the pointer.</summary>
    [Authored]
    public bool CatchesPointer { get; set; } = true;
}
