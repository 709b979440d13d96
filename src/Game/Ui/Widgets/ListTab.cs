using Kelvar.Engine;

namespace Kelvar;

/// <summary>One of the tabs above a screen of lists: a picture, a name, and a badge for what is new behind it, which an open one needs no more.</summary>
public sealed partial class ListTab : Component
{
    [Authored] private GameObject _on;
    [Authored] private GameObject _off;
    [Authored] private GameObject _locked;
    [Authored] private Button _button;
    [Authored] private Label _label;
    [Authored] private GameObject _news;
    [Authored] private string _onStyle = "value";
    [Authored] private string _offStyle = "button";

    [Authored]
    public CountBadge Badge { get; set; }

    public void SetLocked(bool isLocked) => (_locked.Active, _button.Interactable) = (isLocked, !isLocked);

    public void SetOn(bool isOn)
    {
        (_on.Active, _off.Active, _news.Active) = (isOn, !isOn, !isOn);
        _label.Style = isOn ? _onStyle : _offStyle;
    }
}
