using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>
/// Shots fly straight up. While the player holds a gem, halos tell whom it would hit, or all whom a special one would when it goes off, and
/// their ground brightens. The columns that hit the same enemies are lit, and those that hit nobody darken. Abilities aim at the enemy that
/// the player has tapped, but gems don't: the columns that would hit it are lit for a moment, or those who stand in the way.
/// </summary>
public sealed partial class ColumnLights : Component
{
    [Authored] private GridView _gridView;
    [Authored] private Picture _template;

    /// <summary>Lies behind the enemies.</summary>
    [Authored] private CanvasGroup _halo;
    [Authored] private Color _hit;
    [Authored] private Color _miss;
    [Authored] private float _hitOpacity = 0.4f;
    [Authored] private float _missOpacity = 0.6f;

    /// <summary>A swift move is over before anything is seen.</summary>
    [Authored] private float _delay = 0.1f;
    [Authored] private float _fadeTime = 0.15f;


    /// <summary>How long the columns below an enemy that was tapped are lit.</summary>
    [Authored] private float _pointingTime = 1.5f;

    private readonly BusConnections _connections = new();
    private readonly List<Picture> _columns = [];
    private readonly List<CanvasGroup> _halos = [];
    private BattleManager _manager = null!;
    private IBattleDragon? _chosen;
    private bool _isHeld;
    private float _time;
    private float _pointingLeft;

    /// <summary>Whom the gem that is held would hit. Two enemies beside each other may share a column.</summary>
    public IReadOnlyList<BattleDragon> Aimed
    {
        get;
        private set
        {
            Light(field, isOn: false);
            field = value;
            Light(field, isOn: true);
        }
    } = [];

    public void Initialize(BattleManager manager)
    {
        _manager = manager;
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            _columns.Add(_template.Instantiate(Transform));
        }

        _halos.Add(_halo);
        var output = manager.OutputEventBus;
        _connections.Connect(output.InitializeDragTile, Show);
        _connections.Connect(output.EnteredTile, _ => Hide());
        _connections.Connect(output.TileTapped, _ => Hide());
        _connections.Connect(output.ReleasedTile, Hide);
        _connections.Connect(manager.EventBus.FocusedDragonChanged, PointAt);
    }

    public void Deinitialize() => _connections.Dispose();

    protected override void OnFrame()
    {
        if (_pointingLeft > 0 && (_pointingLeft -= FrameTime.DeltaTime) <= 0)
        {
            Hide();
        }

        if (!_isHeld && _time <= 0)
        {
            return;
        }

        _time = Math.Clamp(_time + (_isHeld ? FrameTime.DeltaTime : -FrameTime.DeltaTime), 0, _delay + _fadeTime);
        var strength = Math.Max(0, _time - _delay) / _fadeTime;
        _halos.ForEach(halo => halo.Alpha = strength);
        _columns.ForEach(column => column.Color = column.Color.WithAlpha(strength * (column.Color.R == _hit.R ? _hitOpacity : _missOpacity)));
    }

    private static void Light(IReadOnlyList<BattleDragon> dragons, bool isOn)
    {
        foreach (var dragon in dragons)
        {
            dragon.Ground?.IsAimedAt = isOn;
        }
    }

    private void Hide() => (_isHeld, Aimed) = (false, []);

    /// <summary>The battle tells after each turn anew who is chosen.</summary>
    private void PointAt(IBattleDragon? chosen)
    {
        if (chosen == _chosen)
        {
            return;
        }

        _chosen = chosen;
        Hide();
        if (chosen is BattleDragon dragon)
        {
            _pointingLeft = _pointingTime;
            var targets = FindTargetsOfColumns(0);
            Show(targets, FindWhomToHitFirst(dragon, targets), static _ => true);
        }
    }

    /// <summary>The enemy itself, or those who catch all gems that would hit it.</summary>
    private List<BattleDragon> FindWhomToHitFirst(BattleDragon wanted, List<List<BattleDragon>> targets)
    {
        if (targets.Exists(hit => hit.Contains(wanted)))
        {
            return [wanted];
        }

        _manager.EventBus.ShowNotification.Invoke("battle_float_in_the_way");
        return [.. targets.Where((_, column) => wanted.Model.IsOver(column)).SelectMany(static hit => hit).Distinct()];
    }

    private void Show(CellCoord cell)
    {
        _pointingLeft = 0;
        Show(FindTargetsOfColumns(cell.y), [.. FindShots(cell).SelectMany(FindTargets).Distinct()], static others => others.Count == 0);
    }

    /// <summary>There is nothing to tell of an enemy so large that every column hits it.</summary>
    private void Show(List<List<BattleDragon>> targets, List<BattleDragon> aimed, Predicate<List<BattleDragon>> isDark)
    {
        Aimed = aimed;
        (_isHeld, _time) = (Aimed.Count == 0 || targets.Exists(others => !others.SequenceEqual(Aimed)), 0);
        for (var column = 0; column < _columns.Count; column++)
        {
            var isLit = targets[column].Intersect(Aimed).Any();
            _columns[column].Transform.AnchoredPosition = FindUpperEdge(column);
            _columns[column].GameObject.Active = isLit || isDark(targets[column]);
            _columns[column].Color = (isLit ? _hit : _miss).WithAlpha(0);
        }

        while (_halos.Count < Aimed.Count)
        {
            _halos.Add(_halo.Instantiate(_halo.Transform.Parent));
        }

        foreach (var (index, halo) in _halos.Index())
        {
            halo.Alpha = 0;
            halo.GameObject.Active = index < Aimed.Count;
            if (index < Aimed.Count)
            {
                halo.Transform.Position = Aimed[index].HitPosition;
                halo.Transform.LocalScale = Vector3.One * Aimed[index].EffectScale;
            }
        }
    }

    private List<List<BattleDragon>> FindTargetsOfColumns(int row) =>
        [.. Enumerable.Range(0, _columns.Count).Select(column => FindTargets(new CellCoord(column, row)))];

    private List<CellCoord> FindShots(CellCoord cell)
    {
        var shots = new List<CellCoord>();
        if (_manager.Board.TileGrid[cell] is { TapToTrigger: true })
        {
            MatchPredictor.Predict(_manager.Board, new TileSwap(cell, cell), tile => shots.Add(tile.Coordinates));
        }

        return shots.Count > 0 ? shots : [cell];
    }

    private List<BattleDragon> FindTargets(CellCoord cell) =>
        [.. _manager.BattleSystem.FindTargets(cell).Select(static target => target.DragonInstance).OfType<BattleDragon>()];

    private Vector2 FindUpperEdge(int column)
    {
        var (top, below) = (_gridView.GetTilePosition(new CellCoord(column, 0)), _gridView.GetTilePosition(new CellCoord(column, 1)));
        return StageSpace.ToStage(top + ((top - below) / 2));
    }
}
