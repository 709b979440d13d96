using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>
/// Shows the board. Row 0 is at the top, next to the enemies: tiles rise into the gaps, and new ones enter from below. It plays what the
/// battle has decided and is usually behind it, so it never asks the battle's board where a tile is.
/// </summary>
public sealed partial class GridView : Component
{
    [Authored] private RectTransform _tileContainer;
    [Authored] private RectTransform _anchorContainer;
    [Authored] private TileView _tileTemplate;
    [Authored] private TileAnchor _anchorTemplate;
    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private WholeLineTileMfx _wholeLineTileMfx;
    [Authored] private BombTileMfx _bombTileMfx;
    [Authored] private ColorMatchTileMfx _colorMatchTileMfx;

    /// <summary>Where two special tiles meet.</summary>
    [Authored] private AnimatedEffectView _pairBlast;
    [Authored] private BoardEffectViews _boardEffects;
    [Authored] private BoardHint _hint;
    [Authored] private ColumnLights _columnLights;
    [Authored] private ColumnLamps _columnLamps;
    [Authored] private BoardFilter _boardFilter;
    [Authored] private BoardFilter _abilityFilter;

    [Authored] private float _selectedTileScale = 1.14f;
    [Authored] private float _scaleTime = 0.08f;
    [Authored] private float _swapTime = 0.13f;
    [Authored] private float _firstCollapseTime = 0.45f;

    /// <summary>From the moment in which matched tiles go off until the others rise.</summary>
    [Authored] private float _collapseDelay = 0.16f;
    [Authored] private float _collapseTime = 0.24f;

    /// <summary>How much faster a cascade goes on when nobody is left whom it could hit.</summary>
    [Authored] private float _idlePace = 6;

    /// <summary>Between two special tiles that go off for a victory.</summary>
    [Authored] private float _salutePause = 0.14f;

    /// <summary>Until two special tiles that were swapped have met.</summary>
    [Authored] private float _meetingTime = 0.16f;
    [Authored] private float _invalidSwapMoveTime = 0.25f;
    [Authored] private float _invalidSwapMoveAmplitude = 0.2f;

    [Authored] private AudioEvent _slideTileValidSfx;
    [Authored] private AudioEvent _slideTileInvalidSfx;
    [Authored] private AudioEvent _projectileSfx;
    [Authored] private AudioEvent _shuffleSfx;

    private const int HighestCascadeSound = 12;
    private const int StrongestShake = 5;
    private const int MostInSalute = 6;
    private const float GemsOfFullFlash = 16;
    private const float GrowthOfBursts = 0.08f;

    /// <summary>Five in a row are rare, and flash almost like two special tiles that meet.</summary>
    private const float ScaleOfGreatBirth = 0.75f;

    private readonly BusConnections _connections = new();
    private readonly Dictionary<int, TileView> _tileViews = [];
    private BattleManager _manager = null!;
    private BattleSceneView _field = null!;
    private TileView? _draggingTile;
    private int _cascadeNum;

    /// <summary>The view of every tile that is shown, by the tile's uid.</summary>
    public IReadOnlyDictionary<int, TileView> TileViews => _tileViews;

    private EffectPools TilePool => field ??= new EffectPools(_tileContainer);

    private Vector2 CellSize => _anchorContainer.Size / new Vector2(BattleSystem.GridWidth, BattleSystem.GridHeight);

    private bool IsNobodyLeft => _field.EnemyDragons.Count > 0 && _field.EnemyDragons.TrueForAll(static enemy => enemy.IsDown || enemy.IsFalling);

    private float Pace => IsNobodyLeft ? _idlePace : 1;

    private float DeltaTime => _manager.Stage is { IsPaused: true } ? 0 : FrameTime.DeltaTime * Pace;

