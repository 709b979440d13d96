/*
 * Starts the game in a window and runs it frame by frame until it quits. Run turns errors that a
 * player can understand into a message box, Start reads the options and prepares the data folder,
 * the link mailbox and the services, and Play owns the window and the loop. The data path has to
 * be settled before the folder is tested and the services start. Play is handed either a server or
 * running services, and calls back after each frame, which is how links are delivered and the
 * picture is taken.
 */
using Kelvar.Battle;
using Kelvar.Desktop.Services;
using Kelvar.Engine;
using Kelvar.LocalServices.Features;
using OmbrelNet.Framework;

namespace Kelvar.Desktop.Commands;

/// <summary>Opens the window and plays.</summary>
internal sealed class PlayCommand : Command
{
    private const string Title = "Kelvar";
    private const int WindowWidth = 576;
    private const int WindowHeight = 1024;

    /// <summary>Seconds that the start may stand still for its picture, which else comes in one of the next frames.</summary>
    private const float LongestWaitForPicture = 1;

    public override string Name => "";

    public override string Help => $"""
          Plays the game.
        {ServerOptions.Help}
        {TestUsers.Help}
        {LinkMailbox.Help}
          --automation         answers the questions of the start by itself, for a program that plays
          --battle-logs        keeps the logs of every battle, and gives the battle a button that shows them
          --player NAME        plays a prepared player of content/players, such as "veteran", in a data folder of its own
          --software           draws with the processor instead of the graphics card
          --shot FILE          writes a picture of the village --after SECONDS there (3 without it) and ends.
                               It plays a new game for that, which leaves nothing behind
        """;

    /// <summary>Who has started the game from an icon has no terminal to look at.</summary>
    public override int Run(Arguments arguments)
    {
        // Noted before Start takes the options. With --shot no box is opened that would wait for
        // somebody to close it, and the error goes on to the caller.
        var isWatched = !arguments.Has("--shot");
        try
        {
            return Start(arguments);
        }
        catch (Exception error) when (isWatched && error is (UserErrorException or IOException or UnauthorizedAccessException))
        {
            Console.Error.WriteLine(error.Message);
            MessageBox.Show(Title, error.Message);
            return 1;
        }
    }

    private static void TellOfLosses()
    {
        // Called after each frame. If several files were lost, only the first is named and the
        // others are cleared, so that one box appears and not a row of them.
        if (SpareCopy.Lost.TryDequeue(out var file))
        {
            SpareCopy.Lost.Clear();
            MessageBox.Show(Title, Device.Say(
                $"Your sign-in in {file} is damaged, so a new village begins. Your old one is still saved: a backup of that folder leads back to it.",
                $"Deine Anmeldung in {file} ist beschädigt, darum beginnt ein neues Dorf. Dein altes ist noch gespeichert: Eine Sicherung dieses Ordners führt dorthin zurück."));
        }
    }

    private static int Start(Arguments arguments)
    {
        // All options are taken before ExpectNoMore and before anything is opened, so a mistyped
        // one ends the start early.
        var server = ServerOptions.Take(arguments);
        TestUsers.Take(arguments);
        var link = LinkMailbox.Take(arguments);
        var isAutomated = arguments.TakeFlag("--automation");
        BattleLogManager.AreLogsEnabled = arguments.TakeFlag("--battle-logs");
        var software = arguments.TakeFlag("--software");
        var picture = arguments.TakeText("--shot");
        // Whole range is 0 to 3600 seconds. The 3 is also set without --shot, where nothing uses
        // it.
        var seconds = arguments.TakeNumber("--after", 0, 3600) ?? 3;
        var player = arguments.TakeText("--player") is { } name ? PreparedPlayer.Load(name).Name : null;
        arguments.ExpectNoMore();
        if (player != null)
        {
            // A prepared player gets the folder Players/NAME below the usual one, which keeps the
            // usual village apart. This must come before the path is tested for writing.
            Device.PersistentDataPath = server == null
                ? Path.Combine(Device.PersistentDataPath, "Players", player)
                : throw new UsageException("--player needs the game's own services. Give it to serve instead.");
            ConfigurationOverrides.Set(LoginController.LooksAroundKey, true);
        }

        // Declared before the links and the services, and therefore disposed after them: they are
        // closed by the time the temporary folder goes.
        using var data = picture == null ? null : new TemporaryDataFolder();
        AtomicFile.ExpectWritable(Device.PersistentDataPath);
        StartProfile.Begin("game");
        using var links = LinkMailbox.TryOpen();
        if (link != null)
        {
            // Posted whether or not the mailbox could be opened. If it is ours, Deliver picks the
            // link up in the loop. If not, the running game has it and this program ends with 0.
            LinkMailbox.Post(link);
            if (links == null)
            {
                Console.WriteLine("The link was handed to the game that is running.");
                return 0;
            }
        }

        // A picture is taken with nobody there to answer the questions of the start.
        if (isAutomated || picture != null)
        {
            Automate();
        }

        // A new player would be in his first battle.
        player ??= picture == null ? null : "beginner";
        // Only own services are given a player. "beginner" is filled in after the data path was
        // chosen, so it doesn't lead to a folder under Players.
        using var services = server == null ? OwnServices.Start(player == null ? [] : ["--player", player]) : null;
        var shot = picture == null ? null : new VillageShot(picture, seconds);
        Play(server, services, software, afterFrame: host =>
        {
            links?.Deliver();
            shot?.Update(host);
        });
        return 0;
    }

