using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Gives every effect on the board its view.</summary>
public sealed partial class BoardEffectViews : Component
{
    [Authored] private BattleVoices _voices;
    [Authored] private GridView _gridView;
    [Authored] private BattleProjectilesLayer _layer;

    /// <summary>How long the battle waits for an effect to arrive.</summary>
    [Authored] private float _arrivalTime = 0.26f;

    public const string ClearsColor = "battle_gem_color";
    public const string ClearsCross = "battle_gem_bomb";
    private const string ClearsColumn = "battle_gem_column";
    private const string ClearsKeg = "battle_gem_keg";
    private const string ClearsRow = "battle_gem_row";
    private const string PairOfGems = "battle_gem_pair";
    private const string StillOn = "battle_float_auto_still";

    /// <summary>Seconds between two taps that belong together.</summary>
    private const double PairOfTaps = 3;

    /// <summary>Moves after which a special gem that nobody has used sways.</summary>
    private const int LongUnused = 3;

    private readonly BusConnections _connections = new();

    /// <summary>The plain gem that was tapped last, and when. After a while nobody means it any more.</summary>
    private (BaseTile? Gem, double Time) _tapped;

    /// <summary>The turns since which special gems lie there, or in which they have swayed.</summary>
    private readonly Dictionary<int, int> _unusedSince = [];

    /// <summary>Those of the effects that are seen to last.</summary>
    public IEnumerable<BoardEffectView> Views => GetComponentsInChildren<BoardEffectView>().Where(static view => !view.IsEnding);

    public void Initialize(BattleManager manager)
    {
        _connections.Connect(manager.EventBus.PlayAbilityEffectVfxOnBoard, (arrival, done, _) => StartRoutine(Arrive(arrival, done)));
        _connections.Connect(manager.EventBus.CameToRest, () => Settle(manager));
        _connections.Connect(_voices.Quiet, () => Introduce(manager));
        _connections.Connect(_voices.Quiet, () => RemindOfSpecials(manager));
        _connections.Connect(manager.InputEventBus.TileTapped, cell => Explain(manager, cell, FindSwap(manager, cell)));
        _connections.Connect(manager.EventBus.GridAction, () => NoteUse(manager));
        _connections.Connect(manager.InputEventBus.TileHeld, cell => ExplainAll(manager, cell));
        _connections.Connect(manager.OutputEventBus.TileSwipe, (isValid, dragged, entered, _) =>
        {
            _tapped = default;
            if (!isValid && dragged is not null && entered is not null && FindHindrance(manager, dragged, entered) is { } hindrance)
            {
                manager.EventBus.ShowNotification.Invoke(hindrance);
            }
        });
    }

    public void Deinitialize() => _connections.Dispose();

    /// <summary>Makes ready the drawings of what the dragon may put on the board.</summary>
    public static void Prepare(BattleDragonModel dragon)
    {
        foreach (var effect in dragon.Ability.EffectModels.Where(static effect => effect.Data.TargetType != AbilityContextType.Dragon))
        {
            var asset = FindAsset(effect);
            foreach (var reference in asset?.VfxTemplates.Concat(asset.AlternateVfxTemplates.Select(static other => other.VfxTemplate)) ?? [])
            {
                if (reference.LoadSync() is { } template)
                {
                    Sprites.Prepare(template);
                }
            }
        }
    }

    /// <summary>One whose tile was matched away before it could hear of it lives on in the battle, and is nowhere.</summary>
    public static bool IsOnBoard(EffectLogic effect, Match3InstanceData board) =>
        !effect.Model.Expired && board.TileGrid[effect.BoardRecipientCoordinates] is IKelvarTile tile && tile.ActiveEffects.Contains(effect);

    /// <summary>An effect that names no look has that of what it does.</summary>
    private static BoardBattleEffectVfxAsset? FindAsset(EffectModel effect)
    {
        if (AssetDatabase.GetBattleEffectVfx(effect.VfxId) is { } named)
        {
            return named;
        }

        var byBehaviour = effect.BehaviourModels.OfType<BoardBehaviourModel>().Select(static behaviour => behaviour.LogicType switch
        {
            BoardBehaviourType.Duplicate => "thorns",
            BoardBehaviourType.Toggle or BoardBehaviourType.ToggleOff or BoardBehaviourType.ToggleOn => "prison",
            BoardBehaviourType.MultiplyTileDamage => "power",
            BoardBehaviourType.Taunt => "decoy",
            BoardBehaviourType.Diminish => "diminish",
            BoardBehaviourType.FireProjectile => "fire",
            _ => "ice",
        });
        var isTimed = effect.BehaviourModels.Exists(static behaviour => behaviour.Trigger == TriggerType.AgeExpiration);
        return AssetDatabase.GetBattleEffectVfx(effect.Data.BlockProjectile ? "ice" : byBehaviour.FirstOrDefault() ?? (isTimed ? "keg" : "gas"));
    }