    public void Initialize(BattleManager manager, BattleSceneView field)
    {
        (_manager, _field) = (manager, field);
        var (battle, output) = (manager.EventBus, manager.OutputEventBus);
        _connections.Connect(battle.ToggleBoardFilter, _boardFilter.Toggle);
        _connections.Connect(battle.ToggleAbilityFilter, _abilityFilter.Toggle);
        _connections.Connect(battle.GridShuffled, () => BattleSounds.Play(_shuffleSfx));
        _connections.Connect(battle.GridAction, ResetCascadeCount);
        _connections.Connect(battle.NewTurn, ResetCascadeCount);
        _connections.Connect(battle.PlayAbilityEffectVfxOnBoard, (_, _, _) => _hint.Forget());
        _connections.Connect(output.InitializeDragTile, OnInitializeDragTile);
        _connections.Connect(output.EnteredTile, _ => OnReleasedTile());
        _connections.Connect(output.TileTapped, _ => OnReleasedTile());
        _connections.Connect(output.ReleasedTile, OnReleasedTile);
        _connections.Connect(output.TileSwipe, OnTileSwipe);
        _connections.Connect(output.PlayCascade, PlayCascade);
        _connections.Connect(output.ForceGridState, ForceGridStateToLatest);

        SetupGrid();
        PrepareTiles();
        _hint.Initialize(manager);
        _columnLights.Initialize(manager, field);
        _columnLamps.Initialize(field);
        _boardEffects.Initialize(manager);
        _colorMatchTileMfx.Prepare();
    }

    public void Deinitialize()
    {
        _connections.Dispose();
        _hint.Initialize(null);
        _columnLights.Deinitialize();
        _boardEffects.Deinitialize();
    }

    /// <summary>Lights the gems that hit an enemy.</summary>
    internal void ShowGemsFor(BattleDragon enemy) => _columnLights.ShowGemsFor(enemy);

    /// <summary>The middle of a cell, in the world.</summary>
    public Vector3 GetTilePosition(CellCoord cell) => _anchorContainer.TransformPoint(new Vector3(GetPlace(cell), 0));

    /// <summary>Where something hangs that is as long as a column.</summary>
    public Vector2 GetUpperEdge(int column) => GetPlace(new CellCoord(column, 0)) + new Vector2(0, CellSize.Y / 2);

    /// <summary>The middle of a cell, from the middle of the board.</summary>
    public Vector2 GetPlace(CellCoord cell) =>
        new Vector2(cell.x - ((BattleSystem.GridWidth - 1) / 2f), ((BattleSystem.GridHeight - 1) / 2f) - cell.y) * CellSize;

    public TileView? FindTileView(int? uid) => uid is { } known ? _tileViews.GetValueOrDefault(known) : null;

    public TileView? FindTileView(CellCoord cell) => _tileViews.Values.FirstOrDefault(view => GetCell(view) == cell);

    /// <summary>Special tiles that are left at a victory go off for it, a few at least. Nobody is there any more whom they could hit.</summary>
    public IEnumerator PlaySalute()
    {
        _hint.Forget();
        List<int> left = [.. _tileViews.Keys.Where(uid => _tileViews[uid].Type != TileType.Base).Take(MostInSalute)];
        var isOver = new Cue(0);
        foreach (var uid in left)
        {
            _tileViews.Remove(uid, out var view);
            StartRoutine(SetOff(view!, isOver.Expect()));
            yield return new WaitForSeconds(_salutePause);
        }

        yield return isOver;
    }

    private IEnumerator SetOff(TileView special, Action done)
    {
        yield return special.PlayMatchAnimation(1);
        List<TileView> reached = [.. _tileViews.Values.Where(other => other.Type == TileType.Base && Reaches(special, other))];
        PlaySpecialEffect(special, GetCell(special), reached, () =>
        {
            foreach (var (uid, view) in _tileViews.Where(shown => reached.Contains(shown.Value)).ToList())
            {
                _tileViews.Remove(uid);
                Burst(view);
            }

            done();
        });
        Burst(special);
    }

    private bool Reaches(TileView special, TileView other)
    {
        var (from, to) = (GetCell(special), GetCell(other));
        return special.Type switch
        {
            TileType.Row => from.y == to.y,
            TileType.Column => from.x == to.x,
            TileType.Bomb => Math.Abs(from.x - to.x) + Math.Abs(from.y - to.y) == 1,
            _ => special.Color == other.Color,
        };
    }

    /// <summary>A tap begins with a match, so no step without one tells that the last cascade is over.</summary>
    private void ResetCascadeCount() => _cascadeNum = 0;

    private void SetupGrid()
    {
        for (var y = 0; y < BattleSystem.GridHeight; y++)
        {
            for (var x = 0; x < BattleSystem.GridWidth; x++)
            {
                var anchor = _anchorTemplate.Instantiate(_anchorContainer);
                anchor.GameObject.Name = $"Anchor({x},{y})";
                (anchor.Transform.AnchoredPosition, anchor.Transform.Size) = (GetPlace(new CellCoord(x, y)), CellSize);
                anchor.Initialize(new CellCoord(x, y), _manager.InputEventBus);
            }
        }
    }

