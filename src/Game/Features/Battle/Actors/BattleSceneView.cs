using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The landscape of a battle, and the field on which the enemies stand: each over the columns of the board that it covers.</summary>
public sealed partial class BattleSceneView : Component
{
    [Authored] private BattleDragon _enemyTemplate;
    [Authored] private RectTransform _enemyDragonsParent;
    [Authored] private RectTransform _playerDragonsParent;
    [Authored] private Veil _veil;

    /// <summary>They take the colour of the time of day.</summary>
    [Authored] private Picture[] _landscape;
    [Authored] private float _columnWidth;

    /// <summary>In the order of <see cref="BattleRow"/>, for a dragon two columns wide.</summary>
    [Authored] private List<Stand> _rows = [];
    [Authored] private Stand _alphaAlone = new();
    [Authored] private Stand _alphaWithEscort = new();

    /// <summary>No figure reaches higher than this, whatever its size.</summary>
    [Authored] private float _ceiling;

    /// <summary>By day, at dusk and at night.</summary>
    [Authored] private List<Lighting> _lightings = [];

    private readonly List<BattleDragon> _formerEnemies = [];
    private Lighting _lighting = new();

    public List<BattleDragon> PlayerDragons { get; } = [];

    public List<BattleDragon> EnemyDragons { get; } = [];

    public RectTransform EnemyDragonsParent => _enemyDragonsParent;

    public Veil Veil => _veil;

    public void SetLighting(BattleModel.DifficultyGraphicSetting setting)
    {
        _lighting = _lightings[(int)setting];
        Array.ForEach(_landscape, part => part.Color = _lighting.Light);
    }

    public void SetColorsOnGridImages(GridImage image) => image.SetColor(_lighting.Color1, _lighting.Color2);

    public Color GetColorForEmptyFrame() => _lighting.EmptyFrame;

    public void OcclusionStateChanged(bool occluded) => GetComponent<CanvasGroup>()!.Alpha = occluded ? 0 : 1;

    public BattleDragon AddPlayerDragon(BattleDragonModel model, BattleProjectilesLayer layer)
    {
        var actor = new GameObject($"PlayerDragon {model.TeamPosition}", _playerDragonsParent).AddComponent<BattleDragon>();
        actor.Initialize(model, layer);
        PlayerDragons.Add(actor);
        return actor;
    }

    /// <summary>An earlier actor of the same dragon leaves the field.</summary>
    public BattleDragon AddEnemyDragon(BattleDragonModel model, BattleProjectilesLayer layer, bool isAlone)
    {
        if (model.DragonInstance is BattleDragon earlier && EnemyDragons.Remove(earlier))
        {
            Dismiss(earlier);
        }

        var actor = _enemyTemplate.Instantiate(_enemyDragonsParent);
        actor.GameObject.Name = $"EnemyDragon {model.DragonId}";
        actor.Initialize(model, layer);
        Place(actor, isAlone);
        EnemyDragons.Add(actor);
        foreach (var enemy in EnemyDragons.OrderByDescending(static enemy => enemy.Transform.AnchoredPosition.Y))
        {
            enemy.Transform.SetAsLastSibling();
        }

        return actor;
    }

    /// <summary>Those that are still falling may finish; their objects go with the wave after.</summary>
    public void ClearEnemies()
    {
        _formerEnemies.ForEach(static enemy => enemy.GameObject.Destroy());
        _formerEnemies.Clear();
        EnemyDragons.ForEach(Dismiss);
        EnemyDragons.Clear();
    }

    /// <summary>Has the figure of an enemy drawn ahead of its wave.</summary>
    public void Prepare(BattleDragonData enemy, bool isAlone) => BattleDragon.FindPuppet(enemy).Prepare(GetStand(enemy, isAlone).Scale);

    private void Dismiss(BattleDragon enemy)
    {
        _formerEnemies.Add(enemy);
        enemy.Leave();
    }

    private void Place(BattleDragon actor, bool isAlone)
    {
        var data = actor.Model.Data;
        var (stand, scale) = GetStand(data, isAlone);
        var middle = actor.Model.IsAlpha ? 0 : data.Column + ((actor.Model.Size - BattleSystem.GridWidth) / 2);
        actor.Transform.AnchoredPosition = new Vector2(middle * _columnWidth, stand.Feet);
        actor.PlateDistance = stand.Plate;
        actor.SetSize(scale, facesRight: middle < -0.25f);
    }

    private (Stand Stand, float Scale) GetStand(BattleDragonData enemy, bool isAlone)
    {
        const float figureHeight = 440;
        if (enemy.Data.Species.IsAlphaSpecies())
        {
            var own = isAlone ? _alphaAlone : _alphaWithEscort;
            return (own, own.Scale);
        }

        var row = _rows[Math.Clamp((int)enemy.Row, 0, _rows.Count - 1)];
        var scale = row.Scale * MathF.Pow(enemy.AdjustedSize / 2, 0.7f) * (1 + (float)(enemy.BossAdjustment?.ScaleIncrease ?? 0));
        return (row, Math.Min(scale, (_ceiling - row.Feet) / figureHeight));
    }

    /// <summary>Where a dragon stands, and how large it is there.</summary>
    public sealed partial class Stand
    {
        [Authored] public float Feet { get; set; }
        [Authored] public float Scale { get; set; }

        /// <summary>From the feet down to the middle of the plate.</summary>
        [Authored] public float Plate { get; set; }
    }

    /// <summary>The colours of a time of day.</summary>
    public sealed partial class Lighting
    {
        [Authored] public Color Light { get; set; } = Color.White;
        [Authored] public Color Color1 { get; set; } = Color.Clear;
        [Authored] public Color Color2 { get; set; } = Color.Clear;
        [Authored] public Color EmptyFrame { get; set; } = Color.White;
    }
}
