/*
 * Bundles a button with its text and optional face, and clears listeners on reset so that an
 * earlier user's action can't fire again.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>One button of a row.</summary>
public sealed partial class ButtonGroup : Component
{
    [Authored]
    public Button Button { get; set; }

    [Authored]
    public TextComponentBlock Text { get; set; }

    [Authored]
    public ButtonFaceBlock? Image { get; set; }

    public void ResetState()
    {
        Button.Interactable = true;
        Button.Click.RemoveAllListeners();
        Button.SetReason(null);
        Text.ResetState();
        Image?.ResetState();
    }
}