    public static void Automate() => ConfigurationOverrides.Set(AutomationManager.ConfigurationKey, true);

    /// <summary>The splash screen needs half of the game. Until it is there, its picture stands alone, while the services start.</summary>
    private static GameObject ShowLoadingPicture(StageHost host)
    {
        var picture = new GameObject("loading picture");
        // Play loads the first scene while this picture is still needed, and the load would
        // otherwise take it away.
        picture.SurviveSceneLoads();
        Templates.Get("LoadingPicture").Instantiate(picture.AddComponent<Canvas>().Transform);
        // Ends with the first shown picture, or after a second if none comes, so a slow picture
        // can't hold up the start.
        for (var start = FrameTime.RealtimeSinceStartup; !host.HasShownPicture && FrameTime.RealtimeSinceStartup - start < LongestWaitForPicture;)
        {
            host.RunFrame();
        }

        return picture;
    }

    /// <summary>What the player can mend is told in words for him, however deep in the start it was found.</summary>
    private static string FindReason(Exception failure) =>
        failure is UserErrorException || failure.InnerException is not { } cause ? failure.Message : FindReason(cause);

    /// <summary>Opens the window and runs the game until it ends, on the server that is named or else on its own services.</summary>
    public static void Play(ServerOptions? server, OwnServices? services, bool software, Action<StageHost> afterFrame)
    {
        ShippedContent.Check();
        var stage = Stage.Open(TimeProvider.System);
        using var window = new GameWindow(Title, WindowWidth, WindowHeight, software ? DrawnBy.TheProcessor : DrawnBy.TheFastest);
        window.SetIcon(Sprites.Get("ui/app_icon"));
        using var host = new StageHost(window, stage) { Hurries = true };
        // Shown before the addresses are waited for, so that the window isn't empty meanwhile. The
        // addresses are then applied before the first step of the startup. If no server is given,
        // services must not be null.
        var loadingPicture = ShowLoadingPicture(host);
        (server ?? services!.WaitForAddresses()).Apply();
        Startup.BootstrapBeforeLoad();
        _ = stage.LoadScene(Startup.FirstScene) ?? throw new UserErrorException("The game cannot start without its first scene. Build the program again.");
        // Not awaited: its steps go on only while frames run, so waiting for it here would never
        // end.
        var start = Startup.BootstrapGame();
        // A failed boot leaves the loop and is reported below. A finished one doesn't, and the
        // game plays on until it quits.
        while (!stage.HasQuit && !start.IsFaulted)
        {
            // The boot is some dozens of steps, of which each waits for the next frame.
            host.Hurries = !start.IsCompleted || (SplashScreenView.IsShown && CorePopup.OpenCount == 0);
            host.RunFrame();
            if (SplashScreenView.IsShown)
            {
                loadingPicture.Destroy();
            }

            TellOfLosses();
            services?.KeepAlive();
            afterFrame(host);
        }

        if (start.Exception is { } failure)
        {
            // The exception of a task is wrapped in an AggregateException. GetBaseException
            // unwraps it, and FindReason then looks for a message meant for the player. Run
            // catches the result and shows it.
            throw new UserErrorException($"{Device.Say("The game cannot start.", "Das Spiel kann nicht starten.")} {FindReason(failure.GetBaseException())}", failure);
        }

        // Reached only after the game has quit without a failed boot.
        Startup.ShutDown();
    }
}
