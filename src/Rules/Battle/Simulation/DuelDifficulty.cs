using System.Collections.Concurrent;
using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>How duels in the arena go between teams whose dragons are equally strong on average, as the matchmaker likes to pair them.</summary>
/// <param name="battles">How often each duel is fought, every time with other dragons.</param>
/// <param name="isThoughtful">Whether the challenger thinks about his moves, or leaves them to autoplay.</param>
public sealed class DuelDifficulty(BattleContent content, int battles, int seed, int cores, bool isThoughtful = false)
{
    private const int LevelsForARank = 20;

    /// <param name="Wins">The challenger's percentage of wins.</param>
    /// <param name="Turns">In half of the duels it takes no more.</param>
    /// <param name="Blow">What a defender's blow usually takes of a dragon's whole health when neither colour is the stronger, in percent.</param>
    /// <param name="SuddenFalls">In how many percent of the duels a dragon with half of its health or more falls between two moves.</param>
    public sealed record Duel(int Defenders, int Level, int Wins, int Turns, int Blow, int SuddenFalls);

    private GameContent Game => content.Game;

    /// <param name="lead">How many times as strong as a challenger the average defender is.</param>
    public Duel Measure(int defenders, int level, double lead = 1)
    {
        var kinds = FindKinds(level);
        var blows = new ConcurrentBag<double>();
        var seeds = BattleSimulator.DrawSeeds(seed, battles);
        var duels = seeds.AsParallel().WithDegreeOfParallelism(cores).Select(each =>
        {
            var dice = new Random(each);
            var team = Draw(kinds, dice).DistinctBy(kind => kind.ClassType).Select(kind => Raise(kind, level)).ToList();
            var defence = Match(team, Draw(kinds, dice).Take(defenders).ToList(), lead);
            var simulator = new BattleSimulator(content, [.. team], ArenaRules.CreateBattle(Game.Options, defence), BattleType.TestPvP) { IsThoughtful = isThoughtful };
            var hasSuddenFall = false;
            var played = simulator.Play(each, started => Watch(started, blows, () => hasSuddenFall = true));
            return (played.IsWon, played.Turns, HasSuddenFall: hasSuddenFall);
        }).ToList();
        return new Duel(
            defenders,
            level,
            duels.Count(static duel => duel.IsWon) * 100 / battles,
            GetMedian(duels.Select(static duel => duel.Turns)),
            GetMedian(blows.Select(static blow => (int)(blow * 100))),
            duels.Count(static duel => duel.HasSuddenFall) * 100 / battles);
    }

    private static int GetMedian(IEnumerable<int> values) => values.Order().ToList() is { Count: > 0 } sorted ? sorted[sorted.Count / 2] : 0;

    private static void Watch(BattleManager battle, ConcurrentBag<double> blows, Action onSuddenFall)
    {
        HashSet<BattleDragonModel> healthy = [];
        battle.Logs = new BattleLogsEventBus();
        battle.Logs.LogInput.Connect((_, _) =>
        {
            healthy.Clear();
            healthy.UnionWith(battle.BattleSystem.ActivePlayerDragons.Where(static dragon => dragon.Stamina * 2 >= dragon.StaminaMax));
        });
        battle.Logs.LogExhaust.Connect((dragon, _) =>
        {
            if (healthy.Contains(dragon))
            {
                onSuddenFall();
            }
        });
        battle.Logs.LogDamage.Connect(hit =>
        {
            if (hit is { Target.IsPlayer: true, Origin: DamageOrigin.Basic, DamageType: DamageType.Basic })
            {
                blows.Add((double)hit.Damage / hit.Target.Data.MaxHp);
            }
        });
    }

    private static List<DragonData> Draw(List<DragonData> kinds, Random dice)
    {
        var drawn = kinds.ToList();
        dice.Shuffle(drawn);
        return drawn;
    }

    /// <summary>Ordinary dragons of the lowest rarity that can reach the level.</summary>
    private List<DragonData> FindKinds(int level) => Game.Dragons.AllDragons
        .Where(static kind => kind is { InRelease: true, IsUnique: false, IsElite: false } && kind.Species.CanBeTrained() && !kind.Species.IsCrossSpecies())
        .OrderBy(static kind => kind.Id, StringComparer.Ordinal)
        .GroupBy(static kind => kind.Rarity).OrderBy(static rarity => rarity.Key)
        .First(rarity => rarity.All(kind => kind.MaxLevel >= level)).ToList();

    /// <summary>The defenders on the level at which their power comes closest to that of the team.</summary>
    private List<ArenaDragonData> Match(List<PlayerDragonData> team, List<DragonData> defenders, double lead)
    {
        var power = team.Average(GetPower) * lead;
        return Enumerable.Range(1, defenders.Min(static kind => kind.MaxLevel))
            .Select(level => defenders.ConvertAll(kind => Raise(kind, level)))
            .MinBy(defence => Math.Abs(defence.Average(GetPower) - power))!.ConvertAll(ArenaRules.Describe);
    }

    private PlayerDragonData Raise(DragonData kind, int level) => new()
    {
        Uid = kind.Id!,
        Id = kind.Id!,
        Level = level,
        Tier = Game.GetTierForLevel(kind, level),
        AbilityRank = 1 + (level / LevelsForARank),
    };

    private int GetPower(PlayerDragonData dragon) => Game.Dragons.GetDragonById(dragon.Id)!.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank);
}
