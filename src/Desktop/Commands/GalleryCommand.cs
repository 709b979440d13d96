/*
 * Opens a window with the gallery, either to leaf through or, with --shot, to write pictures and
 * end. Run takes all arguments before it opens anything, so wrong usage fails without a window.
 */
using Kelvar.Desktop.Gallery;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Shows every widget, text, layout, animation and effect on a page of its own.</summary>
internal sealed class GalleryCommand : Command
{
    public override string Name => "gallery";

    public override string Help => """
          Shows every widget, text, layout, animation and effect, each on a page of its own. Arrow keys leaf through.
          PAGE ...           opens that page first, such as "buttons"
          --shot FOLDER      writes a picture of every page (or only of those named) into the folder and ends
          --language CODE    "en" or "de"; without it the system's language counts
          --software         draws with the processor instead of the graphics card
        """;

    public override int Run(Arguments arguments)
    {
        var folder = arguments.TakeText("--shot");
        var software = arguments.TakeFlag("--software");
        // Set before the stage opens; without the option it keeps its value.
        Device.SystemLanguage = arguments.TakeText("--language") ?? Device.SystemLanguage;
        var named = new List<GalleryPage>();
        while (arguments.TakeWord() is { } name)
        {
            named.Add(Find(name));
        }

        arguments.ExpectNoMore();

        using var window = new GameWindow("Kelvar gallery", 576, 1024, software ? DrawnBy.TheProcessor : DrawnBy.TheFastest);
        var clock = new SteppedClock();
        // Pictures are taken with the same stepped clock that the Photographer receives, otherwise
        // the system's time runs. The host is declared after the window and so disposed before it.
        using var host = new StageHost(window, Stage.Open(folder is null ? TimeProvider.System : clock));
        var view = new GameObject("Gallery").AddComponent<GalleryView>();
        if (folder is not null)
        {
            new Photographer(host, view, clock, folder).Take(named.Count > 0 ? named : GalleryPages.All.Value);
            return 0;
        }

        // Of several named pages only the first is opened here; with none it is the first of all.
        view.Show(named.FirstOrDefault() ?? GalleryPages.All.Value[0]);
        host.Run();
        return 0;
    }

    /// <summary>
    /// The name must match exactly, capitals included; otherwise the exception lists every page
    /// there is.
    /// </summary>
    private static GalleryPage Find(string name) =>
        GalleryPages.All.Value.FirstOrDefault(page => page.Name == name)
        ?? throw new UsageException($"There is no page \"{name}\". There are: {string.Join(", ", GalleryPages.All.Value.Select(page => page.Name))}.");
}
