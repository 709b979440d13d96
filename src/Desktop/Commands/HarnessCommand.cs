/*
 * Plays one named harness inside the ordinary game loop, on a temporary data folder and with
 * services of its own. The arguments are read and checked before anything is set up, so a wrong
 * name or a leftover word costs no start of the game. From then on the callback after each frame
 * does the work: it passes on mistakes, starts the harness as soon as that succeeds, and, if a
 * picture is wanted, saves it and quits.
 */
using Kelvar.Desktop.Services;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Opens one screen with made-up data, in a game that leaves nothing behind.</summary>
internal sealed class HarnessCommand : Command
{
    public override string Name => "harness";

    public override string Help => $"""
          Opens one screen or battle with data of its own, in a game that leaves nothing behind. Enter runs it again.
          NAME                 {string.Join(", ", Harnesses.All.Keys)}
          --software           draws with the processor instead of the graphics card
          --shot FILE          writes a picture of it --after SECONDS (3 without it) and ends
        """;

    public override int Run(Arguments arguments)
    {
        var name = arguments.TakeWord();
        var harness = Harnesses.All.GetValueOrDefault(name ?? "")
            ?? throw new UsageException($"{(name == null ? "harness needs a name" : $"There is no harness \"{name}\"")}. There are: {string.Join(", ", Harnesses.All.Keys)}.");
        var software = arguments.TakeFlag("--software");
        var picture = arguments.TakeText("--shot");
        var seconds = arguments.TakeNumber("--after", 0, 3600) ?? 3;
        arguments.ExpectNoMore();

        // Declared before the services, so it is disposed after them, and they still have their
        // folder while they shut down.
        using var data = new TemporaryDataFolder();
        using var services = OwnServices.Start("--player", "veteran", ServeCommand.Cheats);
        PlayCommand.Automate();
        // Null until the harness has started. A comparison with null is false, so no picture is
        // taken before that, and the seconds count from the start of the harness and not of the
        // program.
        double? start = null;
        PlayCommand.Play(server: null, services, software, afterFrame: host =>
        {
            // Asked first in each frame, so that a failed harness ends the run with its message
            // before a picture is saved.
            if (TestHarness.Mistake is { } mistake)
            {
                throw new UserErrorException(mistake.Message, mistake);
            }

            if (start == null && Harnesses.TryStart(harness))
            {
                start = FrameTime.RealtimeSinceStartup;
            }

            if (picture != null && FrameTime.RealtimeSinceStartup >= start + seconds)
            {
                VillageShot.Save(host, picture);
                Stage.Current.Quit();
            }
        });
        return 0;
    }
}
