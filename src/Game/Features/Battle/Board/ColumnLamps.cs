using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>
/// The beam above each column glows while its gems would hit somebody, and the ground of the others is darker, so that the player sees it
/// before he touches one. Ice over the column would stop them.
/// </summary>
public sealed partial class ColumnLamps : Component
{
    [Authored] private GridView _gridView;
    [Authored] private BoardEffectViews _marks;
    [Authored] private Picture _template;

    /// <summary>Above the middle of the upper gems.</summary>
    [Authored] private float _height;
    [Authored] private float _fadeTime = 0.25f;
    [Authored] private Picture _shadeTemplate;

    /// <summary>Lies behind the gems.</summary>
    [Authored] private RectTransform _shadeRoot;
    [Authored] private float _shadeOpacity = 0.5f;

    private readonly List<Picture> _lamps = [];
    private readonly List<Picture> _shades = [];
    private BattleSceneView _field = null!;

    public void Initialize(BattleSceneView field)
    {
        _field = field;
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            var lamp = _template.Instantiate(Transform);
            lamp.Transform.AnchoredPosition = _gridView.GetPlace(new CellCoord(column, 0)) + new Vector2(0, _height);
            _lamps.Add(lamp);
            var shade = _shadeTemplate.Instantiate(_shadeRoot);
            shade.Transform.AnchoredPosition = _gridView.GetUpperEdge(column);
            _shades.Add(shade);
        }
    }

    protected override void OnFrame()
    {
        var step = FrameTime.DeltaTime / _fadeTime;
        List<BoardEffectView> marks = [.. _marks.Views];
        var brightest = 0f;
        for (var column = 0; column < _lamps.Count; column++)
        {
            var opacity = _lamps[column].Color.A;
            _lamps[column].Color = _lamps[column].Color.WithAlpha(Math.Clamp(IsLit(column, marks) ? opacity + step : opacity - step, 0, 1));
            brightest = Math.Max(brightest, _lamps[column].Color.A);
        }

        // There is nothing to tell between two waves.
        for (var column = 0; column < _shades.Count; column++)
        {
            _shades[column].Color = _shades[column].Color.WithAlpha((brightest - _lamps[column].Color.A) * _shadeOpacity);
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