    private void PrepareTiles()
    {
        TilePool.Prepare(_tileTemplate, BattleSystem.GridWidth * BattleSystem.GridHeight);
        foreach (var type in Enum.GetValues<TileType>())
        {
            foreach (var color in Enum.GetValues<TileColor>())
            {
                if (AssetDatabase.TileSet.GetTile(type, color) is { } look)
                {
                    Sprites.Prepare(look.Sprite);
                    Sprites.Prepare(look.WhiteGlow);
                    Sprites.Prepare(look.ColoredGlow);
                }
            }
        }
    }

    private TileView GetTile(BaseTile tile, CellCoord cell)
    {
        var view = _tileViews[tile.Uid] = TilePool.Take(_tileTemplate, Vector3.Zero);
        view.Transform.AnchoredPosition = GetPlace(cell);
        ShowLook(view, (TileType)tile.SpecialTypeIndex, (TileColor)tile.TypeIndex);
        return view;
    }

    /// <summary>Gems look as weak as they are. Special ones that reach other colours are as strong as those.</summary>
    private void ShowLook(TileView view, TileType type, TileColor color) =>
        view.Initialize(type, color, isPale: type is TileType.Base or TileType.Color && _manager.BattleSystem.AreGemsWeak(color));

    private void OnInitializeDragTile(CellCoord cell)
    {
        OnReleasedTile();
        _draggingTile = FindTileView(_manager.Board.TileGrid[cell]?.Uid);
        _draggingTile?.Transform.SetAsLastSibling();
        _draggingTile?.ScaleTo(_selectedTileScale, _scaleTime);
        _field.NoteGemTaken(GetTilePosition(cell));
    }

    private void OnReleasedTile()
    {
        if (_draggingTile is { GameObject.ActiveInHierarchy: true })
        {
            _draggingTile.ScaleTo(1, _scaleTime);
        }

        _draggingTile = null;
    }

    private void OnTileSwipe(bool valid, BaseTile? dragged, BaseTile? entered, Action? callback)
    {
        BattleSounds.Play(valid ? _slideTileValidSfx : _slideTileInvalidSfx);
        if (!valid)
        {
            _hint.Wait();
        }

        if (callback is not null && FindTileView(dragged?.Uid) is { } first && FindTileView(entered?.Uid) is { } second)
        {
            StartRoutine(MoveTilesOnInvalidSwap(first.Transform, second.Transform, callback));
            _field.NoteWastedSwap(first.Transform.Position);
        }
        else
        {
            callback?.Invoke();
        }
    }

    private IEnumerator MoveTilesOnInvalidSwap(RectTransform first, RectTransform second, Action callback)
    {
        var (a, b) = (first.AnchoredPosition, second.AnchoredPosition);
        var nudge = (b - a) * _invalidSwapMoveAmplitude;
        yield return LerpTiles(_invalidSwapMoveTime / 2, Ease.Out, [new(first, a, a + nudge), new(second, b, b - nudge)]);
        yield return LerpTiles(_invalidSwapMoveTime / 2, Ease.OutBack, [new(first, a + nudge, a), new(second, b - nudge, b)]);
        callback();
    }

    private void PlayCascade(MatchData matchData, Action softComplete, Action complete)
    {
        _hint.Forget();
        StartRoutine(DoCascade(matchData, softComplete, complete));
    }

    private IEnumerator DoCascade(MatchData matchData, Action softComplete, Action complete)
    {
        var isFirstFill = _tileViews.Count == 0;
        var removed = matchData.GetRemovedTiles();
        var stillborn = removed.Select(static tile => tile.Uid).Where(uid => !_tileViews.ContainsKey(uid)).ToHashSet();
        _cascadeNum = matchData.MatchedCount > 0 ? Math.Min(_cascadeNum + 1, HighestCascadeSound) : 0;
        if (removed.Count + matchData.ModifiedCount > 0)
        {
            List<TileView> matched = [.. matchData.GetMatchedTiles().Select(tile => FindTileView(tile.Uid)).OfType<TileView>()];
            var isBlast = matched.Exists(static view => view.Type != TileType.Base) && matched.Exists(view => view.Color != matched[0].Color);
            yield return PlaySpecialEffects(matchData, matched);
            yield return RemoveTiles(matchData);
            if (isBlast)
            {
                _layer.AddUpBlast();
            }

            softComplete();
            yield return LerpTiles(_collapseDelay, Ease.Linear, []);
        }

        yield return CollapseGrid(matchData, stillborn, isFirstFill);
        complete();
    }

