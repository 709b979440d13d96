using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon that stands large and whole on a stage, to be admired.</summary>
public static class StandingDragon
{
    public const string Idle = "idle";

    /// <summary>Between its feet, so that they stay on the ground whatever its size.</summary>
    private static readonly Vector2 Ground = new(0.5f, 0.08f);

    /// <param name="reach">How far there is room to either side of the anchor. One with a long tail steps aside for it, and is smaller if that isn't enough.</param>
    public static GameObject Place(LoadedDragonAssets loaded, RectTransform anchor, float reach)
    {
        var ownScale = AssetDatabase.GetDragon(loaded.Id)!.GachaScale;
        var dragon = loaded.Template.Instantiate(anchor, active: true);
        dragon.Transform.Pivot = Ground;
        dragon.Transform.Stretch();
        var area = dragon.GetComponent<Puppet>()!.GetPaintedArea();
        var (left, right) = (area.Min.X * ownScale.X, area.Max.X * ownScale.X);
        var scale = MathF.Min(1, 2 * reach / (right - left));
        var aside = MathF.Max(0, -reach - (left * scale)) - MathF.Max(0, (right * scale) - reach);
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