    /// <summary>A plain tile has no use for a tap, so that tells what lies on it, or why its colour hits weakly. A special one has gone off by now, unless it was held.</summary>
    /// <param name="swap">What the player seems to want of it instead.</param>
    private void Explain(BattleManager manager, CellCoord cell, string? swap = null)
    {
        // While the dragons play by themselves the board hardly ever rests, but what lies on a gem stays there, and no tap sets anything off.
        var explanation = manager.Interactable ? FindMark(cell) ?? FindPower(manager, cell) ?? swap ?? FindFrost(cell) ?? FindWeakness(manager, cell)
            : manager.AutoPlayEnabled ? FindMark(cell) ?? (_gridView.FindTileView(cell) is { Type: not TileType.Base } ? StillOn : null)
            : null;
        if (explanation is not null)
        {
            manager.EventBus.ShowNotification.Invoke(explanation);
        }
    }

    /// <summary>Whoever holds a gem on which several things lie wants to know them all.</summary>
    private void ExplainAll(BattleManager manager, CellCoord cell)
    {
        var gem = _gridView.FindTileView(cell) is { } tile ? AssetDatabase.TileSet.GetTile(tile.Type, tile.Color)?.Sprite : null;
        var signs = Views.Reverse().Where(view => _gridView.GetCell(view) == cell && view.Explanation.Length > 0).DistinctBy(static view => view.Explanation)
            .Select(view => new BoardSign(gem, view.Icon, Localization.Get(view.Explanation), view.MovesLeft > 0 ? view.MovesLeft : null)).ToList();
        if (manager is { Interactable: true, AutoPlayEnabled: false } && manager.Board.TileGrid[cell] is { TapToTrigger: true } && FindPower(manager, cell) is { } power)
        {
            signs.Add(new BoardSign(gem, Mark: null, Localization.Get(power), Moves: null));
        }

        if (signs.Count > 1 && (manager.Interactable || manager.AutoPlayEnabled))
        {
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowBoardSignsTooltip.Invoke(signs);
        }
        else
        {
            Explain(manager, cell);
        }
    }

    /// <summary>
    /// Special gems say what they do when the first of them would hit somebody, but for lines, which the first lesson makes. One at a time.
    /// The first waits for no other lesson, and neither do the first two side by side: they may have gone off after the next moves.
    /// </summary>
    private void Introduce(BattleManager manager)
    {
        if (!manager.Interactable || manager.AutoPlayEnabled || ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView()
            || !_voices.MaySpeak(BattleVoices.Matter.Reason))
        {
            return;
        }

        var specials = manager.Board.TileGrid.Where(static tile => tile.TapToTrigger).ToList();
        var news = ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2) ? null : specials.Find(tile =>
            (TileType)tile.SpecialTypeIndex is TileType.Color or TileType.Bomb && FindPower(manager, tile.Coordinates) is { } power && _voices.IsDue(power)
            && ThoughtfulPlayer.HitsAnybody(manager, TapOn(tile)) && !Backfires(manager, tile));
        if (news is not null)
        {
            BattleRemarks.SayOnce(manager, FindPower(manager, news.Coordinates)!);
            PointAt(news.Uid);
        }
        else if (_voices.IsDue(ClearsKeg) && specials.Find(special => !Backfires(manager, special) && ReachesKnownKeg(manager, special)) is { } rescuer)
        {
            BattleRemarks.SayOnce(manager, ClearsKeg);
            PointAt(rescuer.Uid);
        }
        else if (_voices.IsDue(PairOfGems)
            && specials.SelectMany(first => specials.Select(second => SpecialPair.Of(first, second))).FirstOrDefault(pair => pair is { } found && !ThoughtfulPlayer.Backfires(manager, found.ToMove()) && HitsWell(manager, found.ToMove())) is { } pair)
        {
            BattleRemarks.SayOnce(manager, PairOfGems);
            PointAt(manager.Board.TileGrid[pair.First]?.Uid);
            PointAt(manager.Board.TileGrid[pair.Second]?.Uid);
        }

