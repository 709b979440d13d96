using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// Looks along its z axis. The flat kind keeps all sizes; the perspective kind draws flat things the smaller the farther away,
/// by one pin-hole projection. Viewport points run from 0, 0 at the lower left to 1, 1, with the distance as z.
/// </summary>
[Element("camera")]
public sealed partial class Camera : Component
{
    /// <summary>The one that draws first; none while only the interface is shown.</summary>
    public static Camera? Main => Stage.Current.Cameras is [var first, ..] ? first : null;

    [Authored]
    public bool Perspective { get; set; }

    /// <summary>Vertical angle of sight in degrees, of the perspective kind.</summary>
    [Authored]
    public float FieldOfView { get; set; } = 60;

    /// <summary>Half the height that the flat kind sees, in world units.</summary>
    [Authored]
    public float OrthographicSize { get; set; } = StageSpace.WorldHeight / 2;

    /// <summary>Cameras with a higher depth draw over those with a lower one.</summary>
    [Authored]
    public float Depth
    {
        get;
        set
        {
            field = value;
            if (Running)
            {
                Stage.Current.RemoveCamera(this);
                Stage.Current.AddCamera(this);
            }
        }
    }

    [Authored]
    public float FarClip { get; set; } = 1000;

    /// <summary>One bit for each render layer it shows.</summary>
    public int CullingMask { get; set; } = ~(1 << RenderLayers.Of("UI"));

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Transform.Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Transform.Rotation);

    public Vector3 WorldToViewport(Vector3 world)
    {
        var seen = ToView(world);
        var half = HalfSize(seen.Z);
        return new Vector3(0.5f + (seen.X / half.X / 2), 0.5f + (seen.Y / half.Y / 2), seen.Z);
    }

    /// <summary>The world point at a viewport point and a distance (z) from the camera.</summary>
    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var half = HalfSize(viewport.Z);
        var seen = new Vector3((viewport.X - 0.5f) * 2 * half.X, (viewport.Y - 0.5f) * 2 * half.Y, viewport.Z);
        return Vector3.Transform(seen, Transform.Rotation) + Transform.Position;
    }

    /// <summary>Where the interface must stand, in its own world, to cover a point that this camera sees.</summary>
    public Vector3 WorldToInterface(Vector3 world)
    {
        var viewport = WorldToViewport(world);
        return StageSpace.ToWorld((new Vector2(viewport.X, viewport.Y) - new Vector2(0.5f)) * StageSpace.Size);
    }

    protected override void OnEnabled() => Stage.Current.AddCamera(this);

    protected override void OnDisabled() => Stage.Current.RemoveCamera(this);

    /// <summary>A point in front of the camera: x to its right, y up, z the distance.</summary>
    internal Vector3 ToView(Vector3 world) =>
        Vector3.Transform(world - Transform.Position, Quaternion.Inverse(Transform.Rotation));

    /// <summary>Half the width and height of what is seen at a distance.</summary>
    internal Vector2 HalfSize(float distance)
    {
        var height = Perspective ? MathF.Max(distance, 0.001f) * MathF.Tan(FieldOfView * MathF.PI / 360) : OrthographicSize;
        return new Vector2(height * StageSpace.Size.X / StageSpace.Size.Y, height);
    }
}
