/*
 * Colours a won star for a standing and hands out the listener of its animation events, through
 * which a caller can follow the animation.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A star that falls into its socket, in the colours of its league.</summary>
public sealed partial class ArenaStarWon : Component
{
    [Authored] private Picture _starLensImage;
    [Authored] private Picture _starGlowImage;
    [Authored] private Picture _starGoldImage;
    [Authored] private AnimationEventListener _animationEventListener;

    public void Setup(ArenaStanding arenaStanding)
    {
        // The lens and the glow depend on the league alone; the gold star is dressed by the full
        // standing.
        var league = ArenaUtil.GetLeagueName(arenaStanding);
        _starLensImage.Color = Swatches.Arena.GetStarLensAndExplodeColor(league);
        _starGlowImage.Color = Swatches.Arena.GetStarGlowColor(league);
        ArenaUtil.DressStar(_starGoldImage, arenaStanding);
    }

    public AnimationEventListener GetAnimationEventListener() => _animationEventListener;
}
