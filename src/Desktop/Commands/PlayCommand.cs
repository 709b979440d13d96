using Kelvar.Desktop.Services;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using SkiaSharp;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Commands;

/// <summary>Opens the window and plays.</summary>
internal sealed class PlayCommand : Command
{
    private const int PictureWidth = 576;
    private const int PictureHeight = 1024;

    /// <summary>Seconds after which nobody waits any longer for the village that shall be pictured.</summary>
    private const double LongestBoot = 60;

    public override string Name => "";

    public override string Help => $"""
          Plays the game.
        {ServerOptions.Help}
        {TestUsers.Help}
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
        arguments.ExpectNoMore();

        using var data = picture == null ? null : new TemporaryDataFolder();
        using var services = server == null ? OwnServices.Start() : null;
        var stage = Stage.Open(TimeProvider.System);
        using var window = new GameWindow("Kelvar", PictureWidth, PictureHeight, software);
        using var host = new StageHost(window, stage);
        (server ?? services!.WaitForAddresses()).Apply();
        Startup.BootstrapBeforeLoad();
        stage.LoadScene(Startup.FirstScene);
        var start = Startup.BootstrapGame();
        double? home = null;
        while (!stage.HasQuit && !start.IsFaulted)
        {
            host.RunFrame();
            if (picture != null && start.IsCompletedSuccessfully)
            {
                AcceptTerms();
            }

            home ??= IsHomeOpen() ? FrameTime.RealtimeSinceStartup : null;
            if (picture == null)
            {
                continue;
            }

            if (home == null && FrameTime.RealtimeSinceStartup > LongestBoot)
            {
                throw new UserErrorException($"No picture was taken: after {LongestBoot} seconds the game still waited for {WhatIsMissing()}.");
            }

            if (FrameTime.RealtimeSinceStartup >= home + seconds)
            {
                Save(host, picture);
                stage.Quit();
            }
        }

        if (start.Exception is { } failure)
        {
            throw new UserErrorException($"The game cannot start. {failure.GetBaseException().Message}", failure);
        }

        Startup.ShutDown();
        return 0;
    }

    private static bool IsHomeOpen() =>
        ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var navigation)
        && navigation is { CurrentView: HomeView, CurrentPopup: null };

    /// <summary>A step of the start that doesn't answer has been named in the log by then.</summary>
    private static string WhatIsMissing() =>
        ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var navigation) && navigation.CurrentPopup is { } popup
            ? $"an answer in the popup {popup.CurrentHandler?.GetType().Name}"
            : "the village to open";

    /// <summary>Nobody is there to do it while a picture is taken.</summary>
    private static void AcceptTerms()
    {
        if (ApplicationFacade.GetService<TermsOfService>() is { Agreed: false } terms)
        {
            terms.Agree();
        }
    }

    private static void Save(StageHost host, string path)
    {
        using var picture = host.TakePicture(PictureWidth, PictureHeight);
        using var file = File.Create(path);
        picture.Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
    }
}
