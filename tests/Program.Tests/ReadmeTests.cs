using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.RegularExpressions;
using Kelvar.Tests;

namespace Kelvar.Program.Tests;

/// <summary>Types what the README tells people to type, as somebody who has just moved in.</summary>
public sealed partial class ReadmeTests : IAsyncDisposable
{
    private const string UsualAddress = "127.0.0.1:17090";
    private const string Account = "Accounts/1.json";

    private static readonly string Project = FindProject(AppContext.BaseDirectory);

    /// <summary>
    /// What is typed in addition, so that nobody has to sit there, and then what shows that the command has done its work: words on the
    /// terminal or a file in the home folder.
    /// </summary>
    private static readonly Dictionary<string, (string More, string Sign)> Commands = new()
    {
        ["./play"] = ("--automation", Account),
        ["./play --player veteran"] = ("--automation", "Players/veteran/LocalServices/" + Account),
        ["./play --battle-logs"] = ("--automation", Account),
        ["./play --link \"kelvar://gift?campaignId=welcome\""] = ("--automation", "Redemptions.json"),
        ["./play gallery"] = ("buttons --shot ~/pictures", "buttons.png"),
        ["./play harness NAME"] = ("--shot ~/picture.png", "picture.png"),
        ["./play harness replay-pve-battle"] = ("", "Copy the text of a \"recording.txt\""),
        ["./play simulate"] = ("", "\"wins\""),
        ["./play content check"] = ("", "databases and their texts: good"),
        ["./play serve"] = ("--port 0", "Game server 127.0.0.1:"),
        ["./play serve --cheats"] = ("--port 0", "Game server 127.0.0.1:"),
        ["./play --help"] = ("", "./play serve"),
        ["dotnet run -c Release --project src/Desktop"] = ("-- --help", "/kelvar serve"),
    };

    /// <summary>Building takes the settings of whoever builds, which a new home doesn't have.</summary>
    private static readonly Lazy<Task> Build = new(async () =>
    {
        using var building = Start("./play --help", home: null);
        await building.StandardOutput.ReadToEndAsync();
        await building.WaitForExitAsync();
    });

    private readonly string _disk = Directory.CreateTempSubdirectory("readme").FullName;
    private readonly string _home;

    public ReadmeTests() => _home = Directory.CreateDirectory(Path.Combine(_disk, "home")).FullName;

    /// <summary>Tests and benchmarks take minutes, and the former are running just now. Two players have a test of their own.</summary>
    public static TheoryData<string> Lines => [.. ReadCommands().Where(line => !line.StartsWith("./test") && !line.Contains("--project bench") && !line.Contains(UsualAddress))];

    public async ValueTask DisposeAsync() => await TheProgram.Delete(_disk);

    [Theory]
    [MemberData(nameof(Lines))]
    public async Task A_command_does_what_the_readme_says(string line)
    {
        Assert.True(Commands.TryGetValue(line, out var command), $"Say here what \"{line}\" does.");
        await Build.Value;
        await Run($"{line.Replace("NAME", "shop")} {command.More}", command.Sign);
    }

    [Fact]
    public async Task Two_people_play_on_one_machine()
    {
        await Build.Value;
        var (port, nextPort) = ReservedPort.Two();
        using var gamePort = port;
        using var webPort = nextPort;
        var players = ReadCommands().Where(line => line.Contains(UsualAddress)).Select(line => line.Replace(UsualAddress, $"127.0.0.1:{port.Number}")).ToList();
        Assert.Equal(2, players.Count);
        using var services = Start($"./play serve --port {port.Number}", _home);
        try
        {
            Assert.StartsWith("Game server", await services.StandardOutput.ReadLineAsync());
            await Run($"{players[0]} --automation", Account);
            await Run($"{players[1]} --automation", "Accounts/2.json");
        }
        finally
        {
            await TheProgram.End(services);
        }
    }

    [GeneratedRegex("""^    (?<line>(KELVAR_DATA=\S+ )?\./(play|test)\S*( [^\s]+)*)|`(?<line>(\./(play|test)|dotnet run)[^`]*)`""", RegexOptions.Multiline | RegexOptions.ExplicitCapture)]
    private static partial Regex Command();

    private static IEnumerable<string> ReadCommands() =>
        Command().Matches(File.ReadAllText(Path.Combine(Project, "README.md"))).Select(match => match.Groups["line"].Value).Distinct();

    private static string FindProject(string folder) =>
        File.Exists(Path.Combine(folder, "Kelvar.slnx")) ? folder : FindProject(Path.GetDirectoryName(folder)!);

    private async Task Run(string line, string sign)
    {
        using var program = Start(line, line.StartsWith("dotnet") ? null : _home);
        var said = new ConcurrentQueue<string?>();
        program.OutputDataReceived += (_, heard) => said.Enqueue(heard.Data);
        program.ErrorDataReceived += (_, heard) => said.Enqueue(heard.Data);
        program.BeginOutputReadLine();
        program.BeginErrorReadLine();
        try
        {
            // What begins with a look whether anything must be built takes its time on a busy machine. The last words may arrive after the program's end.
            await TheProgram.Until(() => HasSign() || HasSaidAll(), seconds: line.StartsWith("dotnet") ? 300 : 120);
            Assert.True(HasSign(), $"{line}\n{string.Join('\n', said)}");
        }
        finally
        {
            await TheProgram.End(program);
        }

        bool HasSaidAll() => said.Count(static heard => heard == null) == 2;

        bool HasSign() => said.Any(heard => heard?.Contains(sign) == true) || Directory.EnumerateFiles(_home, "*", SearchOption.AllDirectories).Any(file => file.EndsWith(sign));
    }

    /// <param name="home">None for the real one.</param>
    private static Process Start(string line, string? home)
    {
        var start = new ProcessStartInfo("sh", ["-c", line]) { WorkingDirectory = Project, RedirectStandardOutput = true, RedirectStandardError = true };

        start.Environment["HOME"] = home ?? start.Environment["HOME"];

        // Beside the home, and gone with it: a program that is ended as soon as it has done its work clears nothing away.
        start.Environment["TMPDIR"] = Path.GetDirectoryName(home) ?? Path.GetTempPath();
        start.Environment["PLAY_UNCOMPILED"] = "1";
        start.Environment.Remove("XDG_DATA_HOME");
        start.Environment.Remove("KELVAR_DATA");
        return Process.Start(start)!;
    }
}
