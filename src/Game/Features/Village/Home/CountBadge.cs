using Kelvar.Engine;

namespace Kelvar;

/// <summary>Counts what waits behind a tab or in a building: in red what is new, and in a quiet ring of green what the player has left there or could do.</summary>
public sealed partial class CountBadge : Component
{
    [Authored] private Picture _background;
    [Authored] private Label _text;
    [Authored] private Sprite _red;
    [Authored] private Sprite _green;

    /// <summary>The arrow that buildings carry too. Without it a count looks like things to take.</summary>
    [Authored] private GameObject? _upgrade;

    /// <summary>White shows it as drawn; a darker colour dims it with what it sits on.</summary>
    public Color Color
    {
        set => _background.Color = _text.Color = value;
    }

    /// <summary>Red comes before green, and without either there is no badge.</summary>
    public void ShowCounts(int red, int green = 0) => Show(red > 0 ? red : green, isRed: red > 0);

    /// <param name="text">Stands for the count when its digits shall not.</param>
    /// <param name="isOfUpgrades">Whether it counts what could be built, and nothing to take.</param>
    public void Show(int count, bool isRed, string? text = null, bool isOfUpgrades = false)
    {
        _upgrade?.Active = isOfUpgrades;
        GameObject.Active = count > 0;
        _background.Art = isRed ? _red : _green;
        _text.Text = text ?? Numbers.Write(count);
    }
}
