/*
 * Reads the options, loads the game's content and plays battles in one of four ways that depend on
 * --battle. The words "map", "arena" and "all" each go to a class that measures many battles,
 * print JSON and return early. Anything else ends in a single SimulationRun, which plays either
 * random battles or the one that FindBattle looks up. Number of battles, seed and cores go into
 * all four ways, while --random and --trace matter only in the last.
 */
using System.Text.Json;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Desktop.Simulation;

namespace Kelvar.Desktop.Commands;

/// <summary>Plays many whole battles without a screen, to see how hard they are and that they always go the same way.</summary>
internal sealed class SimulateCommand : Command
{
    private const int BeginnersLevel = 5;
    private const string AllBattles = "all";
    private const string WholeMap = "map";
    private const string Arena = "arena";

    public override string Name => "simulate";

    public override string Help => """
          Plays whole battles with autoplay and prints in one line of JSON how they went.
          The same options give the same hash of all final states on every machine.
          --battles N        how many (1000)
          --seed S           begins the chances of all of them (1)
          --battle ID        a battle of the map, such as R1C2N3 (the first one), or "all" for the percentage
                             of wins in each of them, or "map" for a line for each region, played with the teams
                             of a player who buys nothing, or "arena" for duels between equals
          --thoughtful       for "map" and "arena": played by somebody who looks at colours and targets, not by autoplay
          --level L          the level of the team, which has one dragon of each colour, as common as the level allows (5)
          --random           battles and teams that chance puts together, played at random and replayed from their commands
          --cores K          how many cores play (all)
          --trace FILE       writes down every move and cast
        """;

    public override int Run(Arguments arguments)
    {
        var battles = arguments.TakeNumber("--battles", 1, 100_000_000) ?? 1000;
        var seed = arguments.TakeNumber("--seed", int.MinValue, int.MaxValue) ?? 1;
        var cores = arguments.TakeNumber("--cores", 1, 512) ?? Environment.ProcessorCount;
        var level = arguments.TakeNumber("--level", 1, BattleDragonData.MaxDragonLevel) ?? BeginnersLevel;
        var battleId = arguments.TakeText("--battle");
        var isRandom = arguments.TakeFlag("--random");
        var isThoughtful = arguments.TakeFlag("--thoughtful");
        var traceFile = arguments.TakeText("--trace");
        // Stands behind all the Take calls, so a new option must be taken above it, whichever way
        // of playing uses it. It also comes before the content is loaded, which a mistyped option
        // needn't wait for.
        arguments.ExpectNoMore();

        var game = GameContent.Load();
        var content = new BattleContent(game);
        if (battleId == WholeMap)
        {
            foreach (var region in new MapDifficulty(content, battles, seed, cores, isThoughtful).Measure())
            {
                Console.WriteLine(JsonSerializer.Serialize(region, JsonSerializerOptions.Web));
            }

            return 0;
        }

        if (battleId == Arena)
        {
            var duels = new DuelDifficulty(content, battles, seed, cores, isThoughtful);
            // Five team sizes, counted up from BaseTeamSlots, with three values of reached each,
            // make 15 lines. The size changes slowest: the first three lines share the smallest
            // one.
            foreach (var (size, reached) in from size in Enumerable.Range(ArenaRules.BaseTeamSlots, 5) from reached in (int[])[15, 30, 52] select (size, reached))
            {
                Console.WriteLine(JsonSerializer.Serialize(duels.Measure(size, reached), JsonSerializerOptions.Web));
            }

            return 0;
        }

        if (battleId == AllBattles)
        {
            var series = new SimulationSeries(content, SimulationTeam.Create(game, level), battles, seed, cores);
            // The ordinal order by Id makes the sequence of battles independent of the table's
            // order and of the machine's language.
            series.Play(game.Battles.GetTable<BattleData>().OrderBy(battle => battle.Id, StringComparer.Ordinal));
            Console.WriteLine(JsonSerializer.Serialize(series.SimulationResult));
            return 0;
        }

        // Only the chosen side is evaluated, so with --random no team of the given level is made
        // and no battle is looked up.
        SimulationRun.PlayBattle play = isRandom
            ? new RandomBattle(content).Play
            : new BattleSimulator(content, SimulationTeam.Create(game, level), FindBattle(game, battleId)).Play;
        using var trace = traceFile is null ? null : TraceFile.Create(traceFile);
        Console.WriteLine(new SimulationRun(play, cores, trace).Play(battles, seed));
        return 0;
    }

    private static BattleData FindBattle(GameContent content, string? battleId)
    {
        // Without --battle it is the first node in the first chapter of the first sorted region,
        // which therefore must have both.
        battleId ??= content.Exploration.SortedNormalRegionDatas[0].Chapters![0].Nodes![0].Id;
        // Battles of the map come first, then those of the tiered quests, where a set without a
        // list counts as empty. An unknown ID ends in a UsageException.
        return content.Battles.GetBattleById(battleId)
            ?? content.TieredQuests.GetTable<TieredQuestBattleData>().SelectMany(set => set.BattleDataList ?? []).FirstOrDefault(battle => battle.Id == battleId)
            ?? throw new UsageException($"There is no battle \"{battleId}\".");
    }
}
