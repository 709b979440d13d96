using SkiaSharp;

namespace Kelvar.Program.Tests;

/// <summary>The whole program in a real window, with its services in a process of their own.</summary>
public sealed class PlayCommandTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("kelvar").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public async Task A_shot_shows_the_village_and_leaves_the_players_data_alone()
    {
        var path = Path.Combine(_folder, "village.png");
        using var program = TheProgram.Start(_folder, "--shot", path, "--after", "0");
        var complaints = await program.StandardError.ReadToEndAsync().WaitAsync(TimeSpan.FromMinutes(2));
        await program.WaitForExitAsync();

        Assert.True(program.ExitCode == 0 && !complaints.Contains("error:"), complaints);
        Assert.Equal([path], Directory.GetFiles(_folder, "*", SearchOption.AllDirectories));
        using var picture = SKBitmap.Decode(path);

        // Neither the splash nor a popup has the gold of the home tab there.
        Assert.True(picture.GetPixel(484, 2000) is { Red: > 200, Green: > 140, Blue: < 120 }, $"The home tab is {picture.GetPixel(484, 2000)}.");
    }
}
