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

    /// <summary>Gems fly straight up, so the trail only hints at the side of whom they hit. Over the next column it would promise that its gems hit him, too.</summary>
    [Authored] private float _longestTurn = 40;

    /// <summary>Beside its length. A short trail that turned further would have the corner of its first step behind the board.</summary>
    [Authored] private float _steepestTurn = 0.15f;

    [Authored] private GameObject _touch;

    private BattleDragon? _enemy;

    public float Opacity
    {
        get => _group.Alpha;
        set => _group.Alpha = value;
    }

    /// <summary>Whoever holds it or taps it wants to know what it means, and sees to whom it leads.</summary>
    public void Explain()
    {
        if (_enemy is { IsAlive: true, Model: { Battle: { Interactable: true } battle } enemy })
        {
            battle.EventBus.ShowNotification.Invoke(BattleRemarks.MeaningOfTrail);
            battle.EventBus.SpokenOf.Invoke(enemy);
        }
    }

    /// <param name="enemy">Nobody where it fades.</param>
    public void LeadTo(BattleDragon? enemy)
    {
        _enemy = enemy;
        _touch.Active = enemy is { Model.Battle.Interactable: true };
        if (enemy is null)
        {
            return;
        }

        var way = StageSpace.ToStage(enemy.Transform.Position) - StageSpace.ToStage(Transform.Position) - new Vector2(0, _distance);
        var turn = Math.Clamp(way.Y * _steepestTurn, 0, _longestTurn);
        way.X = Math.Clamp(way.X, -turn, turn);
        Transform.LocalEulerAngles = new Vector3(0, 0, -float.RadiansToDegrees(MathF.Atan2(way.X, way.Y)));
        foreach (var step in _steps)
        {
            step.GameObject.Active = step.AnchoredPosition.Y < way.Length();
        }
    }
}
