using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>A battle that plays itself to the end at once, with nobody watching.</summary>
public class SimulatorBattleManager : BattleManager
{
    /// <summary>Far beyond any battle that ends: what comes here would go on for ever.</summary>
    private const int MostTurns = 1000;

    private const int MovesSeenAtAGlance = 2;

    private readonly bool _isThoughtful;

    /// <summary>Picks what a casual player notices. None for others.</summary>
    private readonly Random? _glance;
    private bool _hasHit;

    /// <param name="isThoughtful">Whether a thoughtful player makes the moves and casts, instead of autoplay.</param>
    /// <param name="isCasual">Whether somebody makes the moves who doesn't look for the best one.</param>
    public SimulatorBattleManager(BattleModel model, int seed, bool isThoughtful = false, bool isCasual = false)
        : base(model, seed)
    {
        _isThoughtful = isThoughtful;
        _glance = isCasual ? new Random(seed) : null;
        AutoPlayDelayMin = AutoPlayDelayMax = AutoPlayAbilityDelay = 0f;
        SetAutoPlayMode(AutoplayMode.Auto);
        Logs = new BattleLogsEventBus();
        Logs.LogDamage.Connect(damage => _hasHit |= damage is { Origin: DamageOrigin.Basic, Target.IsPlayer: false });
        MoveExecuted += CountMove;
    }

    public int Moves { get; private set; }

    /// <summary>The moves of which no gem hit an enemy.</summary>
    public int LostMoves { get; private set; }

    /// <summary>Lets autoplay play until one side is beaten. A battle without end counts as lost.</summary>
    public void StartSimulation()
    {
        while (!InstanceData.IsOver && BattleSystem.CurrentTurn <= MostTurns)
        {
            using var turn = DelayedAutoPlay(first: false);
            while (turn.MoveNext())
            {
            }
        }

        InstanceData.End(isVictory: false, BattleSystem.AlphaCurrentDamageDealt);
    }

    protected internal override TileSwap? ChooseMove() => _isThoughtful || _glance != null ? ThoughtfulPlayer.FindMove(this, Overlook) : null;

    protected internal override bool ChooseCast(BattleDragonModel dragon)
    {
        if (!_isThoughtful)
        {
            return true;
        }

        if (ThoughtfulPlayer.FindFoe(this) is { } foe && foe != BattleSystem.FocusedDragon)
        {
            BattleSystem.OnDragonSelected(foe);
        }

        return ThoughtfulPlayer.IsTimeToCast(this, dragon);
    }

    private void Overlook(List<TileSwap> moves)
    {
        while (_glance != null && moves.Count > MovesSeenAtAGlance)
        {
            moves.RemoveAt(_glance.Next(moves.Count));
        }
    }

    private void CountMove(TileSwap move)
    {
        Moves++;
        LostMoves += _hasHit ? 0 : 1;
        _hasHit = false;
    }
}
