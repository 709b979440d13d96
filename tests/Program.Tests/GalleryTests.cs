/*
 * Shows the gallery's pages one after another in the same view and stage, so that a page also
 * meets what the one before it left behind. Errors are gathered under the name of their page and
 * told together at the end.
 */
using Kelvar.Desktop.Gallery;
using Kelvar.Engine;
using Kelvar.Tests;

namespace Kelvar.Program.Tests;

public sealed class GalleryTests
{
    [Fact]
    public void Every_page_opens_after_the_one_before_without_a_mistake()
    {
        var (errors, oldSink) = (new List<string>(), Log.Sink);
        using var stage = new TestStage();
        var view = new GameObject("Gallery").AddComponent<GalleryView>();
        try
        {
            foreach (var page in GalleryPages.All.Value)
            {
                Log.Sink = (level, message) => errors.AddRange(level == LogLevel.Error ? [$"{page.Name}: {message}"] : []);
                stage.Stage.Report = (message, error) => errors.Add($"{page.Name}: {message}: {error}");
                view.Show(page);
                stage.Run(frames: 20, seconds: 0.05f);
            }
        }
        finally
        {
            // Runs even if a page throws, as Log.Sink is static and would otherwise keep this
            // test's list.
            view.Show(GalleryPages.All.Value[0]);
            stage.Run();
            Log.Sink = oldSink;
        }

        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }
}
