using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The landscape of a battle, and the dragons in it.</summary>
public sealed partial class BattleSceneView : Component
{
    [Authored] private BattleDragon _enemyTemplate;
    [Authored] private RectTransform _enemyDragonsParent;
    [Authored] private RectTransform _playerDragonsParent;
    [Authored] private BattleWaveSettings _waveSettings;
    [Authored] private Veil _veil;
    [Authored] private GameObject _water;
    [Authored] private DragonGestures _gestures;

    [Authored] private VillageLight _hours;

    /// <summary>By day, at dusk and at night.</summary>
    [Authored] private List<Lighting> _lightings = [];

    private readonly List<BattleDragon> _formerEnemies = [];
    private Lighting _lighting = new();

    public List<BattleDragon> PlayerDragons { get; } = [];

    public List<BattleDragon> EnemyDragons { get; } = [];

    public RectTransform EnemyDragonsParent => _enemyDragonsParent;

    public Veil Veil => _veil;

    public bool IsLake => _water.Active;

    /// <summary>An enemy has been struck down and has yet to vanish, perhaps one of the wave before.</summary>
    public bool IsAnyoneFalling => EnemyDragons.Exists(static enemy => enemy.IsFalling) || _formerEnemies.Exists(static enemy => enemy.IsFalling);

    /// <summary>A gem of this place has been taken up.</summary>
    public void NoteGemTaken(Vector3 place) => _gestures.Answer("watch", place);

    /// <summary>Two gems have changed places for nothing.</summary>
    public void NoteWastedSwap(Vector3 place) => _gestures.Answer("laugh", place);

    public void SetLighting(BattleModel.DifficultyGraphicSetting setting)
    {
        _lighting = _lightings[(int)setting];
        _hours.Follow(setting);
    }

    public void SetColorsOnGridImages(GridImage image) => image.SetColors(_lighting.Grid);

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
        _waveSettings.Place(actor, isAlone);
        actor.StandsInWater = IsLake;
        actor.Fallen.Connect(() => _gestures.Answer("wince", actor.Transform.Position));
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
    public void Prepare(BattleDragonData enemy, bool isAlone) =>
        BattleDragon.FindPuppet(enemy).Prepare(_waveSettings.GetScale(enemy, isAlone), LeadersHat.Find(enemy));

    protected override void OnEnabled() => _gestures.FindReason = static dragon => dragon.GetComponentInParent<BattleDragon>()?.Mood;

    private void Dismiss(BattleDragon enemy)
    {
        _formerEnemies.Add(enemy);
        enemy.Leave();
    }

    /// <summary>The colours of a time of day.</summary>
    public sealed partial class Lighting
    {
        [Authored] public GridBackgroundColors Grid { get; set; } = new();
        [Authored] public Color EmptyFrame { get; set; } = Color.White;
    }
}
