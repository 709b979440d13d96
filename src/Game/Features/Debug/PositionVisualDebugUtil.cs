/*
 * Draws crosses, squares and lines at world positions out of thin coloured pictures, each on a
 * canvas of its own. DrawVector and DrawGizmo break their figures down into lines, and
 * DrawLineBetween makes the objects and starts the routine that removes them. The lines share
 * nothing but DrawColor, which is read when a line is made, so set it before drawing.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Marks places of the world for a while, over everything else. Sizes are world units and durations seconds.</summary>
public static class PositionVisualDebugUtil
{
    /// <summary>
    /// In stage units, unlike the sizes passed in, because it goes into SizeDelta beside a length
    /// measured on the stage.
    /// </summary>
    private const float LineWidth = 4;

    /// <summary>
    /// Both diagonals have length 1, so a size multiplied by them is the distance from the centre
    /// to a tip or corner.
    /// </summary>
    private static readonly Vector3 Rising = Vector3.Normalize(new(1, 1, 0));
    private static readonly Vector3 Falling = Vector3.Normalize(new(1, -1, 0));

    public enum Shape
    {
        Cross = 0,
        Square = 1,
    }

    public static Color DrawColor { get; set; } = new(0, 1, 1);

    public static void DrawGizmo(Vector3 worldPosition, float size, Shape shape, float duration)
    {
        // With size 10, u is about (7.07, 7.07) and v about (7.07, -7.07). The cross joins
        // opposite points, 20 apart; the square runs round -v, u, v, -u and back, with sides of
        // about 14.14. An undefined shape draws nothing.
        var (u, v) = (size * Rising, size * Falling);
        (Vector3 From, Vector3 To)[] lines = shape switch
        {
            Shape.Cross => [(-v, v), (u, -u)],
            Shape.Square => [(-v, u), (u, v), (v, -u), (-u, -v)],
            _ => [],
        };
        foreach (var (from, to) in lines)
        {
            DrawLineBetween(worldPosition + from, worldPosition + to, duration);
        }
    }

    public static void DrawVector(Vector3 originPosition, Vector3 targetPosition, float pointSize, float duration)
    {
        DrawGizmo(originPosition, pointSize, Shape.Square, duration);
        DrawGizmo(targetPosition, pointSize, Shape.Cross, duration);
        DrawLineBetween(originPosition, targetPosition, duration);
    }

    public static void DrawLineBetween(Vector3 originPosition, Vector3 targetPosition, float duration)
    {
        var layer = new GameObject("DebugLine");
        var canvas = layer.AddComponent<Canvas>();
        (canvas.SortingLayer, canvas.SortingOrder) = (SortingLayer.ErrorMessages, short.MaxValue);

        // Length and angle are taken on the stage, while the middle point below stays in world
        // space. A way of (3, 4) gives a length of 5 and a turn of about 53 degrees.
        var way = StageSpace.ToStage(targetPosition) - StageSpace.ToStage(originPosition);
        var line = new GameObject("line", layer.Transform).AddComponent<Picture>();
        line.IsBlock = true;
        line.Color = DrawColor;
        line.CatchesPointer = false;
        line.Transform.SizeDelta = new Vector2(way.Length(), LineWidth);
        line.Transform.Position = (originPosition + targetPosition) / 2;
        line.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
        // The routine runs on the line but destroys its parent layer, so that canvas and line go
        // together.
        line.StartRoutine(RemoveAfter(duration, layer));
    }

    private static IEnumerator RemoveAfter(float seconds, GameObject layer)
    {
        yield return new WaitForSeconds(seconds);
        layer.Destroy();
    }
}
