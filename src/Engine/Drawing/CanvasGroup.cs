namespace Kelvar.Engine;

/// <summary>Fades everything below it together, and can take it out of the pointer's reach.</summary>
[Element("group")]
public sealed partial class CanvasGroup : Component
{
    /// <summary>Multiplies the opacity of all that is below.</summary>
    [Authored]
    public float Alpha { get; set; } = 1;

    /// <summary>Whether anything below catches the pointer.</summary>
    [Authored]
    public bool CatchesPointer { get; set; } = true;
}
