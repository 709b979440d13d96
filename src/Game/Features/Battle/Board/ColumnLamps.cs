using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>
/// The beam above each column glows while its gems would hit somebody, so that the player sees it before he touches one. The ground is dark where
/// nobody stands, and frozen where only ice is in their way.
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
    [Authored] private Picture _frostTemplate;

    private readonly List<Picture> _lamps = [];
    private readonly List<Picture> _shades = [];
    private readonly List<Picture> _frosts = [];
    private BattleSceneView _field = null!;

    public void Initialize(BattleSceneView field)
    {
        _field = field;
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            var lamp = _template.Instantiate(Transform);
            lamp.Transform.AnchoredPosition = _gridView.GetPlace(new CellCoord(column, 0)) + new Vector2(0, _height);
            _lamps.Add(lamp);
            _shades.Add(LayOnGround(_shadeTemplate, column));
            _frosts.Add(LayOnGround(_frostTemplate, column));
        }
    }

    protected override void OnFrame()
    {
        var step = FrameTime.DeltaTime / _fadeTime;
        List<BoardEffectView> marks = [.. _marks.Views];
        var brightest = 0f;
        for (var column = 0; column < _lamps.Count; column++)
        {
            var (isAnybodyThere, isFrozen) = (IsAnybodyOver(column), IsFrozen(column, marks));
            Fade(_lamps[column], isAnybodyThere && !isFrozen, step);
            Fade(_frosts[column], isAnybodyThere && isFrozen, step);
            brightest = Math.Max(brightest, GetLight(column));
        }

        // There is nothing to tell between two waves.
        for (var column = 0; column < _shades.Count; column++)
        {
            _shades[column].Color = _shades[column].Color.WithAlpha((brightest - GetLight(column)) * _shadeOpacity);
        }
    }

    private static void Fade(Picture picture, bool isShown, float step) =>
        picture.Color = picture.Color.WithAlpha(Math.Clamp(picture.Color.A + (isShown ? step : -step), 0, 1));

    private Picture LayOnGround(Picture template, int column)
    {
        var ground = template.Instantiate(_shadeRoot);
        ground.Transform.AnchoredPosition = _gridView.GetUpperEdge(column);
        return ground;
    }

    private static bool IsFrozen(int column, List<BoardEffectView> marks)
    {
        foreach (var mark in marks)
        {
            if (mark.Effect.IsBlockingProjectile(column, y: 0))
            {
                return true;
            }
        }

        return false;
    }

    private float GetLight(int column) => Math.Min(_lamps[column].Color.A + _frosts[column].Color.A, 1);

    private bool IsAnybodyOver(int column)
    {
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
