using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>Plays in the player's place: casts what is ready, otherwise makes the best move that it finds.</summary>
internal sealed class BattleAutoplay(BattleManager battle)
{
    /// <summary>Seconds to wait for a charged dragon to be shown as ready.</summary>
    private const float SPIRIT_MAXED_ANIM_TIMEOUT = 2.3f;

    /// <summary>Which special tile is tapped first.</summary>
    private static readonly TileType[] AutoplayTilePriority = [TileType.Color, TileType.Bomb, TileType.Row, TileType.Column];

    /// <summary>A generator of its own: autoplay chooses moves, but changes nothing about what they do.</summary>
    private readonly Random _autoPlayRandom = new(battle.Seed);

    private IEnumerator<float>? _delayedAutoPlay;
    private double _resumesAt;
    private AutoplayMode _modeOnReconnect;

    public AutoplayMode Mode { get; private set; }

    private bool IsOn => Mode != AutoplayMode.Off;

    private double Now => battle.Stage?.GameTime ?? 0;

    public void SetMode(AutoplayMode newMode)
    {
        Mode = newMode;
        _delayedAutoPlay = IsOn && battle.Interactable ? _delayedAutoPlay ?? DelayedAutoPlay(first: true) : null;
        battle.EventBus.AutoPlayStatusChanged.Invoke(newMode);
    }

    /// <summary>Rests while there is no connection.</summary>
    public void Pause()
    {
        if (IsOn)
        {
            _modeOnReconnect = Mode;
            SetMode(AutoplayMode.Off);
        }
    }

    /// <summary>Takes up what a lost connection interrupted. The last turn against an alpha is left to the player.</summary>
    public void Resume()
    {
        var mode = _modeOnReconnect;
        _modeOnReconnect = AutoplayMode.Off;
        if (mode != AutoplayMode.Off && !battle.BattleSystem.IsLastAlphaTurn)
        {
            SetMode(mode);
        }
    }

    /// <summary>Stops without telling anybody, so that the next battle begins with the player's choice.</summary>
    public void Forget() => Mode = _modeOnReconnect = AutoplayMode.Off;

    public void Update()
    {
        if (!IsOn || battle.Stage is { IsPlayerReading: true })
        {
            return;
        }

        if (_delayedAutoPlay is null)
        {
            if (battle.Interactable && !battle.IsWaveChangePending)
            {
                _delayedAutoPlay = DelayedAutoPlay(first: false);
                _resumesAt = 0;
            }
        }
        else if (Now >= _resumesAt)
        {
            if (_delayedAutoPlay.MoveNext())
            {
                _resumesAt = Now + _delayedAutoPlay.Current;
            }
            else
            {
                _delayedAutoPlay = null;
            }
        }
    }

    /// <summary>One turn: casts what is ready or, when nothing is, makes a move. The values are the seconds to wait.</summary>
    public IEnumerator<float> DelayedAutoPlay(bool first)
    {
        yield return first ? battle.AutoPlayDelayMin : battle.AutoPlayDelayMax;
        if (!IsOn || !battle.Interactable || battle.IsWaveChangePending)
        {
            yield break;
        }

        var hasCast = false;
        var givesUpAt = Now + SPIRIT_MAXED_ANIM_TIMEOUT;
        while (CastNextAbility() is var casts && (casts || (IsAbilityAppearing() && Now < givesUpAt)))
        {
            hasCast |= casts;
            givesUpAt = casts ? Now + battle.AutoPlayAbilityDelay + SPIRIT_MAXED_ANIM_TIMEOUT : givesUpAt;
            yield return casts ? battle.AutoPlayAbilityDelay : 0f;
        }

        if (!hasCast && battle.Interactable)
        {
            MakeMove();
        }
    }

    /// <summary>A dragon is charged, but the screen has not yet shown that it is ready.</summary>
    private bool IsAbilityAppearing() =>
        battle.BattleSystem.AllPlayerDragons.Exists(static dragon => dragon.CanCastAbilityAfterAnimation() && !dragon.CanCastAbility());

    private bool CastNextAbility()
    {
        foreach (var dragon in battle.BattleSystem.AllPlayerDragons)
        {
            if (dragon.CanCastAbility() && battle.ChooseCast(dragon) && battle.AbilityCast(dragon))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>A tap is always better than a swap. A board without either leaves the turn to the enemies.</summary>
    private void MakeMove()
    {
        using var taps = GridController.GetAllTileTaps(battle.Board);
        using var swaps = GridController.GetAllTileSwaps(battle.Board);
        if (battle.ChooseMove() is { } chosen)
        {
            battle.ExecuteSwap(chosen);
        }
        else if (taps.Count > 0)
        {
            battle.ExecuteSwap(taps.MinBy(tap =>
                Array.IndexOf(AutoplayTilePriority, (TileType)battle.Board.TileGrid[tap.FromCoord]!.SpecialTypeIndex)));
        }
        else if (swaps.Count > 0)
        {
            battle.ExecuteSwap(GetBestSwap(swaps));
        }
        else
        {
            battle.SkipTurn();
        }
    }

    /// <summary>One of the swaps that match most, drawn among equals.</summary>
    private TileSwap GetBestSwap(List<TileSwap> swaps)
    {
        using var best = ListPool.GetList<TileSwap>();
        var bestCount = 0;
        foreach (var swap in swaps)
        {
            var count = MatchPredictor.GetMatchedTileCount(battle.Board, swap);
            if (count > bestCount)
            {
                best.Clear();
                bestCount = count;
            }

            if (count == bestCount)
            {
                best.Add(swap);
            }
        }

        return best[_autoPlayRandom.Next(best.Count)];
    }
}
