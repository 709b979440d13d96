using Kelvar.Engine;

namespace Kelvar;

/// <summary>The gauge of the boost in a popup, with a text below it.</summary>
public sealed partial class BreedingOddsComponentBlock : ObjectComponentBlock
{
    [Authored] private BreedingBoostGauge _gauge;
    [Authored] private Label _text;

    public void Show(bool showInfoButton, string messageText, bool showTimer)
    {
        Show();
        _gauge.SetupBoostGauge(showInfoButton, showTimer);
        _text.Text = messageText;
    }
}
