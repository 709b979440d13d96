using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Leads over the ground from a column to the enemy behind the others whom its gems hit.</summary>
public sealed partial class ColumnTrail : Component
{
    [Authored] private CanvasGroup _group;

    /// <summary>From the column on.</summary>
    [Authored] private RectTransform[] _steps;

    /// <summary>Between the feet of an enemy and the end of the trail, so that it isn't hidden by his bar.</summary>
    [Authored] private float _distance = 76;

    /// <summary>Gems fly straight up, so the trail only turns towards whom they hit.</summary>
    [Authored] private float _longestTurn = 130;

    public float Opacity
    {
        get => _group.Alpha;
        set => _group.Alpha = value;
    }

    public void LeadTo(BattleDragon enemy)
    {
        var way = StageSpace.ToStage(enemy.Transform.Position) - StageSpace.ToStage(Transform.Position) - new Vector2(0, _distance);
        way.X = Math.Clamp(way.X, -_longestTurn, _longestTurn);
        Transform.LocalEulerAngles = new Vector3(0, 0, -float.RadiansToDegrees(MathF.Atan2(way.X, way.Y)));
        foreach (var step in _steps)
        {
            step.GameObject.Active = step.AnchoredPosition.Y < way.Length();
        }
    }
}
