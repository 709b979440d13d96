using Kelvar.ContentBuilder;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>The content of a folder, built like that of the game. While it is there, templates find their pictures, animations and sounds in it.</summary>
internal sealed class TemporaryBuild : IDisposable
{
    private readonly string _target = Directory.CreateTempSubdirectory("kelvar").FullName;
    private readonly string _shipped = Device.ContentPath;
    private readonly EndSignals _signals;

    public TemporaryBuild(string contentFolder)
    {
        _signals = new EndSignals(BreakOff);
        try
        {
            new ContentBuild(contentFolder, _target, Path.Combine(Device.TemporaryCachePath, "conversions")).Run();
            Use(_target);
        }
        catch (ContentException mistake)
        {
            Mistakes = [.. mistake.Mistakes];
        }
    }

    public IReadOnlyList<string> Mistakes { get; } = [];

    public void Dispose()
    {
        _signals.Dispose();
        Use(_shipped);
        Directory.Delete(_target, recursive: true);
    }

    /// <summary>Who doesn't wait for the end keeps nothing of it either. The build may be writing at this moment.</summary>
    private void BreakOff()
    {
        while (Directory.Exists(_target))
        {
            try
            {
                Directory.Delete(_target, recursive: true);
            }
            catch (IOException)
            {
                Thread.Yield();
            }
        }

        Environment.Exit(1);
    }

    private static void Use(string folder)
    {
        Device.ContentPath = folder;
        AssetBundles.UnloadAll();
    }
}
