using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells the player something about the boost, with its gauge.</summary>
public sealed class BreedingOddsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string TitleText { get; set; } = "";

    public string MessageText { get; set; } = "";

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleText);
        PopupView.BreedingOdds.Show(showInfoButton: false, MessageText, showTimer: false);
        PopupView.Close.Show();
        base.OnShow();
    }
}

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

/// <summary>Explains the boost.</summary>
public sealed partial class BreedingOddsTooltip : Component
{
    [Authored] private BreedingBoostGauge _gauge;

    public void Show() => _gauge.SetupBoostGauge(showInfoButton: false, showTimer: false);
}
