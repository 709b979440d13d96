using System.Collections;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Engine;
using Ombrel.Match3Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Points out a move when the player has been idle: the best one first, each a few times, then the next.</summary>
public sealed partial class BoardHint : Component
{
    /// <summary>So many gems in a row leave a special one.</summary>
    private const int LengthOfSpecial = 4;

    [Authored] private GridView _gridView;
    /// <summary>Most players like to find their moves themselves.</summary>
    [Authored] private float _hintDelayTime = 12;

    /// <summary>Who plays his first battle may not know yet what to look for.</summary>
    [Authored] private float _hintDelayTimeAtFirst = 5;

    /// <summary>Without a match there is nothing to find, only a special gem to tap. It hardly rests, since it shines at other times, too.</summary>
    [Authored] private float _hintDelayTimeWithoutMatch = 0.8f;

    /// <summary>Who looks longer for the gems that sway would otherwise be led on to weaker moves.</summary>
    [Authored] private int _showHintTimes = 4;
    [Authored] private AudioEvent _showHintSfx;

    private readonly List<TileSwap> _hintCache = [];
    private readonly List<TileView> _hintTiles = new(2);
    private BattleManager? _manager;
    private Routine? _hintRoutine;
    private float _hintTimer;
    private int _hintIndex;

    /// <summary>Null until the board, as it is now, has been looked at.</summary>
    private bool? _hasMatch;

    /// <summary>The tiles that sway at this moment.</summary>
    public IReadOnlyList<TileView> HintTiles => _hintTiles;

    /// <summary>A tutorial asks for something else: a move would only confuse.</summary>
    private static bool IsLed => ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && tutorials.IsInTutorialView() && tutorials.CanEndCurrentTutorialStep();

    private float GetDelayTime(BattleManager battle) => !(_hasMatch ??= GridController.GridContainsPossibleMatches(battle.Board))
        ? (_hintIndex == 0 ? 0 : _hintDelayTimeWithoutMatch)
        : IsFirstBattle ? _hintDelayTimeAtFirst : _hintDelayTime;

    private static bool IsFirstBattle => ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && tutorials.IsInBasicTutorial()
        && !tutorials.IsAtStepOrAfter(TutorialsModel.BasicTutorialId, TutorialsModel.TutorialStepTapNode2);

    public void Initialize(BattleManager? manager)
    {
        _manager?.AbilityExecuted -= OnCast;
        _manager = manager;
        _manager?.AbilityExecuted += OnCast;
    }

    /// <summary>The board or the enemies change: what was known of the moves is void.</summary>
    public void Forget()
    {
        StopHint();
        _hintCache.Clear();
        _hintIndex = 0;
        _hasMatch = null;
    }

    /// <summary>The player is trying for himself, and has as long as before to think. Where there is no match to find, he is shown what to do.</summary>
    public void Wait()
    {
        if (_hasMatch == true)
        {
            StopHint();
        }
    }

    protected override void OnFrame()
    {
        if (_manager is { Interactable: true, AutoPlayEnabled: false, Stage: { IsPaused: false, IsPlayerReading: false } } && _hintTiles.Count == 0 && !IsLed
            && (_hintTimer += FrameTime.DeltaTime) >= GetDelayTime(_manager))
        {
            _hintRoutine = StartRoutine(ShowHint(_manager));
        }
    }

    private IEnumerator ShowHint(BattleManager battle)
    {
        _hintTimer = 0;
        if (_hintCache.Count == 0)
        {
            BuildHintCache(battle);
        }

        if (_hintCache.Count == 0)
        {
            yield break;
        }

        if (_hasMatch == false && _hintIndex > 0 && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView()
            && ApplicationFacade.GetModel<FloatingNotificationModel>().NotificationJobs.Count == 0)
        {
            // A touch has sent the words off, but what it was meant for can't be done.
            battle.EventBus.ShowNotification.Invoke(BattleRemarks.NoMatch);
        }

        var move = _hintCache[_hintIndex++ / _showHintTimes % _hintCache.Count];
        IEnumerator? swaying = null;
        foreach (var cell in new[] { move.FromCoord, move.ToCoord }.Distinct())
        {
            if (_gridView.FindTileView(battle.Board.TileGrid[cell]?.Uid) is { } tile)
            {
                _hintTiles.Add(tile);
                swaying = tile.PlayHintAnimation();
            }
        }

        BattleSounds.Play(_showHintSfx);
        yield return swaying;
        _hintTiles.Clear();
    }

    private void OnCast(int caster, int focus) => Forget();

    private void StopHint()
    {
        _hintRoutine?.Stop();
        _hintTiles.ForEach(static tile => tile.ResetAnim());
        _hintTiles.Clear();
        _hintTimer = 0;
    }

    /// <summary>
    /// Moves for which the player would pay come late, and wasted ones last. Of the others the longest match comes first, and of equally long ones that
    /// which the enemies feel most. What flies past all of them looks like a mistake, even if pale gems hardly hurt them.
    /// </summary>
    private void BuildHintCache(BattleManager battle)
    {
        var board = battle.Board;
        using var swaps = GridController.GetAllTileSwaps(board);
        using var taps = GridController.GetAllTileTaps(board);
        _hintCache.AddRange(swaps.OrderByDescending(swap => MatchPredictor.GetMatchLength(board, swap))
            .ThenByDescending(swap => ThoughtfulPlayer.ReachesAnybody(battle, swap))
            .ThenByDescending(swap => ThoughtfulPlayer.Judge(battle, swap))
            .Concat(taps.OrderByDescending(tap => board.TileGrid[tap.FromCoord]!.SpecialTypeIndex))
            .OrderByDescending(move => IsWasted(battle, move) ? 0 : ThoughtfulPlayer.Backfires(battle, move) ? 1 : 2));
    }

    /// <summary>Whether it hits nobody and leaves no special gem either.</summary>
    private static bool IsWasted(BattleManager battle, TileSwap move) =>
        (move.IsTap || MatchPredictor.GetMatchLength(battle.Board, move) < LengthOfSpecial) && !ThoughtfulPlayer.HitsAnybody(battle, move);
}
