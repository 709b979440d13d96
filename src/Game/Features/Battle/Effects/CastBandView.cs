using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The band across the board in which a dragon of the player shows itself, large, with the name of its ability.</summary>
public sealed partial class CastBandView : AnimatedEffectView
{
    /// <summary>How much larger than drawn the dragon is in the band.</summary>
    public const float FigureScale = 1.2f;

    [Authored] private Puppet _figure;
    [Authored] private AnimationController _pose;

    public void Show(BattleDragonModel caster)
    {
        _figure.Model = BattleDragon.FindPuppet(caster.Data);
        _figure.GetComponent<Animator>()!.Controller = _pose;
        Text!.Text = LocalizationUtils.GetAbilityTitle(caster.Ability.AbilityId);
    }
}
