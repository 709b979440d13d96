using Kelvar.Engine;

namespace Kelvar;

/// <summary>The power of the defence before and after.</summary>
public sealed partial class DefenseTeamReleaseComponentBlock : ObjectComponentBlock
{
    [Authored] private Label _oldPower;
    [Authored] private Label _newPower;

    public void Show(string oldPower, string newPower)
    {
        (_oldPower.Text, _newPower.Text) = (oldPower, newPower);
        Show();
    }
}
