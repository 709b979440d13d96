using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// The lock over a place of the village that opens soon, with the level that opens it. What is further away is only grey and says it at a tap: a newcomer
/// would find a lock over nearly every roof.
/// </summary>
public sealed partial class LockSign : Component
{
    private const int LevelsAhead = 2;

    [Authored] private Label _level;

    /// <param name="unlockLevel">Below 1 when no level opens it.</param>
    public void Show(bool isLocked, int unlockLevel)
    {
        GameObject.Active = isLocked && unlockLevel <= ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel() + LevelsAhead;
        _level.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue(unlockLevel > 0 ? "home_locked_level" : "home_locked"), unlockLevel);
    }
}
