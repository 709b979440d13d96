using System.Numerics;

namespace Kelvar.Engine;

/// <summary>The two measures of the stage. Its middle is zero in both; x runs to the right and y upward.</summary>
public static class StageSpace
{
    /// <summary>Width and height of the stage in stage units, whatever the window's size.</summary>
    public static readonly Vector2 Size = new(1152, 2048);

    /// <summary>Height of the stage in world units.</summary>
    public const float WorldHeight = 10;

    /// <summary>Stage units in one world unit.</summary>
    public const float UnitsPerWorldUnit = 204.8f;

    /// <summary>From stage units about the middle to the world.</summary>
    public static Vector3 ToWorld(Vector2 stage) => new(stage / UnitsPerWorldUnit, 0);

    /// <summary>From the world to stage units about the middle.</summary>
    public static Vector2 ToStage(Vector3 world) => new Vector2(world.X, world.Y) * UnitsPerWorldUnit;

    /// <summary>What a part of an object covers, in stage units about the middle.</summary>
    public static Rect ToStage(RectTransform place, Rect part)
    {
        var (one, other) = (ToStage(place.TransformPoint(new Vector3(part.Min, 0))), ToStage(place.TransformPoint(new Vector3(part.Max, 0))));
        return Rect.FromCorners(Vector2.Min(one, other), Vector2.Max(one, other));
    }
}
