/*
 * Runs one Monkey for each chosen player and fails if its diary holds any fault. Environment
 * variables set the taps, seed, player, language and mishaps. The diary gets a command line with
 * the same settings, so that a run can be repeated.
 */
using System.Globalization;
using Kelvar.LocalServices.Features;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>Lets the monkey loose as each prepared player. "./test monkey" chooses how long, with which seed, and as whom.</summary>
public sealed class MonkeyTests
{
    private const int ShortRun = 240;
    private const int UsualSeed = 1;

    public static TheoryData<string> Players => [.. Names];

    /// <summary>A short run would not get through any tutorial.</summary>
    private static IReadOnlyList<string> Names => Environment.GetEnvironmentVariable("MONKEY_PLAYER") is { Length: > 0 } chosen ? [chosen]
        : Setting("MONKEY_TAPS", ShortRun) > ShortRun ? [.. PreparedPlayer.Names, Monkey.Newcomer, Monkey.Student]
        : PreparedPlayer.Names;

    [Theory]
    [MemberData(nameof(Players))]
    public void Nothing_that_a_player_does_breaks_the_game(string player)
    {
        // The taps are shared among all players and rounded down: 240 among 7 would give 34 each.
        var taps = Setting("MONKEY_TAPS", ShortRun) / Names.Count;
        var seed = Setting("MONKEY_SEED", UsualSeed);
        var language = Environment.GetEnvironmentVariable("MONKEY_LANGUAGE") is { Length: > 0 } chosen ? chosen : "en";
        var mishaps = Environment.GetEnvironmentVariable("MONKEY_MISHAPS") ?? "";
        var output = TestContext.Current.TestOutputHelper!;
        output.WriteLine($"Seed {seed}, {taps} taps as {player} in {language}");
        var diary = new Diary(
            output.WriteLine,
            tapped => $"./test monkey --taps {tapped} --seed {seed} --player {player} --language {language}{(mishaps.Length > 0 ? $" --mishaps {mishaps}" : "")}");
        // The block ends before the summing up, so the monkey is disposed of and the desktop hooks
        // are back by then.
        using (var monkey = new Monkey(player, language, seed, diary, mishaps.Split(',', StringSplitOptions.RemoveEmptyEntries)))
        {
            monkey.Play(taps);
        }

        diary.SumUp();
        Assert.True(diary.Faults.Count == 0, $"Seed {seed}:\n{string.Join('\n', diary.Faults)}");
    }

    /// <summary>
    /// Unset and empty both mean the usual value. Text that is no whole number throws, which fails
    /// the test instead of running with a wrong setting.
    /// </summary>
    private static int Setting(string name, int usual) =>
        Environment.GetEnvironmentVariable(name) is { Length: > 0 } value ? int.Parse(value, CultureInfo.InvariantCulture) : usual;
}
