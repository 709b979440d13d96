using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>A battle that plays itself to the end at once, with nobody watching.</summary>
public class SimulatorBattleManager : BattleManager
{
    /// <summary>Far beyond any battle that ends: what comes here would go on for ever.</summary>
    private const int MostTurns = 1000;

    private readonly float _attention;
    private bool _hasHit;

    /// <param name="attention">The share of moves that a thoughtful player makes. Autoplay makes the others, and casts in any case.</param>
    public SimulatorBattleManager(BattleModel model, int seed, float attention = 0)
        : base(model, seed)
    {
        _attention = attention;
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

    protected internal override TileSwap? ChooseMove() =>
        (int)((Moves + 1) * _attention) > (int)(Moves * _attention) ? ThoughtfulPlayer.FindMove(this) : null;

    private void CountMove(TileSwap move)
    {
        Moves++;
        LostMoves += _hasHit ? 0 : 1;
        _hasHit = false;
    }
}
