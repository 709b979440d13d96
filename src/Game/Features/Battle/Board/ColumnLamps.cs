using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>
/// An arrowhead above each column glows while its gems would hit somebody, so that the player sees it before he touches one. Ice over the column
/// would stop them.
/// </summary>
public sealed partial class ColumnLamps : Component
{
    [Authored] private GridView _gridView;
    [Authored] private BoardEffectViews _marks;
    [Authored] private Picture _template;

    /// <summary>Above the middle of the upper gems.</summary>
    [Authored] private float _height;
    [Authored] private float _fadeTime = 0.25f;

    private readonly List<Picture> _lamps = [];
    private BattleSceneView _field = null!;

    public void Initialize(BattleSceneView field)
    {
        _field = field;
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            var lamp = _template.Instantiate(Transform);
            lamp.Transform.AnchoredPosition = _gridView.GetPlace(new CellCoord(column, 0)) + new Vector2(0, _height);
            _lamps.Add(lamp);
        }
    }

    protected override void OnFrame()
    {
        var step = FrameTime.DeltaTime / _fadeTime;
        List<BoardEffectView> marks = [.. _marks.Views];
        for (var column = 0; column < _lamps.Count; column++)
        {
            var opacity = _lamps[column].Color.A;
            _lamps[column].Color = _lamps[column].Color.WithAlpha(Math.Clamp(IsLit(column, marks) ? opacity + step : opacity - step, 0, 1));
        }
    }

    private bool IsLit(int column, List<BoardEffectView> marks)
    {
        if (marks.Exists(mark => mark.Effect.IsBlockingProjectile(column, y: 0)))
        {
            return false;
        }

        foreach (var enemy in _field.EnemyDragons)
        {
            if (!enemy.IsDown && !enemy.IsFalling && !enemy.HasVanished() && enemy.Model.IsOver(column))
            {
                return true;
            }
        }

        return false;
    }
}
