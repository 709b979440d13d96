/*
 * Plays the arrival of a new star: Show puts up the dragon with one star fewer than it now has,
 * and AddStar moves the falling star over the empty place and waits for the animation's Landed
 * event. Then the stars are set to the full tier, the dragon cheers, and StarAnimationComplete
 * tells listeners such as RankUpPopupHandler to go on.
 */
using System.Collections;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A dragon that has just been trained, over its stars, into which the new one falls.</summary>
public sealed partial class RankUpShowcase : Component
{
    private const string Landed = "Landed";

    [Authored] private Picture _showcase;
    [Authored] private DragonFigure _dragon;
    [Authored] private StarTierComponentBlock _stars;
    [Authored] private RectTransform _newStar;
    [Authored] private AudioEvent _starSound;

    [Authored, AnimationNeeds(Events = [Landed])]
    private Animator _animator;

    public void Show(DragonData kind, int tier)
    {
        GameObject.Active = true;
        _showcase.Art = Sprites.Get($"nursery/ui/showcase_{NurturingUtils.GetColorName(kind.ClassType)}");
        _dragon.Show(kind, tier);
        // The tier already includes the new star. For tier 4, three stars are lit here and the
        // fourth, child 3, is where the new one lands.
        _stars.ShowWithActiveTiers(tier - 1, kind.MaxTier);
        StartRoutine(AddStar(tier, kind.MaxTier));
    }

    private IEnumerator AddStar(int tier, int maxTier)
    {
        yield return null;
        // The star's position is read next and would be out of date before the layout is rebuilt.
        _stars.Transform.RebuildLayout();
        _newStar.Position = _stars.Transform.Children[tier - 1].Position;
        yield return _animator.WaitForEvent(Landed);
        // If the showcase was disabled during the wait, the stars stay one short and
        // StarAnimationComplete isn't raised.
        if (IsActiveAndEnabled)
        {
            _stars.SetTiers(tier, maxTier);
            _dragon.Cheer();
            AudioPlayer.PlayOnce(_starSound);
            ApplicationFacade.GetEventBus<NurturingEventBus>().StarAnimationComplete.Invoke();
        }
    }
}
