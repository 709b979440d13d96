using Kelvar.Data;
using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>
/// A battle that chance has put together, with a player who does anything that the rules allow. It meets what no content shows and
/// no clever player does.
/// </summary>
public sealed class RandomBattle(BattleContent content)
{
    /// <summary>Two healers can fight for ever. After so many turns the player flees.</summary>
    private const int MostTurns = 200;
    private const int MostLevels = 60;

    private static readonly BattleType[] Types = [BattleType.Exploration, BattleType.Alpha, BattleType.PvP, BattleType.TieredQuest];

    private readonly List<DragonData> _kinds = [.. content.Game.Dragons.GetTable<DragonData>().Where(kind => kind.Species.CanBeTrained())];
    private readonly List<DragonData> _alphas = [.. content.Game.Dragons.GetTable<DragonData>().Where(kind => kind.Species.IsAlphaSpecies())];

    /// <summary>
    /// Plays the battle of a seed, and again from its commands, this time with everything thrown away that there would be to see. Both must
    /// end in the same state: the rules may not depend on what is shown.
    /// </summary>
    public SimulatedBattle Play(int seed, Action<BattleManager>? onStarted = null)
    {
        var battle = new BattleManager(CreateModel(seed), seed);
        battle.StartBattle();
        onStarted?.Invoke(battle);
        PlayToEnd(battle, new Random(seed));
        var hash = BattleStateHash.Of(battle);
        BattleAction.PlayUnseen(() => Replay(seed, battle.Commands, hash));

        return new SimulatedBattle(
            battle.InstanceData.CurrentState == BattleGameState.Won, Attempts: 1, battle.BattleSystem.CurrentTurn, hash);
    }

    private void Replay(int seed, IReadOnlyList<BattleCommand> commands, ulong hash)
    {
        var replay = new BattleManager(CreateModel(seed), seed);
        replay.StartBattle();
        if (!commands.All(replay.Execute) || BattleStateHash.Of(replay) != hash)
        {
            throw new InvalidOperationException($"The random battle {seed} went another way when its commands were played again unseen.");
        }
    }

    /// <summary>One thing that a player might try: perhaps choosing an enemy, then a cast or a move.</summary>
    public static void Act(BattleManager battle, Random player)
    {
        var rules = battle.BattleSystem;
        if (player.Next(3) == 0)
        {
            rules.OnDragonSelected(player.RandomElement(rules.AllEnemyDragons));
        }

        // As the screen does in every frame. Nobody asks when the battle is played again.
        battle.FindMark();
        if (player.Next(2) == 0)
        {
            battle.AbilityCastAtMark(player.RandomElement(rules.AllPlayerDragons));
        }
        else
        {
            Move(battle, player);
        }
    }

    private static void PlayToEnd(BattleManager battle, Random player)
    {
        while (!battle.InstanceData.IsOver && battle.BattleSystem.CurrentTurn <= MostTurns)
        {
            Act(battle, player);
        }
    }

    private static void Move(BattleManager battle, Random player)
    {
        using var moves = GridController.GetAllTileTaps(battle.Board);
        using var swaps = GridController.GetAllTileSwaps(battle.Board);
        moves.AddRange(swaps);
        AddPairs(battle.Board.TileGrid, moves);
        if (moves.Count == 0 || player.Next(50) == 0)
        {
            battle.SkipTurn();
        }
        else
        {
            battle.ExecuteSwap(player.RandomElement(moves));
        }
    }

    private static void AddPairs(TileGrid grid, List<TileSwap> moves)
    {
        foreach (var tile in grid)
        {
            foreach (var other in grid)
            {
                if (SpecialPair.Of(tile, other) is { } pair)
                {
                    moves.Add(pair.ToMove());
                }
            }
        }
    }

    /// <summary>The battle of a seed, ready to begin.</summary>
    public BattleModel CreateModel(int seed)
    {
        var random = new Random(seed);
        var type = random.RandomElement(Types);
        var model = new BattleModel(content) { PlayerTeam = [.. Repeat(random, 5, () => CreateDragon(random))] };
        model.SetupBattle(new BattleModel.BattleSetupInfo { Type = type, ValidTiles = ChooseColors(random) });
        model.Data.SetRawData(CreateBattle(type, random));
        return model;
    }

    private static List<int> ChooseColors(Random random)
    {
        List<int> colors = [0, 1, 2, 3, 4];
        random.Shuffle(colors);
        return colors[..random.Next(3, 6)];
    }

    private PlayerDragonData CreateDragon(Random random)
    {
        var kind = random.RandomElement(_kinds);
        var level = random.Next(1, MostLevels);
        return new PlayerDragonData
        {
            Id = kind.Id!,
            Level = level,
            Tier = content.Game.GetTierForLevel(kind, level),
            AbilityRank = random.Next(1, BattleDragonData.MaxAbilityLevel + 1),
        };
    }

    private BattleData CreateBattle(BattleType type, Random random)
    {
        var enemies = Repeat(random, 5, () => CreateEnemy(random.RandomElement(_kinds), random.Next(3) == 0 ? CharacterType.Elite : CharacterType.Minion, random));
        var isAlpha = type == BattleType.Alpha;
        return new BattleData
        {
            Id = "random",
            Waves = isAlpha ? [new WaveInfo { EnemyCount = 1 }] : Repeat(random, 4, () => new WaveInfo { EnemyCount = random.Next(1, 5) }),
            Enemies = enemies,
            Bosses = isAlpha ? [CreateEnemy(random.RandomElement(_alphas), CharacterType.Alpha, random)]
                : random.Next(2) == 0 ? [CreateEnemy(random.RandomElement(_kinds), CharacterType.BossHard, random)]
                : [],
            PvpEnemies = Repeat(random, 8, () => new BattlePvpEnemy
            {
                DragonId = random.RandomElement(_kinds).Id,
                Level = random.Next(1, MostLevels),
                AbilityLevel = random.Next(1, BattleDragonData.MaxAbilityLevel + 1),
            }),
        };
    }

    private static BattleEnemy CreateEnemy(DragonData kind, CharacterType type, Random random) =>
        new() { EnemyGuid = kind.Id, Type = type, Level = random.Next(1, MostLevels) };

    private static List<T> Repeat<T>(Random random, int most, Func<T> create)
    {
        var items = new List<T>();
        for (var count = random.Next(1, most + 1); items.Count < count;)
        {
            items.Add(create());
        }

        return items;
    }
}
