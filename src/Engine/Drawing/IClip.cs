using System.Numerics;

namespace Kelvar.Engine;

/// <summary>A component that cuts off what its children show outside a shape.</summary>
public interface IClip
{
    /// <summary>Sets the clip. The canvas is placed as for a graphic of the same object.</summary>
    void Clip(Painter painter);

    /// <summary>Whether a point of the object's own space lies inside, so that children can be touched there.</summary>
    bool Contains(Vector2 point);
}
