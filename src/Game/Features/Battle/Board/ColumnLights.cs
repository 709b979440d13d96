using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Shots fly straight up. While the player holds a gem, beams lead to whom its match would hit, or to all whom a special one would when it goes off.
/// Halos surround them. So they do after a move until its shots land, because a swift one is over before that. The columns
/// of those shots are lit, and a veil lies on those that hit nobody. Who holds the gem for longer is told that an enemy would strike back, whose columns
/// are lit in red. Abilities aim at the enemy that the player has tapped, but gems don't: the columns that would hit it are lit for a moment, with a beam
/// to it if it stands further back, or those who stand in the way.
/// </summary>
public sealed partial class ColumnLights : Component
{
    [Authored] private GridView _gridView;
    [Authored] private Picture _lightTemplate;
    [Authored] private Picture _veilTemplate;

    /// <summary>For the places of a match that the held gem can make, or of the gems that a special one takes along. Without it, nobody knows why those columns are lit.</summary>
    [Authored] private Picture _sweptTemplate;

    /// <summary>Lies behind the gems.</summary>
    [Authored] private RectTransform _lightRoot;

    /// <summary>Lies over the gems.</summary>
    [Authored] private RectTransform _veilRoot;

    /// <summary>Lies behind the enemies.</summary>
    [Authored] private AimHalo _halo;
    [Authored] private AimBeam _beamTemplate;

    /// <summary>Lies behind the enemies.</summary>
    [Authored] private RectTransform _beamRoot;
    [Authored] private DamageTextDisplay _texts;
    [Authored] private BattleVoices _voices;
    [Authored] private float _lightOpacity = 0.65f;
    [Authored] private float _veilOpacity = 0.5f;

    /// <summary>Of the columns from which gems hit somebody who strikes back.</summary>
    [Authored] private Color _alertColor;

    /// <summary>Of the veil where somebody stands, and only ice keeps gems from him.</summary>
    [Authored] private Color _frostColor;

    /// <summary>A swift move is over before anything is seen.</summary>
    [Authored] private float _delay = 0.1f;
    [Authored] private float _fadeTime = 0.15f;

    /// <summary>Whoever holds a gem for so long looks around, and wants to know.</summary>
    [Authored] private float _timeToAsk = 0.4f;

    /// <summary>How long the columns below an enemy that was tapped are lit, unless a sentence speaks of them for longer.</summary>
    [Authored] private float _pointingTime = 2.5f;

    /// <summary>The same for who has just been told of them in a lesson.</summary>
    [Authored] private float _lessonTime = 3.5f;

    /// <summary>From a move until its shots have landed.</summary>
    [Authored] private float _flightTime = 0.6f;

    /// <summary>Those who stand before the enemy that the player has chosen could be hit by any gem, and so could he and whom a sentence names.</summary>
    private const TileColor ColorOfAnyGem = TileColor.Yellow;

    private const int BattlesThatTell = 2;

    private const string HowToHit = "battle_float_how_to_hit";
    private const string MeaningOfLight = "battle_aim_light";

    /// <summary>What there is to say of the gem itself comes first.</summary>
    private const float TimeForOthers = 0.2f;

    private readonly BusConnections _connections = new();
    private readonly List<Picture> _lights = [];
    private readonly List<Picture> _veils = [];
    private readonly List<Picture> _swept = [];
    private readonly List<AimHalo> _halos = [];
    private readonly List<AimBeam> _beams = [];
    private BattleManager _manager = null!;
    private BattleSceneView _field = null!;
    private IBattleDragon? _chosen;
    private bool _isHeld;

    /// <summary>Whether the player has tapped the enemy whose columns are lit. No remark takes that answer from him.</summary>
    private bool _isAsked;
    private float _time;
    private float _pointingLeft;
    private float _askingLeft;
    private float _unexplainedLeft;
    private CellCoord _held;

    /// <summary>Whether ice is what keeps the gem that is held from hitting anybody.</summary>
    private bool _isBlocked;

