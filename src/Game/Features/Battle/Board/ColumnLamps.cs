using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// The beam above each column glows while its gems would hit somebody, so that the player sees it before he touches one. From those that
/// reach past the enemies in front, a trail leads to whom they hit. The ground is dark where nobody stands, and frozen where only ice is in their way.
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
    [Authored] private ColumnTrail _trailTemplate;

    /// <summary>Lies behind the enemies.</summary>
    [Authored] private RectTransform _trailRoot;

    private readonly List<Picture> _lamps = [];
    private readonly List<Picture> _shades = [];
    private readonly List<Picture> _frosts = [];
    private readonly List<ColumnTrail> _trails = [];
    private readonly List<BattleDragon> _enemies = [];
    private BattleSceneView _field = null!;

    /// <summary>Nobody explains them during the first lessons, and they would only raise questions there.</summary>
    private bool _hasTrails;

    public void Initialize(BattleSceneView field)
    {
        _field = field;
        _hasTrails = !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            var lamp = _template.Instantiate(Transform);
            lamp.Transform.AnchoredPosition = _gridView.GetPlace(new CellCoord(column, 0)) + new Vector2(0, _height);
            _lamps.Add(lamp);
            _shades.Add(LayOnGround(_shadeTemplate, column));
            _frosts.Add(LayOnGround(_frostTemplate, column));
            _trails.Add(_trailTemplate.Instantiate(_trailRoot));
            _trails[column].Transform.AnchoredPosition = lamp.Transform.AnchoredPosition;
        }
    }

    protected override void OnFrame()
    {
        if (_lamps.Count == 0)
        {
            return;
        }

        var step = FrameTime.DeltaTime / _fadeTime;
        List<BoardEffectView> marks = [.. _marks.Views];
        FindEnemies();
        var brightest = 0f;
        for (var column = 0; column < _lamps.Count; column++)
        {
            var (isAnybodyThere, isFrozen) = (IsAnybodyOver(column), IsFrozen(column, marks));
            Fade(_lamps[column], isAnybodyThere && !isFrozen, step);
            Fade(_frosts[column], isAnybodyThere && isFrozen, step);
            brightest = Math.Max(brightest, GetLight(column));
            ShowTrail(_trails[column], isFrozen || !_hasTrails ? null : FindBehindOthers(column), step);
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

    private static void ShowTrail(ColumnTrail trail, BattleDragon? enemy, float step)
    {
        trail.Opacity = Math.Clamp(trail.Opacity + (enemy is null ? -step : step), 0, 1);
        trail.LeadTo(enemy);
    }

    private void FindEnemies()
    {
        _enemies.Clear();
        foreach (var enemy in _field.EnemyDragons)
        {
            if (!enemy.IsDown && !enemy.IsFalling && !enemy.HasVanished())
            {
                _enemies.Add(enemy);
            }
        }
    }

    private bool IsAnybodyOver(int column)
    {
        foreach (var enemy in _enemies)
        {
            if (enemy.Model.IsOver(column))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Whom the column hits although others stand nearer to the board. Nobody while somebody draws all gems to himself.</summary>
    private BattleDragon? FindBehindOthers(int column)
    {
        BattleDragon? target = null;
        var frontRow = int.MaxValue;
        foreach (var enemy in _enemies)
        {
            if (enemy.Signs.Contains(DragonBehaviourType.Taunt))
            {
                return null;
            }

            frontRow = Math.Min(frontRow, (int)enemy.Model.Data.Row);
            if (enemy.Model.IsOver(column) && (target is null || IsNearer(enemy.Model, target.Model, column)))
            {
                target = enemy;
            }
        }

        return target is not null && (int)target.Model.Data.Row > frontRow ? target : null;
    }

    private static bool IsNearer(BattleDragonModel enemy, BattleDragonModel other, int column) =>
        (enemy.Data.Row, GetDistance(enemy, column)).CompareTo((other.Data.Row, GetDistance(other, column))) < 0;

    private static float GetDistance(BattleDragonModel enemy, int column) => Math.Abs(enemy.Data.Column + (enemy.Size / 2) - column - 0.5f);
}
