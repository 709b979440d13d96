using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Up to five tabs of which one stands out.</summary>
public sealed partial class UITabs : Component
{
    [Authored] private Graphic[] _tabs = [];
    [Authored] private Color _activeColor = Color.White;
    [Authored] private Color _inactiveColor = new(0.6f, 0.6f, 0.6f);
    [Authored] private Button[] _buttons = [];

    /// <summary>For tabs that change their whole look instead of a colour.</summary>
    [Authored] private ListTab[] _faces = [];

    /// <summary>Whether a tap on a button chooses its tab; otherwise code does.</summary>
    [Authored] private bool _autoAddListeners = true;

    private int? _selectedTab;

    /// <summary>What the tabs lead to changes with them, and fades like a screen.</summary>
    public void SetButtonActive(int selectedTab)
    {
        if (_selectedTab is { } before && before != selectedTab && ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var screen))
        {
            screen.ScreenFade?.Begin();
        }

        _selectedTab = selectedTab;
        for (var i = 0; i < _tabs.Length; i++)
        {
            _tabs[i].Color = i == selectedTab ? _activeColor : _inactiveColor;
        }

        for (var i = 0; i < _faces.Length; i++)
        {
            _faces[i].SetOn(i == selectedTab);
        }
    }

    public void TabOnePressed() => SetButtonActive(0);

    public void TabTwoPressed() => SetButtonActive(1);

    public void TabThreePressed() => SetButtonActive(2);

    public void TabFourPressed() => SetButtonActive(3);

    public void TabFivePressed() => SetButtonActive(4);

    protected override void OnCreated()
    {
        if (_autoAddListeners)
        {
            Action[] presses = [TabOnePressed, TabTwoPressed, TabThreePressed, TabFourPressed, TabFivePressed];
            foreach (var (button, press) in _buttons.Zip(presses))
            {
                button.Click.AddListener(press);
            }
        }

        SetButtonActive(0);
    }
}
