using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The whirl of light in its own colour before which a dragon changes.</summary>
public sealed partial class RankUpBackground : Component
{
    private const string SwitchEvent = "Switch";

    [Authored] private Picture _ground;
    [Authored] private Picture _rayburst;
    [Authored] private Picture _speedlines;
    [Authored] private Picture _explode;

    [Authored, AnimationNeeds(Events = [SwitchEvent])]
    private Animator _animator;

    /// <returns>The wait for the moment of the change.</returns>
    public WaitForAnimationEvent Play(DragonClass dragonClass, float pace = 1)
    {
        _animator.Timeline.Speed = pace;
        _ground.Art = Sprites.Get($"nursery/fx/rank_ground_{NurturingUtils.GetColorName(dragonClass)}");
        _rayburst.Color = Swatches.DragonClasses.GetRankUpRayburst(dragonClass);
        _speedlines.Color = Swatches.DragonClasses.GetRankUpSpeedlines(dragonClass);
        _explode.Color = Swatches.DragonClasses.GetRankUpExplode(dragonClass);
        return _animator.WaitForEvent(SwitchEvent);
    }
}
