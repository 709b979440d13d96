using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <content>Plays for the player: first every ability that is ready, then the best move there is.</content>
public partial class BattleManager
{
    /// <summary>Which special tile is tapped first.</summary>
    private static readonly TileType[] AutoplayTilePriority = [TileType.Color, TileType.Bomb, TileType.Row, TileType.Column];

    /// <summary>A generator of its own: autoplay chooses moves, but changes nothing about what they do.</summary>
    private readonly Random _autoPlayRandom;

    /// <summary>Seconds that autoplay waits for a charged dragon to be shown as ready.</summary>
    private const float SPIRIT_MAXED_ANIM_TIMEOUT = 2.3f;

    private IEnumerator<float>? _delayedAutoPlay;
    private double _autoPlayResumes;
    private AutoplayMode _autoPlayOnReconnect;

    public AutoplayMode AutoPlay { get; private set; }

    public bool AutoPlayEnabled => AutoPlay != AutoplayMode.Off;

    /// <summary>Whether the player casts by hand.</summary>
    public bool AbilityInputEnabled => AutoPlay != AutoplayMode.Auto;

    /// <summary>Seconds before the first move after autoplay is switched on.</summary>
    public float AutoPlayDelayMin { get; set; } = 0.8f;

    /// <summary>Seconds before each later move.</summary>
    public float AutoPlayDelayMax { get; set; } = 1f;

    /// <summary>Seconds after each cast.</summary>
    public float AutoPlayAbilityDelay { get; set; } = 0.3f;

    public void SetAutoPlayMode(AutoplayMode newMode)
    {
        AutoPlay = newMode;
        _delayedAutoPlay = AutoPlayEnabled && Interactable ? _delayedAutoPlay ?? DelayedAutoPlay(first: true) : null;
        EventBus.AutoPlayStatusChanged.Invoke(newMode);
    }

    public void ToggleAutoPlayMode() => SetAutoPlayMode(AutoPlayEnabled ? AutoplayMode.Off : AutoplayMode.Auto);

    /// <summary>Autoplay rests while there is no connection.</summary>
    public void PlayerDisconnect()
    {
        if (AutoPlayEnabled)
        {
            _autoPlayOnReconnect = AutoPlay;
            SetAutoPlayMode(AutoplayMode.Off);
        }
    }

    /// <summary>Takes up what a lost connection interrupted. The last turn against an alpha is left to the player.</summary>
    public void RestoreAutoplay()
    {
        var mode = _autoPlayOnReconnect;
        _autoPlayOnReconnect = AutoplayMode.Off;
        if (mode != AutoplayMode.Off && !BattleSystem.IsLastAlphaTurn)
        {
            SetAutoPlayMode(mode);
        }
    }

    /// <summary>Stops autoplay without telling anybody, so that the next battle begins with the player's choice.</summary>
    public void OnFleeBattle() => AutoPlay = _autoPlayOnReconnect = AutoplayMode.Off;

    /// <summary>One turn of autoplay: casts what is ready or, when nothing is, makes a move. The values are the seconds to wait.</summary>
    protected IEnumerator<float> DelayedAutoPlay(bool first)
    {
        yield return first ? AutoPlayDelayMin : AutoPlayDelayMax;
        if (!AutoPlayEnabled || !Interactable || IsWaveChangePending)
        {
            yield break;
        }

        var hasCast = false;
        var givesUpAt = Now + SPIRIT_MAXED_ANIM_TIMEOUT;
        while (CastNextAbility() is var casts && (casts || (IsAbilityAppearing() && Now < givesUpAt)))
        {
            hasCast |= casts;
            givesUpAt = casts ? Now + AutoPlayAbilityDelay + SPIRIT_MAXED_ANIM_TIMEOUT : givesUpAt;
            yield return casts ? AutoPlayAbilityDelay : 0f;
        }

        if (!hasCast && Interactable)
        {
            MakeMove();
        }
    }

    private double Now => Stage?.GameTime ?? 0;

    /// <summary>A dragon is charged, but the screen has not yet shown that it is ready.</summary>
    private bool IsAbilityAppearing() =>
        BattleSystem.AllPlayerDragons.Exists(static dragon => dragon.CanCastAbilityAfterAnimation() && !dragon.CanCastAbility());

    private bool CastNextAbility()
    {
        foreach (var dragon in BattleSystem.AllPlayerDragons)
        {
            if (dragon.CanCastAbility() && AbilityCast(dragon))
            {
                return true;
            }
        }

        return false;
    }

    private void UpdateAutoplay()
    {
        if (!AutoPlayEnabled)
        {
            return;
        }

        if (_delayedAutoPlay is null)
        {
            if (Interactable && !IsWaveChangePending)
            {
                _delayedAutoPlay = DelayedAutoPlay(first: false);
                _autoPlayResumes = 0;
            }
        }
        else if (Stage!.GameTime >= _autoPlayResumes)
        {
            if (_delayedAutoPlay.MoveNext())
            {
                _autoPlayResumes = Stage.GameTime + _delayedAutoPlay.Current;
            }
            else
            {
                _delayedAutoPlay = null;
            }
        }
    }

    /// <summary>A tap is always better than a swap. A board without either leaves the turn to the enemies.</summary>
    private void MakeMove()
    {
        using var taps = GridController.GetAllTileTaps(Board);
        using var swaps = GridController.GetAllTileSwaps(Board);
        if (taps.Count > 0)
        {
            ExecuteSwap(taps.MinBy(tap => Array.IndexOf(AutoplayTilePriority, (TileType)Board.TileGrid[tap.FromCoord]!.SpecialTypeIndex)));
        }
        else if (swaps.Count > 0)
        {
            ExecuteSwap(GetBestSwap(swaps));
        }
        else
        {
            SkipTurn();
        }
    }

    /// <summary>One of the swaps that match most, drawn among equals.</summary>
    private TileSwap GetBestSwap(List<TileSwap> swaps)
    {
        using var best = ListPool.GetList<TileSwap>();
        var bestCount = 0;
        foreach (var swap in swaps)
        {
            var count = MatchPredictor.GetMatchedTileCount(Board, swap);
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