    /// <summary>Special tiles go off in waves: each wave holds those that the one before has reached.</summary>
    private IEnumerator PlaySpecialEffects(MatchData matchData, List<TileView> matched)
    {
        var cells = matched.ToDictionary(static view => view, GetCell);
        var firedColors = new HashSet<TileColor>();
        var waves = matchData.TileWaves;

        // No match is as short as that: the player has swapped two special tiles.
        var isPair = waves.TryGetValue(0, out var first) && first.Count == 2;
        if (isPair)
        {
            yield return LetMeet(FindTileView(first![0])!, FindTileView(first[1])!, matched.Count);
            ShowTurned(matchData, first);
        }

        for (var wave = 0; waves.TryGetValue(wave, out var uids); wave++)
        {
            var impacts = new Cue(0);
            foreach (var uid in uids)
            {
                if (FindTileView(uid) is { Type: not TileType.Base } view && (view.Type != TileType.Color || firedColors.Add(view.Color)))
                {
                    PlaySpecialEffect(view, cells[view], matched, impacts.Expect());
                }
            }

            if (isPair)
            {
                _layer.ShakeScreen(StrongestShake);
            }

            if (!IsNobodyLeft)
            {
                yield return impacts;
            }
        }
    }

    /// <summary>Two special tiles rush into each other, so that it is seen that they go off as one: the more gems, the greater the flash.</summary>
    private IEnumerator LetMeet(TileView first, TileView second, int gems)
    {
        var (a, b) = (first.Transform.AnchoredPosition, second.Transform.AnchoredPosition);
        var middle = (a + b) / 2;
        foreach (var view in new[] { second, first })
        {
            view.Transform.SetAsLastSibling();
            view.ScaleTo(_selectedTileScale, _meetingTime);
        }

        yield return LerpTiles(_meetingTime, Ease.In, [new(first.Transform, a, middle), new(second.Transform, b, middle)]);
        _layer.Play(_pairBlast, first.Transform.Position, scale: Math.Clamp(gems / GemsOfFullFlash, 0.55f, 1.1f));
    }

    /// <summary>Of two that would have reached the same gems, one goes another way, and is seen to.</summary>
    private void ShowTurned(MatchData matchData, List<int> pair)
    {
        foreach (var tile in matchData.GetMatchedTiles().Where(tile => pair.Contains(tile.Uid)))
        {
            var (view, type, color) = (FindTileView(tile.Uid)!, (TileType)tile.SpecialTypeIndex, (TileColor)tile.TypeIndex);
            if ((view.Type, view.Color) != (type, color))
            {
                ShowLook(view, type, color);
            }
        }
    }

    private void PlaySpecialEffect(TileView view, CellCoord cell, List<TileView> matched, Action impact)
    {
        BattleSounds.Play(AudioEvents.Battle.GetTapSpecial(view.Type));
        switch (view.Type)
        {
            case TileType.Bomb:
                _bombTileMfx.PlayEffect(cell, view.Color, impact);
                break;
            case TileType.Color:
                var targets = matched.Where(other => other != view && other.Color == view.Color);
                _colorMatchTileMfx.PlayEffect(cell, view.Color, [.. targets.Select(static other => other.Transform.Position)], impact);
                break;
            default:
                _wholeLineTileMfx.PlayEffect(cell, vertical: view.Type == TileType.Column, view.Color, impact);
                break;
        }
    }

    /// <summary>Where a gem, or what lies on one, is seen now. The battle may have moved it on already.</summary>
    public CellCoord GetCell(Component view)
    {
        var cell = (view.Transform.AnchoredPosition - GetPlace(new CellCoord(0, 0))) / CellSize;
        return new CellCoord((int)MathF.Round(cell.X), (int)MathF.Round(-cell.Y));
    }

    /// <summary>Matched tiles swell, turn white and burst. Those that become special come back out of the white.</summary>
    private IEnumerator RemoveTiles(MatchData matchData)
    {
        var (removed, modified) = (matchData.GetRemovedTiles(), matchData.GetModifiedTiles());
        IEnumerator? swelling = null;
        foreach (var tile in removed.Concat(modified))
        {
            swelling = FindTileView(tile.Uid)?.PlayMatchAnimation(Pace) ?? swelling;
        }

        yield return swelling;
        BattleSounds.Play(AudioEvents.Battle.GetCascadeLevel(Math.Max(_cascadeNum, 1)));
        BattleSounds.Play(_projectileSfx);
        foreach (var tile in removed)
        {
            if (_tileViews.Remove(tile.Uid, out var view))
            {
                Burst(view);
            }
        }

        foreach (var tile in modified)
        {
            if (FindTileView(tile.Uid) is { } view)
            {
                ShowLook(view, (TileType)tile.SpecialTypeIndex, (TileColor)tile.TypeIndex);
                view.Transform.SetAsLastSibling();
                view.PlayAppearAnimation();
                Welcome(view);
            }
        }
    }

