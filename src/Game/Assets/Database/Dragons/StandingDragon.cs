using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon that stands large and whole on a stage, to be admired.</summary>
public static class StandingDragon
{
    public const string Idle = "idle";

    /// <summary>Between its feet, so that they stay on the ground whatever its size.</summary>
    private static readonly Vector2 Ground = new(0.5f, 0.08f);

    /// <param name="room">
    /// How far there is room to either side of its feet, and above them. One with a long tail steps aside for it. Where that isn't enough, it is smaller.
    /// </param>
    public static GameObject Place(LoadedDragonAssets loaded, RectTransform anchor, Vector2 room)
    {
        var ownScale = AssetDatabase.GetDragon(loaded.Id)!.GachaScale;
        var dragon = loaded.Template.Instantiate(anchor, active: true);
        dragon.Transform.Pivot = Ground;
        dragon.Transform.Stretch();
        var area = dragon.GetComponent<Puppet>()!.GetPaintedArea();
        var (left, right) = (area.Min.X * ownScale.X, area.Max.X * ownScale.X);
        var scale = MathF.Min(1, MathF.Min(2 * room.X / (right - left), room.Y / (area.Max.Y * ownScale.Y)));
        var aside = MathF.Max(0, -room.X - (left * scale)) - MathF.Max(0, (right * scale) - room.X);
        dragon.Transform.LocalScale = ownScale * scale;
        dragon.Transform.AnchoredPosition += new Vector2(aside, 0);
        return dragon;
    }

    /// <summary>It goes on standing when it is shown again, although its clips begin with a flight.</summary>
    public static AnimationPlayer Animate(GameObject dragon, AnimationController clips)
    {
        var motion = dragon.GetOrAddComponent<AnimationPlayer>();
        (motion.PlayAutomatically, motion.Animation) = (false, clips);
        motion.Play(Idle);
        return motion;
    }
}
