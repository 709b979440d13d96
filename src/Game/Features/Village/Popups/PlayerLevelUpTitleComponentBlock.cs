/*
 * Shows the reached level as a title and as a bare number, then plays one of two animations
 * depending on whether the player comes from a battle. The popup calls Show first and Celebrate
 * after it.
 */
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>The new level in all its glory.</summary>
public sealed partial class PlayerLevelUpTitleComponentBlock : ComponentBlockBase
{
    /// <summary>
    /// Both names have to match trigger parameters of the animator.
    /// </summary>
    private const string AfterBattle = "show_player_levelup";
    private const string Elsewhere = "show_player_levelup_2";

    [Authored] private TextComponentBlock _title;
    [Authored] private TextComponentBlock _level;

    [Authored, AnimationNeeds(Parameters = [AfterBattle, Elsewhere])]
    private Animator _animator;

    public void Show(PlayerLevelUpPopupHandler.Payload payload)
    {
        _title.Show(Localization.Format("global_level_up_title", payload.Level));
        // The cast makes the compiler choose an overload for an object, not for an int.
        _level.Show((object)payload.Level);
        Show();
    }

    public void Celebrate(bool fromBattle) => _animator.SetTrigger(fromBattle ? AfterBattle : Elsewhere);

    public override void ResetState()
    {
        _animator.Timeline.Rebind();
        HideAndReset(_title, _level);
    }
}
