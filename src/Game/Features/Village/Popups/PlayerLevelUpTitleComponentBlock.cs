using Kelvar.Engine;

namespace Kelvar;

/// <summary>The new level in all its glory.</summary>
public sealed partial class PlayerLevelUpTitleComponentBlock : ComponentBlockBase
{
    [Authored] private TextComponentBlock _title;
    [Authored] private TextComponentBlock _level;

    public void Show(PlayerLevelUpPopupHandler.Payload payload)
    {
        _title.ShowWithLocalization("global_level_up_title");
        _level.Show((object)payload.Level);
        Show();
    }

    public override void ResetState()
    {
        _title.HideAndReset();
        _level.HideAndReset();
    }
}
