using Kelvar.Desktop.Services;
using Kelvar.Engine;
using Kelvar.LocalServices.Features;

namespace Kelvar.Desktop.Commands;

/// <summary>Opens the window and plays.</summary>
internal sealed class PlayCommand : Command
{
    private const int WindowWidth = 576;
    private const int WindowHeight = 1024;

    public override string Name => "";

    public override string Help => $"""
          Plays the game.
        {ServerOptions.Help}
        {TestUsers.Help}
          --player NAME        plays a prepared player of content/players, such as "veteran", in a data folder of its own
          --software           draws with the processor instead of the graphics card
          --shot FILE          writes a picture of the village --after SECONDS there (3 without it) and ends.
                               It plays a new game for that, which leaves nothing behind
        """;

    public override int Run(Arguments arguments)
    {
        var server = ServerOptions.Take(arguments);
        TestUsers.Take(arguments);
        var software = arguments.TakeFlag("--software");
        var picture = arguments.TakeText("--shot");
        var seconds = arguments.TakeNumber("--after", 0, 3600) ?? 3;
        var player = arguments.TakeText("--player") is { } name ? PreparedPlayer.Load(name).Name : null;
        arguments.ExpectNoMore();
        if (player != null)
        {
            Device.PersistentDataPath = server == null
                ? Directory.CreateDirectory(Path.Combine(Device.PersistentDataPath, "Players", player)).FullName
                : throw new UsageException("--player needs the game's own services. Give it to serve instead.");
        }

        using var data = picture == null ? null : new TemporaryDataFolder();
        using var services = server == null ? OwnServices.Start(player == null ? [] : ["--player", player]) : null;
        ShippedContent.Check();
        var stage = Stage.Open(TimeProvider.System);
        using var window = new GameWindow("Kelvar", WindowWidth, WindowHeight, software);
        using var host = new StageHost(window, stage);
        (server ?? services!.WaitForAddresses()).Apply();
        Startup.BootstrapBeforeLoad();
        _ = stage.LoadScene(Startup.FirstScene) ?? throw new UserErrorException("The game cannot start without its first scene. Build the program again.");
        var start = Startup.BootstrapGame();
        var shot = picture == null ? null : new VillageShot(picture, seconds);
        while (!stage.HasQuit && !start.IsFaulted)
        {
            // The boot is some dozens of steps, of which each waits for the next frame.
            host.Hurries = !start.IsCompleted || (SplashScreenView.IsShown && CorePopup.OpenCount == 0);
            host.RunFrame();
            services?.KeepAlive();
            shot?.Update(host);
        }

        if (start.Exception is { } failure)
        {
            throw new UserErrorException($"The game cannot start. {failure.GetBaseException().Message}", failure);
        }

        Startup.ShutDown();
        return 0;
    }
}
