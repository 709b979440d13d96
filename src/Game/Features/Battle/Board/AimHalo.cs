using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Shines around an enemy whom gems would hit, in their colour: gold belongs to abilities. It bursts where they hit hard, as their numbers will,
/// and is no more than a ring where they do little.
/// </summary>
public sealed partial class AimHalo : Component
{
    private const float OpacityOfWeakRing = 0.6f;

    [Authored] private CanvasGroup _group;
    [Authored] private Picture _glow;
    [Authored] private Picture _ring;
    [Authored] private Picture _burst;

    /// <summary>In the order of the colours.</summary>
    [Authored] private Sprite[] _glows;
    [Authored] private Sprite[] _rings;
    [Authored] private Sprite[] _bursts;

    public float Opacity
    {
        set => _group.Alpha = value;
    }

    public void Surround(BattleDragon dragon, TileColor color, DamageType strength)
    {
        (_glow.Art, _ring.Art, _burst.Art) = (_glows[(int)color], _rings[(int)color], _bursts[(int)color]);
        _glow.GameObject.Active = strength == DamageType.Basic;
        _ring.GameObject.Active = strength != DamageType.Strong;
        _burst.GameObject.Active = strength == DamageType.Strong;
        _ring.Color = Color.White.WithAlpha(strength == DamageType.Weak ? OpacityOfWeakRing : 1);
        Transform.Position = dragon.HitPosition;
        Transform.LocalScale = Vector3.One * dragon.EffectScale;
    }
}
