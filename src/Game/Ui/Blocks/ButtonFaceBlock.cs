using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The face of a button. Each colour of the kit has drawings of its own, with light and lip, so a colour chooses the nearest of them
/// instead of tinting.
/// </summary>
public sealed partial class ButtonFaceBlock : ComponentBlockBase
{
    [Authored] private Picture _image;
    [Authored] private Button _button;

    private (Sprite? Normal, Sprite? Pressed)? _initial;

    public void ShowWithColor(Color color)
    {
        Paint(color);
        Show();
    }

    /// <summary>A price that the player can't pay is no invitation. Whether there is a button at all, others decide.</summary>
    public void ShowPayable(bool isPayable)
    {
        ResetState();
        if (!isPayable)
        {
            Paint(Swatches.Buttons.GetDefault());
        }
    }

    public override void ResetState()
    {
        if (_initial is { } initial)
        {
            (_image.Art, _button.PressedArt) = initial;
        }
    }

    private void Paint(Color color)
    {
        _initial ??= (_image.Art, _button.PressedArt);
        var face = Swatches.ButtonFaces.All.MinBy(name => Distance(Swatches.ButtonFaces.Get(name), color))!.ToLowerInvariant();
        _image.Art = Sprites.Get($"ui/button_{face}");
        _button.PressedArt = Sprites.Exists($"ui/button_{face}_down") ? Sprites.Get($"ui/button_{face}_down") : _image.Art;
    }

    private static float Distance(Color a, Color b) =>
        ((a.R - b.R) * (a.R - b.R)) + ((a.G - b.G) * (a.G - b.G)) + ((a.B - b.B) * (a.B - b.B));
}
