using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>Plays one battle of the content with autoplay, as often as wanted and on any number of threads at once.</summary>
public sealed class BattleSimulator
{
    private readonly BattleContent _content;
    private readonly List<PlayerDragonData?> _team;
    private readonly BattleData _battle;

    /// <param name="type">A test battle becomes one of exploration, or against an alpha when it has one.</param>
    public BattleSimulator(BattleContent content, List<PlayerDragonData?> team, BattleData battle, BattleType type = BattleType.Test)
    {
        _content = content;
        _team = team;
        _battle = battle;
        IsAlphaBattle = (battle.Enemies ?? []).Exists(enemy => content.GetDragon(enemy.EnemyGuid).Species.IsAlphaSpecies());
        Type = type != BattleType.Test ? type : IsAlphaBattle ? BattleType.Alpha : BattleType.Exploration;
    }

    public BattleType Type { get; }

    public bool IsAlphaBattle { get; }

    /// <summary>Whether a thoughtful player makes the moves, instead of autoplay.</summary>
    public bool IsThoughtful { get; init; }

    /// <summary>
    /// Whether somebody plays as most people do: he takes the better of the first two matches that he sees, and casts at once. He wins less often than
    /// autoplay, which never overlooks the largest match.
    /// </summary>
    public bool IsCasual { get; init; }

    /// <summary>An alpha that has not fallen by then never will.</summary>
    public int MostAttempts { get; init; } = 100;

    /// <summary>The health of an alpha, and what it has lost before. Without a health it has that of its kind.</summary>
    public (int Health, int Lost) Alpha { get; init; }

    /// <summary>For many battles. Numbers in a row would begin them with dice that resemble each other.</summary>
    public static List<int> DrawSeeds(int seed, int battles)
    {
        var random = new Random(seed);
        return [.. Enumerable.Range(0, battles).Select(_ => random.Next())];
    }

    /// <summary>One simulation. Against an alpha the team comes back until it falls, healed each time, and the damage of earlier attempts counts.</summary>
    /// <param name="onStarted">Is told of every attempt before its first move.</param>
    public SimulatedBattle Play(int seed, Action<BattleManager>? onStarted = null)
    {
        var seeds = new Random(seed);
        var (turns, moves, lostMoves) = (0, 0, 0);
        var alphaDamage = Alpha.Lost;
        for (var attempt = 1; ; attempt++)
        {
            var manager = new SimulatorBattleManager(CreateModel(alphaDamage, isHealed: attempt > 1), seeds.Next(), IsThoughtful, IsCasual);
            manager.StartBattle();
            onStarted?.Invoke(manager);
            manager.StartSimulation();
            turns += manager.BattleSystem.CurrentTurn;
            moves += manager.Moves;
            lostMoves += manager.LostMoves;
            alphaDamage = manager.InstanceData.CurrentAlphaDamage;
            var isWon = manager.InstanceData.CurrentState == BattleGameState.Won;
            if (isWon || !IsAlphaBattle || attempt == MostAttempts)
            {
                var dragons = manager.BattleSystem.AllPlayerDragons;
                return new SimulatedBattle(isWon, attempt, turns, BattleStateHash.Of(manager), moves, lostMoves, alphaDamage, dragons.Count(static dragon => dragon.Exhausted), dragons.Average(static dragon => dragon.StaminaFillRatio));
            }
        }
    }

    /// <summary>The battle, ready to begin.</summary>
    public BattleModel CreateModel(int alphaDamage = 0, bool isHealed = false)
    {
        var model = new BattleModel(_content) { PlayerTeam = isHealed ? _team.ConvertAll(static member => member?.WithDamage(0)) : _team };
        model.SetupBattle(new BattleModel.BattleSetupInfo { Type = Type, AlphaHp = Alpha.Health, AlphaDamageDealt = alphaDamage });
        if (Type.IsPvpBattleType())
        {
            model.Data.SetPvpData(_battle);
        }
        else
        {
            model.Data.SetRawData(_battle);
        }

        return model;
    }
}
