using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The lock over a place of the village that is closed, with the level that opens it.</summary>
public sealed partial class LockSign : Component
{
    [Authored] private Label _level;

    /// <param name="unlockLevel">Below 1 when no level opens it.</param>
    public void Show(bool isLocked, int unlockLevel)
    {
        GameObject.Active = isLocked;
        _level.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue(unlockLevel > 0 ? "home_locked_level" : "home_locked"), unlockLevel);
    }
}
