using Kelvar.Engine;

namespace Kelvar;

/// <summary>The rail over the roster: its order, how full it is, and the way to the teams.</summary>
public sealed partial class RosterTitle : Component
{
    [Authored] private Label _sortTextField;
    [Authored] private Label _capacityText;

    [Authored] public Button SortButton { get; set; }
    [Authored] public Button AddCapacityButton { get; set; }
    [Authored] public Button EditTeamButton { get; set; }

    public string SortText
    {
        set => _sortTextField.Text = value;
    }

    public string CapacityText
    {
        set => _capacityText.Text = value;
    }
}
