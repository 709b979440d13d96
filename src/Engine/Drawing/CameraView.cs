/*
 * Gathers what one camera shows of a built draw list, so Look must run before Get hands out groups
 * by index.
 */
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>What one camera sees of the scenes, far to near.</summary>
internal sealed class CameraView
{
    private readonly List<(DrawGroup Group, float Distance)> _seen = [];

    public int Count => _seen.Count;

    public void Look(Camera camera, DrawList list)
    {
        Clear();
        foreach (var group in list.World)
        {
            var distance = camera.ToView(group.Root.Position).Z;
            var isOnLayer = (camera.CullingMask & (1 << group.Root.GameObject.Layer)) != 0;
            // Only the perspective kind drops what is level with or behind it.
            if (isOnLayer && distance < camera.FarClip && (distance > 0 || !camera.Perspective))
            {
                _seen.Add((group, distance));
            }
        }

        // Equal distances fall back to step order, as the sort itself isn't stable.
        _seen.Sort(static (a, b) => (-a.Distance, a.Group.First).CompareTo((-b.Distance, b.Group.First)));
    }

    public void Clear() => _seen.Clear();

    public (DrawGroup Group, Projection Projection) Get(int index, Camera camera, SKRect stage) =>
        (_seen[index].Group, Projection.Of(camera, _seen[index].Distance, stage));
}
