using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shines around an enemy whom gems would hit, in their colour: gold belongs to abilities.</summary>
public sealed partial class AimHalo : Component
{
    [Authored] private CanvasGroup _group;
    [Authored] private Picture _glow;
    [Authored] private Picture _ring;

    /// <summary>In the order of the colours.</summary>
    [Authored] private Sprite[] _glows;
    [Authored] private Sprite[] _rings;

    public float Opacity
    {
        set => _group.Alpha = value;
    }

    public void Surround(BattleDragon dragon, TileColor color)
    {
        (_glow.Art, _ring.Art) = (_glows[(int)color], _rings[(int)color]);
        Transform.Position = dragon.HitPosition;
        Transform.LocalScale = Vector3.One * dragon.EffectScale;
    }
}