        void PointAt(int? uid) => _gridView.FindTileView(uid)?.PlayHintAnimation();
    }

    /// <summary>A great blast below nobody would be a poor lesson.</summary>
    private static bool HitsWell(BattleManager manager, TileSwap move)
    {
        var cells = new List<CellCoord>();
        MatchPredictor.Predict(manager.Board, move, tile => cells.Add(tile.Coordinates));
        return manager.BattleSystem.FindTargets(cells).Count(static targets => targets.Count > 0) * 2 > cells.Count;
    }

    /// <summary>A keg only asks to match its gem. Whoever finds no match for it believes that nothing helps.</summary>
    private bool ReachesKnownKeg(BattleManager manager, BaseTile special)
    {
        var kegs = Views.OfType<BombBoardEffectView>().Where(static keg => BattleRemarks.CountTold(keg.Explanation) > 0).Select(_gridView.GetCell).ToList();
        var isReached = false;
        if (kegs.Count > 0)
        {
            MatchPredictor.Predict(manager.Board, TapOn(special), tile => isReached |= kegs.Contains(tile.Coordinates));
        }

        return isReached;
    }

    /// <summary>Whoever has used a special gem has seen what it does. Lines are one kind to him, whichever way they lie.</summary>
    private void NoteUse(BattleManager manager)
    {
        if (!manager.AutoPlayEnabled && manager.Commands is [.., BattleCommand.Move { Swap: { IsTap: true, FromCoord: var cell } }] && _gridView.FindTileView(cell) is { } used)
        {
            string?[] known = used.Type is TileType.Row or TileType.Column ? [ClearsRow, ClearsColumn] : [GetPower(used.Type)];
            known.OfType<string>().ToList().ForEach(BattleRemarks.NoteTold);
        }
    }

    /// <summary>Whoever has never tapped a special gem may take it for one that is only drawn differently.</summary>
    private void RemindOfSpecials(BattleManager manager)
    {
        var turn = manager.BattleSystem.CurrentTurn;
        var specials = manager.Board.TileGrid.Where(static tile => tile.TapToTrigger).ToList();
        specials.ForEach(special => _unusedSince.TryAdd(special.Uid, turn));
        if (manager is { Interactable: true, AutoPlayEnabled: false }
            && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView() && !ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2)
            && specials.Find(special => turn - _unusedSince[special.Uid] >= LongUnused && !Backfires(manager, special)) is { } forgotten)
        {
            _unusedSince[forgotten.Uid] = turn;
            _gridView.FindTileView(forgotten.Uid)?.PlayHintAnimation();
            if (_voices.MaySpeak(BattleVoices.Matter.Reason) && FindPower(manager, forgotten.Coordinates) is { } power)
            {
                BattleRemarks.SayOnce(manager, power);
            }
        }
    }

    /// <summary>Why two gems don't change places. That two plain ones make no match is seen.</summary>
    private string? FindHindrance(BattleManager manager, BaseTile dragged, BaseTile entered)
    {
        BaseTile[] both = [dragged, entered];
        if (Array.Find(both, static tile => !tile.CanMove) is { } stuck)
        {
            return FindMark(stuck.Coordinates, static effect => !effect.CanMove);
        }

        if (MatchPredictor.FindSpoiler(manager.Board.TileGrid, dragged, entered) is { } spoiler)
        {
            return FindMark(spoiler.Coordinates, static effect => !effect.CanMatch);
        }

        return Array.Find(both, static tile => tile.TapToTrigger) is not { } special ? null
            : Backfires(manager, special) ? "battle_gem_backfires"
            : "battle_float_tap_special";
    }

    /// <param name="isMeant">Chooses among several things that lie on the gem.</param>
    private string? FindMark(CellCoord cell, Predicate<AbilityEffectInfo>? isMeant = null) =>
        Views.LastOrDefault(view => _gridView.GetCell(view) == cell && isMeant?.Invoke(view.Effect.Model.Data) != false)?.Explanation is { Length: > 0 } mark ? mark : null;

    /// <summary>The ice at the top of a column keeps the gems below from everybody.</summary>
    private string? FindFrost(CellCoord cell) =>
        Views.Any(view => view.Effect.Model.Data.BlockProjectile && _gridView.GetCell(view) is var ice && ice.x == cell.x && ice.y < cell.y) ? "battle_mark_ice" : null;

    private static bool Backfires(BattleManager manager, BaseTile special) => ThoughtfulPlayer.Backfires(manager, TapOn(special));

    private static TileSwap TapOn(BaseTile special) => new(special.Coordinates, special.Coordinates);

    /// <summary>Whoever knows other games taps a gem, and then the neighbour with which it should change places.</summary>
    private string? FindSwap(BattleManager manager, CellCoord cell)
    {
        using var moves = GridController.GetAllTileSwaps(manager.Board);
        var isMeant = _tapped.Gem is { } tapped && FrameTime.WatchedTime - _tapped.Time < PairOfTaps && manager.Board.TileGrid[tapped.Coordinates] == tapped;
        var first = isMeant ? _tapped.Gem!.Coordinates : cell;
        var isMove = moves.Any(move => (move.FromCoord == first && move.ToCoord == cell) || (move.FromCoord == cell && move.ToCoord == first));
        _tapped = (isMove ? null : manager.Board.TileGrid[cell], FrameTime.WatchedTime);
        return isMove && !manager.AutoPlayEnabled && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView() ? "battle_gem_drag" : null;
    }

    private static string? FindPower(BattleManager manager, CellCoord cell) => (TileType?)manager.Board.TileGrid[cell]?.SpecialTypeIndex switch
    {
        null or TileType.Base => null,

        // No tap sets it off while the dragons play by themselves.
        _ when manager.AutoPlayEnabled => StillOn,
        _ when Backfires(manager, manager.Board.TileGrid[cell]!) => "battle_gem_backfires",
        var type => GetPower(type.Value),
    };

    private static string? GetPower(TileType type) => type switch
    {
        TileType.Row => ClearsRow,
        TileType.Column => ClearsColumn,
        TileType.Bomb => ClearsCross,
        TileType.Color => ClearsColor,
        _ => null,
    };

    /// <summary>What isn't seen on a plain gem: that it isn't locked although its column is dark, that it has no dragon to strike for it, or the wrong enemy above it. A grey card looks as if its gems were lost, too.</summary>
    private static string? FindWeakness(BattleManager manager, CellCoord cell)
    {
        if (manager.AutoPlayEnabled || manager.Board.TileGrid[cell] is not { } gem || ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView())
        {
            return null;
        }

        var (color, rules) = ((TileColor)gem.TypeIndex, manager.BattleSystem);
        var strikers = rules.AllPlayerDragons.Where(dragon => dragon.ElementColor == color).ToList();
        return strikers.Count == 0 ? "battle_gem_without_dragon"
            : !rules.IsAnybodyOver(cell.x) ? strikers.Exists(static dragon => !dragon.Exhausted) ? "battle_gem_dark" : "battle_gem_dark_in_vain"
            : rules.FindTargets(cell) is { Count: > 0 } targets && targets.TrueForAll(strikers[0].IsWeakAgainstDragon) ? "battle_gem_resisted"
            : strikers.TrueForAll(static dragon => dragon.Exhausted) ? "battle_gem_of_worn_out"
            : null;
    }

    private IEnumerator Arrive(BoardEffectArrival arrival, Action done)
    {
        Show(arrival);
        yield return new WaitForSeconds(_arrivalTime);
        done();
    }

    private BoardEffectView? Show(BoardEffectArrival arrival)
    {
        if (arrival.Effect.IsEndShown || FindAsset(arrival.Effect.Model) is not { } asset)
        {
            return null;
        }

        var template = asset.TryGetAlternateVfx(arrival.Effect.EffectVisualFlag, out var alternate) ? alternate : asset.VfxTemplates.FirstOrDefault();
        var kegs = GetComponentsInChildren<BombBoardEffectView>();
        var view = template?.LoadSync()?.GetComponent<BoardEffectView>()?.Instantiate(Transform);
        view?.InitializeView(arrival, asset, _gridView, _layer);

        // Several things may lie on one gem. None covers the countdown of a keg, not even that of another.
        if (kegs.Count > 0)
        {
            view?.Transform.SiblingIndex = kegs[0].Transform.SiblingIndex;
        }

        if (view is BombBoardEffectView keg && kegs.FindAll(other => !other.IsEnding && _gridView.GetCell(other) == arrival.Cell) is { Count: > 0 } neighbours)
        {
            keg.MakeRoom();
            neighbours.ForEach(static neighbour => neighbour.MakeRoom());
            if (neighbours.Exists(static neighbour => !neighbour.StandsAside))
            {
                keg.StandAside();
            }
        }

        return view;
    }

    /// <summary>Catches up with what no step has shown, such as the effects of a state that the server has sent.</summary>
    private void Settle(BattleManager manager)
    {
        using var effects = manager.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        effects.RemoveAll(effect => !IsOnBoard(effect, manager.Board));
        foreach (var view in Views.Where(view => !effects.Contains(view.Effect) || view.Effect.EffectView != view))
        {
            view.ExpireEffect();
        }

        foreach (var effect in effects)
        {
            var now = new BoardEffectArrival(effect);
            if ((effect.EffectView is BoardEffectView { IsAlive: true, IsEnding: false } shown ? shown : Show(now)) is { } view)
            {
                view.MoveTo(now);
                view.ForceEffectState(effect.Model.DurationRemoved, effect.Duration);
                view.ShowToggle(effect.GetBehaviours(filterLocked: false).OfType<ToggleBoardBehaviour>().All(static toggle => toggle.ToggleStateActive));
            }
        }
    }
}
