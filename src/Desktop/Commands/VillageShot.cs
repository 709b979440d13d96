/*
 * Looks after every frame whether the home view lies open with nothing over it. Once that has
 * lasted for the given seconds without a break, it saves a PNG and quits the stage. Until then it
 * keeps track of what the game is waiting for, and gives up with a user error when that stays the
 * same for more than a minute.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using SkiaSharp;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Commands;

/// <summary>Waits until the village lies open, writes a picture of it and ends the game.</summary>
/// <param name="seconds">How long the village is left to itself first.</param>
internal sealed class VillageShot(string path, int seconds)
{
    /// <summary>Seconds without any headway after which nobody waits any longer.</summary>
    private const double LongestWait = 60;

    /// <summary>
    /// Null while something is in the way, so that each interruption starts the count anew.
    /// </summary>
    private double? _openSince;
    private (string What, double Since) _missing = ("", 0);

    /// <summary>Called after every frame.</summary>
    public void Update(StageHost host)
    {
        var now = FrameTime.RealtimeSinceStartup;
        if (!IsHomeOpen())
        {
            _openSince = null;
            var what = WhatIsMissing();
            // Only a change in what is missing restarts the minute: a step that first shows at
            // second 50 has until second 110.
            _missing = what == _missing.What ? _missing : (what, now);
            if (now > _missing.Since + LongestWait)
            {
                throw new UserErrorException($"No picture was taken: after a minute the game still waited for {what}.");
            }
        }
        else if (now >= (_openSince ??= now) + seconds)
        {
            Save(host, path);
            Stage.Current.Quit();
        }
    }

    private static bool IsHomeOpen() =>
        ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var navigation)
        && navigation is { CurrentView: HomeView, CurrentPopup: null }
        && CorePopup.OpenCount == 0
        && !SplashScreenView.IsShown;

    private static string WhatIsMissing()
    {
        // Until the framework has this model, neither popups nor boot steps can be looked up.
        if (!ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var navigation))
        {
            return "its framework to start";
        }

        var popup = navigation.ContextRoot?.GetComponentsInChildren<CorePopup>().Find(static core => core.IsOpen) ?? (Component?)navigation.CurrentPopup;
        var steps = ApplicationFacade.GetModel<ApplicationModel>().BootChain is { } boot ? BootWatch.FindRunningSteps(boot).ToList() : [];
        // A popup comes before the boot steps, since it waits for an answer that nobody gives
        // here. Its texts are part of the result, so a change in them counts as headway.
        return popup != null ? $"an answer to \"{string.Join(" / ", popup.GetComponentsInChildren<Label>().Select(static label => label.Text))}\""
            : steps.Count > 0 ? string.Join(" and ", steps.Select(static step => $"\"{step.Name}\""))
            : "the village to open";
    }

    /// <summary>
    /// Replaces a file that is already there. A missing folder is an IOException too, and ends as a
    /// user error.
    /// </summary>
    public static void Save(StageHost host, string path)
    {
        using var picture = host.TakePicture((int)StageSpace.Size.X, (int)StageSpace.Size.Y);
        try
        {
            using var file = File.Create(path);
            picture.Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new UserErrorException($"The picture cannot be written to {path}: {error.Message}", error);
        }
    }
}