    /// <summary>The more gems have made it, the more is felt of it: the match of five also strikes as one great blow.</summary>
    private void Welcome(TileView special)
    {
        var (size, shake) = special.Type switch { TileType.Color => (2.4f, StrongestShake), TileType.Bomb => (1.7f, 2), _ => (1.4f, 1) };
        _layer.Play(_layer.GetElement(special.Color).Shockwave, special.Transform.Position, scale: size);
        _layer.ShakeScreen(shake);
        if (special.Type == TileType.Color)
        {
            _layer.Play(_pairBlast, special.Transform.Position, scale: ScaleOfGreatBirth);
            _layer.AddUpBlast();
        }
    }

    /// <summary>Each step of a cascade bursts a little greater than the one before, as it sounds a little higher.</summary>
    private void Burst(TileView view)
    {
        var scale = 1 + (GrowthOfBursts * Math.Clamp(_cascadeNum - 1, 0, StrongestShake));
        _layer.Play(_layer.GetElement(view.Color).Shockwave, view.Transform.Position, scale: scale, rotation: Chance.Dice.Next(360));
        TilePool.Return(view);
    }

    /// <param name="stillborn">Tiles that came and went within this step. They are never shown.</param>
    private IEnumerator CollapseGrid(MatchData matchData, HashSet<int> stillborn, bool isFirstFill)
    {
        var destinations = new Dictionary<TileView, CellCoord>();
        var waiting = new int[BattleSystem.GridWidth];
        foreach (var (tile, cell) in matchData.GetAddedTiles().Where(added => !stillborn.Contains(added.Tile.Uid)))
        {
            destinations[GetTile(tile, new CellCoord(cell.x, BattleSystem.GridHeight + waiting[cell.x]++))] = cell;
        }

        var rises = destinations.Count > 0;
        foreach (var (tile, cell) in matchData.GetMovedTiles())
        {
            if (FindTileView(tile.Uid) is { } view)
            {
                destinations[view] = cell;
            }
        }

        List<LerpInfo> moves = [.. destinations.Select(move => new LerpInfo(move.Key.Transform, move.Key.Transform.AnchoredPosition, GetPlace(move.Value)))];
        if (!rises)
        {
            yield return LerpTiles(moves.Count switch { 0 => 0, <= 2 => _swapTime, _ => _firstCollapseTime }, moves.Count > 2 ? Ease.Smooth : Ease.Out, moves);
            yield break;
        }

        foreach (var view in destinations.Keys)
        {
            view.PlayRiseAnimation();
        }

        yield return LerpTiles(isFirstFill ? _firstCollapseTime : _collapseTime, Ease.Fall, moves);
        foreach (var view in destinations.Keys)
        {
            view.PlayLandAnimation();
        }
    }

    /// <summary>Stands still while the battle is paused. A long frame before the first step doesn't count, or a quick swap would never be seen.</summary>
    private IEnumerator LerpTiles(float time, Ease ease, List<LerpInfo> moves)
    {
        for (var passed = MathF.Min(DeltaTime, FrameTime.SteadyDeltaTime); ; passed += DeltaTime)
        {
            var share = passed < time ? Easing.Apply(ease, passed / time) : 1;
            foreach (var (place, from, to) in moves)
            {
                place.AnchoredPosition = passed < time ? Vector2.Lerp(from, to, share) : to;
            }

            if (passed >= time)
            {
                yield break;
            }

            yield return null;
        }
    }

    private void ForceGridStateToLatest(Match3InstanceData board)
    {
        _hint.Forget();
        _draggingTile = null;
        foreach (var view in _tileViews.Values)
        {
            TilePool.Return(view);
        }

        _tileViews.Clear();
        foreach (var tile in board.TileGrid)
        {
            GetTile(tile, tile.Coordinates).PlayLandAnimation();
        }
    }

    private readonly record struct LerpInfo(RectTransform Place, Vector2 FromPosition, Vector2 ToPosition);
}