    /// <summary>Speaks of what is lit.</summary>
    private FloatingNotificationModel.Job? _sentence;

    /// <summary>Whom the gem that is held would hit harder than others or less, which his halo shows.</summary>
    private (BattleDragon? Enemy, TileColor Color, DamageType Strength) _marked;

    /// <summary>Is said to strike back, because he or his neighbour was tapped.</summary>
    private BattleDragon? _danger;

    private bool _isQuiet;
    private bool _isDarknessTold;
    private bool _isObstacleTold;
    private bool _isHowToHitTold;

    /// <summary>Whom the gem that is held would hit. Two enemies beside each other may share a column.</summary>
    public IReadOnlyList<BattleDragon> Aimed { get; private set; } = [];

    public void Initialize(BattleManager manager, BattleSceneView field)
    {
        (_manager, _field) = (manager, field);
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            _lights.Add(_lightTemplate.Instantiate(_lightRoot));
            _veils.Add(_veilTemplate.Instantiate(_veilRoot));
            _lights[column].Transform.AnchoredPosition = _veils[column].Transform.AnchoredPosition = _gridView.GetUpperEdge(column);
        }

        _halos.Add(_halo);
        var output = manager.OutputEventBus;
        _connections.Connect(output.InitializeDragTile, Show);
        _connections.Connect(output.EnteredTile, Follow);
        _connections.Connect(output.TileTapped, _ => Hide());
        _connections.Connect(output.ReleasedTile, Release);
        _connections.Connect(manager.EventBus.FocusedDragonChanged, PointAt);
        _connections.Connect(manager.EventBus.SpokenOf, Surround);
        _connections.Connect(_voices.Quiet, () => _isQuiet = true);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().FtueViewLoaded, ShowLesson);
    }

    public void Deinitialize() => _connections.Dispose();

    protected override void OnFrame()
    {
        // The words would stand on whoever has just been felled there.
        if (_isQuiet && !_field.IsAnyoneFalling)
        {
            _isQuiet = false;
            ExplainDarkness();
        }

        if (_pointingLeft > 0 && (_pointingLeft -= FrameTime.DeltaTime) <= 0)
        {
            if (_sentence is { IsLeaving: false })
            {
                _pointingLeft = _fadeTime;
            }
            else
            {
                Hide();
            }
        }

        if (!_isHeld && _time <= 0)
        {
            return;
        }

        if (_isHeld && _askingLeft > 0 && (_askingLeft -= FrameTime.DeltaTime) <= 0)
        {
            Explain();
        }
        else if (_isHeld && _unexplainedLeft > 0 && (_unexplainedLeft -= FrameTime.DeltaTime) <= 0)
        {
            ExplainLight();
        }

        _time = Math.Clamp(_time + (_isHeld ? FrameTime.DeltaTime : -FrameTime.DeltaTime), 0, _delay + _fadeTime);
        Fade(Math.Max(0, _time - _delay) / _fadeTime);
    }

    private void Fade(float strength)
    {
        _halos.ForEach(halo => halo.Opacity = strength);
        _beams.ForEach(beam => beam.Opacity = strength);
        _lights.ForEach(light => light.Color = light.Color.WithAlpha(strength * _lightOpacity));
        _veils.ForEach(veil => veil.Color = veil.Color.WithAlpha(strength * _veilOpacity));
        _swept.ForEach(cell => cell.Color = cell.Color.WithAlpha(strength * _lightOpacity));
    }

    private void Hide()
    {
        _sentence?.GiveWay();
        (_sentence, _isHeld, _isAsked, _unexplainedLeft, Aimed) = (null, false, false, 0, []);
    }

    /// <summary>The shots of a move may still be on their way.</summary>
    private void Release()
    {
        if (_pointingLeft <= 0)
        {
            Hide();
        }
    }

    /// <summary>The battle tells after each turn anew who is chosen.</summary>
    private void PointAt(IBattleDragon? chosen)
    {
        if (chosen != _chosen)
        {
            _chosen = chosen;
            ShowGemsFor(chosen as BattleDragon);
        }
    }

    /// <summary>Lights the gems that hit an enemy, and none if there is no enemy.</summary>
    internal void ShowGemsFor(BattleDragon? enemy)
    {
        _askingLeft = 0;
        Hide();
        if (_danger is not null)
        {
            // The words about the tap before it would be taken for this one's.
            _voices.Hush(_danger);
            _danger = null;
        }

        if (enemy is not null)
        {
            _isAsked = true;
            var targets = FindTargetsOfColumns(0);
            var sharers = targets.FindAll(hit => hit.Contains(enemy)).SelectMany(static hit => hit).OrderBy(hit => hit != enemy).ToList();
            var isReached = sharers.Count > 0;

            // Or else those who catch all gems that would hit it.
            List<BattleDragon> aimed = isReached ? [enemy] : [.. targets.Where((_, column) => enemy.Model.IsOver(column)).SelectMany(static hit => hit).Distinct()];

            // Nobody knows what red columns mean unless it is said.
            _danger = sharers.Find(StrikesBack) is { } danger && _texts.DisplayCounterBlow(danger) ? danger : null;
            Show(aimed, targets, column => targets[column].Intersect(aimed).Any(), static _ => true, _danger is not null);

            if (enemy.Model.Data.Row != BattleRow.Bottom)
            {
                // The columns that others leave free may lie far from him.
                LeadBeams([.. Enumerable.Range(0, targets.Count).Where(column => targets[column].Contains(enemy)).Select(column => new Shot(new CellCoord(column, 0), ColorOfAnyGem, [enemy]))]);
            }

            Surround(isReached ? [] : aimed, static _ => ColorOfAnyGem);
            if (!isReached && !_isObstacleTold)
            {
                _isObstacleTold = true;
                _manager.EventBus.ShowNotification.Invoke(aimed.Count > 0 ? AimAdvice.OthersInTheWay : "battle_mark_ice");
            }
            else if (isReached && _danger is null && !_isHowToHitTold && IsTappedInVain(enemy))
            {
                _isHowToHitTold = true;
                BattleRemarks.SayOnce(_manager, HowToHit, BattlesThatTell);
            }

            _sentence = FindSentence();
            _pointingLeft = ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView() ? _lessonTime : _pointingTime;
        }
    }

    /// <summary>Whoever taps an enemy wants it hit, and as long as no ability is ready for that nothing happens.</summary>
    private bool IsTappedInVain(BattleDragon enemy) =>
        _manager is { Interactable: true, AutoPlayEnabled: false } && _manager.BattleSystem.FocusedDragon == enemy.Model && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView()
        && !_manager.BattleSystem.ActivePlayerDragons.Exists(static dragon =>
            dragon.CanCastAbilityAfterAnimation() && dragon.Ability.EffectModels.Any(static effect => effect.Data.DragonTarget is DragonTargetType.AllEnemies || effect.Data.DragonTarget.GoesToChosenEnemy()));

    /// <summary>For as long as the sentence stands that names the enemy, unless the player is aiming by himself.</summary>
    private void Surround(BattleDragonModel spokenOf)
    {
        if (!spokenOf.IsPlayer && spokenOf.DragonInstance is BattleDragon dragon && (!_isHeld || (_pointingLeft > 0 && !_isAsked)))
        {
            (_pointingLeft, _askingLeft, _sentence) = (_fadeTime, 0, FindSentence());
            Show([dragon], FindTargetsOfColumns(0), static _ => false, static _ => false);
            Surround([dragon], static _ => ColorOfAnyGem);
        }
    }

    private static FloatingNotificationModel.Job? FindSentence() =>
        ApplicationFacade.GetModel<FloatingNotificationModel>().NotificationJobs.FindLast(static job => !job.IsLeaving && !job.Parameters.IsNews);

    /// <summary>
    /// Whoever is asked to make a certain move sees whom that hits before he touches a gem: he may not know yet who is against him. How hard it hits is a
    /// riddle to who hasn't been told of colours.
    /// </summary>
    private void ShowLesson()
    {
        if (FindAskedMove() is { } move)
        {
            (_pointingLeft, _askingLeft, _held) = (0, 0, move.FromCoord);
            Show(FindShots(move), FindTargetsOfColumns(move.FromCoord.y), static _ => false, static (_, _) => DamageType.Basic);
        }
    }

    private static TileSwap? FindAskedMove() =>
        ApplicationFacade.GetModel<TutorialsModel>().GetCurrentTutorialStep()?.BattleForcedFlowInfo?.TutorialTiles is { } tiles ? TutorialBattleDarkHole.FindMove(tiles) : null;

    private void Show(CellCoord cell)
    {
        (_pointingLeft, _askingLeft, _held) = (0, _timeToAsk, cell);
        var (targets, shots) = (FindTargetsOfColumns(cell.y), FindShots(cell));
        Show(shots, targets, column => targets[column].Count == 0, FindStrength);
        _isBlocked = Aimed.Count == 0 && shots.Exists(shot => _manager.BattleSystem.IsAnybodyOver(shot.Cell.x));
        _isHeld |= _manager.Board.TileGrid[cell] is { TapToTrigger: true };
        if (shots.Count > 1)
        {
            shots.Select(static shot => shot.Cell).Distinct().ToList().ForEach(LightSwept);
        }
    }

    /// <summary>The gem that was held changes places with a neighbour.</summary>
    private void Follow(CellCoord neighbour)
    {
        Hide();
        var grid = _manager.Board.TileGrid;
        if (grid[_held] is not { } held || grid[neighbour] is not { } other)
        {
            return;
        }

        var shots = FindShots(SpecialPair.Of(held, other)?.ToMove() ?? new TileSwap(_held, neighbour));
        if (shots.Exists(static shot => shot.Targets.Count > 0))
        {
            var (targets, time) = (FindTargetsOfColumns(_held.y), Math.Max(_time, _delay));
            Show(shots, targets, column => time > _delay && targets[column].Count == 0, FindStrength);
            (_pointingLeft, _askingLeft, _time) = (_flightTime, 0, time);
        }
    }

    private void Show(List<Shot> shots, List<List<BattleDragon>> targets, Predicate<int> isDark, Func<BattleDragon, TileColor, DamageType> findStrength)
    {
        var held = (TileColor)_manager.Board.TileGrid[_held]!.TypeIndex;
        var hits = shots.SelectMany(static shot => shot.Targets.Select(target => (Target: target, shot.Color))).ToLookup(static hit => hit.Target, static hit => hit.Color);
        Show([.. hits.Select(static hit => hit.Key)], targets, column => shots.Exists(shot => shot.Cell.x == column && shot.Targets.Count > 0), isDark);
        LeadBeams(shots);

        // The match may be made by the gem that it changes places with.
        TileColor FindColor(BattleDragon dragon) => hits[dragon].Contains(held) ? held : hits[dragon].First();

        Surround(Aimed, FindColor, findStrength);
        _marked = Aimed.Select(dragon => (dragon, FindColor(dragon), findStrength(dragon, FindColor(dragon)))).FirstOrDefault(static aimed => aimed.Item3 != DamageType.Basic);
    }

    /// <summary>Gems that nobody fights with only scratch. Most special ones sweep away all colours, which are one blow.</summary>
    private DamageType FindStrength(BattleDragon enemy, TileColor color)
    {
        if ((TileType)_manager.Board.TileGrid[_held]!.SpecialTypeIndex is TileType.Row or TileType.Column or TileType.Bomb)
        {
            return DamageType.Basic;
        }

        var strikers = _manager.BattleSystem.AllPlayerDragons.Where(dragon => dragon.ElementColor == color).ToList();
        return strikers.Exists(striker => striker.IsStrongAgainstDragon(enemy.Model)) ? DamageType.Strong
            : strikers.TrueForAll(striker => striker.IsWeakAgainstDragon(enemy.Model)) ? DamageType.Weak
            : DamageType.Basic;
    }

    /// <summary>There is nothing to tell of an enemy so large that every column hits it.</summary>
    private void Show(List<BattleDragon> aimed, List<List<BattleDragon>> targets, Predicate<int> isLit, Predicate<int> isDark, bool isWarned = true)
    {
        (Aimed, _isHeld, _time) = (aimed, aimed.Count == 0 || targets.Exists(others => !others.SequenceEqual(aimed)), 0);
        _swept.ForEach(static cell => cell.GameObject.Destroy());
        _swept.Clear();
        LeadBeams([]);
        for (var column = 0; column < _lights.Count; column++)
        {
            _lights[column].GameObject.Active = isLit(column);
            _lights[column].Color = isWarned && targets[column].Exists(StrikesBack) ? _alertColor : _lightTemplate.Color;
            _veils[column].GameObject.Active = !isLit(column) && isDark(column);
            _veils[column].Color = targets[column].Count == 0 && _manager.BattleSystem.IsAnybodyOver(column) ? _frostColor : _veilTemplate.Color;
        }

        Fade(0);
    }

    /// <summary>To each enemy from the column of a shot that is nearest to him: if all led to all whom they hit, nobody could follow them.</summary>
    private void LeadBeams(List<Shot> shots)
    {
        var hits = shots.SelectMany(static shot => shot.Targets.Select(target => (Target: target, Shot: shot))).ToLookup(static hit => hit.Target, static hit => hit.Shot);
        while (_beams.Count < hits.Count)
        {
            _beams.Add(_beamTemplate.Instantiate(_beamRoot));
        }

        _beams.ForEach(static beam => beam.GameObject.Active = false);
        foreach (var (hit, beam) in hits.Zip(_beams))
        {
            var nearest = hit.MinBy(shot => Math.Abs(_gridView.GetTilePosition(shot.Cell).X - hit.Key.HitPosition.X))!;
            beam.GameObject.Active = true;
            beam.Transform.AnchoredPosition = _gridView.GetUpperEdge(nearest.Cell.x);
            beam.Reach(hit.Key, AssetDatabase.GetTileColorsAssets("gems")!.GetColor(nearest.Color));
        }
    }

    private void LightSwept(CellCoord cell)
    {
        var light = _sweptTemplate.Instantiate(_lightRoot);
        light.Transform.AnchoredPosition = _gridView.GetPlace(cell);
        _swept.Add(light);
    }

    private static bool StrikesBack(BattleDragon enemy) => enemy.Signs.Any(static sign => sign is DragonBehaviourType.CounterAttack or DragonBehaviourType.Retaliation);

    private void Explain()
    {
        if (Aimed.FirstOrDefault(StrikesBack) is { } danger)
        {
            _texts.DisplayCounterBlow(danger);
        }
        else if (_isBlocked)
        {
            _manager.EventBus.ShowNotification.Invoke("battle_mark_ice");
        }
        else if (_marked is { Enemy: { } enemy, Color: var color, Strength: var strength } && FindAskedMove() is null)
        {
            _texts.ExplainHalo(enemy, color, strength == DamageType.Strong ? "battle_aim_strong" : "battle_aim_weak");
        }
        else if (Aimed.Count > 0 && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView())
        {
            _unexplainedLeft = TimeForOthers;
        }
    }

    /// <summary>Lights that nobody has asked for are taken for a fault.</summary>
    private void ExplainLight()
    {
        if (_voices.MaySpeak(BattleVoices.Matter.Reason) && _manager.Stage is { IsPlayerReading: false })
        {
            BattleRemarks.SayOnce(_manager, MeaningOfLight);
        }
    }

    /// <summary>Whoever sees the first dark columns wonders at once. Whatever else there is to say goes first.</summary>
    private void ExplainDarkness()
    {
        if (!_isDarknessTold && !AimAdvice.KnowsDarkColumns && _manager is { Interactable: true, AutoPlayEnabled: false }
            && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView()
            && FindGaps().ToList() is [_, ..] gaps && _texts.ExplainDarkness(GetMiddle(gaps.MaxBy(static gap => gap.Last - gap.First))))
        {
            _isDarknessTold = true;
            BattleRemarks.NoteTold(AimAdvice.DarkColumns);
        }
    }

    private Vector3 GetMiddle((int First, int Last) gap) => (_lights[gap.First].Transform.Position + _lights[gap.Last].Transform.Position) / 2;

    /// <summary>The columns beside each other above which there is nobody.</summary>
    private IEnumerable<(int First, int Last)> FindGaps()
    {
        var first = 0;
        for (var column = 0; column < _lights.Count; column++)
        {
            if (_manager.BattleSystem.IsAnybodyOver(column))
            {
                first = column + 1;
            }
            else if (column == _lights.Count - 1 || _manager.BattleSystem.IsAnybodyOver(column + 1))
            {
                yield return (first, column);
            }
        }
    }

    /// <param name="findStrength">How hard gems of that colour hit the enemy. None where the halo only points at him.</param>
    private void Surround(IReadOnlyList<BattleDragon> dragons, Func<BattleDragon, TileColor> findColor, Func<BattleDragon, TileColor, DamageType>? findStrength = null)
    {
        while (_halos.Count < dragons.Count)
        {
            _halos.Add(_halo.Instantiate(_halo.Transform.Parent));
        }

        foreach (var (index, halo) in _halos.Index())
        {
            halo.GameObject.Active = index < dragons.Count;
            if (index < dragons.Count)
            {
                var color = findColor(dragons[index]);
                halo.Surround(dragons[index], color, findStrength?.Invoke(dragons[index], color) ?? DamageType.Basic);
            }
        }

        Fade(0);
    }

    private List<List<BattleDragon>> FindTargetsOfColumns(int row) =>
        [.. Enumerable.Range(0, _lights.Count).Select(column => FindTargets(new CellCoord(column, row)))];

    /// <summary>The cells from which gems would fly: those of a special one, or of the matches that this one can make, or else its own.</summary>
    private List<Shot> FindShots(CellCoord cell)
    {
        var shots = new List<Shot>();
        var board = _manager.Board;
        var own = (TileColor)board.TileGrid[cell]!.TypeIndex;
        if (board.TileGrid[cell] is { TapToTrigger: true })
        {
            // It is one blow, of whatever colours it sweeps away.
            shots = FindShots(new TileSwap(cell, cell)).ConvertAll(shot => shot with { Color = own });
        }
        else
        {
            using var swaps = GridController.GetAllTileSwaps(board);
            shots.AddRange(swaps.Where(swap => swap.FromCoord == cell || swap.ToCoord == cell).SelectMany(FindShots));
        }

        return shots.Count > 0 ? shots : [new(cell, own, FindTargets(cell))];
    }

    private List<Shot> FindShots(TileSwap swap)
    {
        var (cells, colors) = (new List<CellCoord>(), new List<TileColor>());
        MatchPredictor.Predict(_manager.Board, swap, tile =>
        {
            cells.Add(tile.Coordinates);
            colors.Add((TileColor)tile.TypeIndex);
        });
        return [.. _manager.BattleSystem.FindTargets(cells).Select((targets, index) => new Shot(cells[index], colors[index], FindFigures(targets)))];
    }

    private List<BattleDragon> FindTargets(CellCoord cell) => FindFigures(_manager.BattleSystem.FindTargets(cell));

    private static List<BattleDragon> FindFigures(List<BattleDragonModel> targets) => [.. targets.Select(static target => target.DragonInstance).OfType<BattleDragon>()];

    private sealed record Shot(CellCoord Cell, TileColor Color, List<BattleDragon> Targets);
}
