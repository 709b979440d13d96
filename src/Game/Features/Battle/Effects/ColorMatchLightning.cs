using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A bolt that jumps from one place to another.</summary>
public sealed partial class ColorMatchLightning : AnimatedEffectView
{
    /// <summary>The length of the drawing, in stage units.</summary>
    [Authored] private float _baseHeight;
    [Authored] private Picture _glow;

    public void Aim(Vector3 target, Color color)
    {
        var way = target - Transform.Position;
        Transform.LocalEulerAngles = new Vector3(0, 0, ProjectileView.AngleOf(way));
        Transform.LocalScale = new Vector3(Random.Shared.Next(2) == 0 ? -1 : 1, StageSpace.ToStage(way).Length() / _baseHeight, 1);
        _glow.Color = color;
    }
}
