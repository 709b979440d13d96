using Kelvar.Engine;

namespace Kelvar;

/// <summary>An effect that is as long as the way that it covers. It points up.</summary>
public sealed partial class ScalableAbilityVfx : Component
{
    /// <summary>The length of the drawing, in stage units.</summary>
    [Authored] private float _baseHeight;

    public void Scale(float targetSize) => Transform.LocalScale = Transform.LocalScale with { Y = targetSize / _baseHeight };
}
