using Kelvar.Engine;

namespace Kelvar;

/// <summary>Goes on from a column to the enemy whom its gems would hit, along the way that they fly.</summary>
public sealed partial class AimBeam : Component
{
    [Authored] private CanvasGroup _group;
    [Authored] private Picture _light;

    public float Opacity
    {
        set => _group.Alpha = value;
    }

    public void Reach(BattleDragon target, Color color)
    {
        var way = target.GetHitPositionOver(Transform.Position) - Transform.Position;
        Transform.LocalEulerAngles = Transform.LocalEulerAngles with { Z = ProjectileView.AngleOf(way) };
        Transform.Size = Transform.Size with { Y = StageSpace.ToStage(way).Length() };
        _light.Color = color;
    }
}
