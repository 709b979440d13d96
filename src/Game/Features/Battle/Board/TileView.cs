/*
 * Dresses one tile in the art of its type and colour, and drives its animator through named
 * states. Initialize has to come first, since ResetAnim and the appear sound go by the Type that
 * it stores. State changes go through Play; the hint and match methods then return an enumerator
 * that the caller must run to wait. Scaling is a separate routine on _targetToScale.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>One tile on the screen.</summary>
public sealed partial class TileView : Component
{
    private const string IdleState = "Idle";
    private const string SpecialIdleState = "Special";
    private const string HintState = "Hint";
    private const string MatchState = "Match";
    private const string AppearState = "Appear";
    private const string RiseState = "Rise";
    private const string LandState = "Land";
    private const string AnimationEventSpawnProjectile = "start_projectile";

    [Authored, AnimationNeeds(
        States = [IdleState, SpecialIdleState, HintState, MatchState, AppearState, RiseState, LandState], Events = [AnimationEventSpawnProjectile])]
    private Animator _animator;

    [Authored] private RectTransform _targetToScale;
    [Authored] private Picture _image;
    [Authored] private Picture _whiteGlowImage;
    [Authored] private Picture _coloredGlowImage;

    /// <summary>Of gems that do hardly any damage.</summary>
    [Authored] private Material _pale;

    private Routine? _scaleLerp;

    public TileType Type { get; private set; }

    public TileColor Color { get; private set; }

    public void Initialize(TileType type, TileColor color, bool isPale)
    {
        (Type, Color) = (type, color);
        // Null takes the pale material off again when a tile is initialized anew. The white glow
        // keeps its own.
        _image.Material = _coloredGlowImage.Material = isPale ? _pale : null;
        // Without a look in the tile set, the art and sizes stay as they were.
        if (AssetDatabase.TileSet.GetTile(type, color) is { } look)
        {
            _image.Art = look.Sprite;
            _whiteGlowImage.Art = look.WhiteGlow;
            _coloredGlowImage.Art = look.ColoredGlow;
            _image.SetNativeSize();
            _whiteGlowImage.SetNativeSize();
            _coloredGlowImage.SetNativeSize();
        }

        _targetToScale.LocalScale = Vector3.One;
        _animator.SetBool("special", type != TileType.Base);
        ResetAnim();
    }

    public void ResetAnim() => Play(Type == TileType.Base ? IdleState : SpecialIdleState);

    /// <summary>Comes out of the white of its match as a special tile.</summary>
    public void PlayAppearAnimation()
    {
        Play(AppearState);
        BattleSounds.Play(AudioEvents.Battle.GetCreateSpecial(Type));
    }

    public void PlayRiseAnimation() => Play(RiseState);

    public void PlayLandAnimation() => Play(LandState);

    /// <summary>Gives what to wait for until the tile has swayed. Its glow lies on its neighbours.</summary>
    public IEnumerator PlayHintAnimation()
    {
        Transform.SetAsLastSibling();
        Play(HintState);
        return _animator.WaitForStateEnd(HintState);
    }

    /// <summary>Gives what to wait for until the tile goes off.</summary>
    public IEnumerator PlayMatchAnimation(float pace)
    {
        Play(MatchState, pace);
        return _animator.WaitForEvent(AnimationEventSpawnProjectile);
    }

    public void ScaleTo(float target, float time)
    {
        // Two routines would write the same scale in turn. The new one sets out from the current
        // scale, so nothing jumps.
        _scaleLerp?.Stop();
        _scaleLerp = StartRoutine(LerpScale(_targetToScale.LocalScale, new Vector3(target, target, 1), time));
    }

    /// <summary>
    /// Sets the speed on each call, so the pace of a match doesn't carry over into the next state.
    /// </summary>
    private void Play(string state, float pace = 1)
    {
        _animator.Timeline.Speed = pace;
        _animator.Play(state);
        // Lets no time pass but applies the state now, so that a wait begun right afterwards finds
        // it.
        _animator.Advance(0);
    }

    private IEnumerator LerpScale(Vector3 from, Vector3 to, float time)
    {
        // With a time of 0.25 and frames of 0.1, the shares are 0.4 and 0.8, then the loop ends. A
        // time of zero skips it.
        for (var passed = FrameTime.DeltaTime; passed < time; passed += FrameTime.DeltaTime)
        {
            // OutBack passes 1 before it settles, and Lerp doesn't clamp, so the tile briefly
            // overshoots its target.
            _targetToScale.LocalScale = Vector3.Lerp(from, to, Easing.Apply(Ease.OutBack, passed / time));
            yield return null;
        }

        // The last share lies below 1, so the exact target is set here.
        _targetToScale.LocalScale = to;
    }
}
