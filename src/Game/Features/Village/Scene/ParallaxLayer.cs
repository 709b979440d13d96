using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Moves with the village's camera: the nearer, the more.</summary>
public sealed partial class ParallaxLayer : Component
{
    /// <summary>Share of the camera's movement. 0 is as far away as the sky.</summary>
    [Authored]
    public float Share { get; set; }

    internal void Follow(float camera) => Transform.AnchoredPosition = new Vector2(-camera * Share, Transform.AnchoredPosition.Y);
}
