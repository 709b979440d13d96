using SkiaSharp;

namespace Kelvar.Program.Tests;

/// <summary>The whole program in a real window, with its services in a process of their own.</summary>
public sealed class PlayCommandTests : IAsyncDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("kelvar").FullName;

    public async ValueTask DisposeAsync() => await TheProgram.Delete(_folder);

    [Theory]
    [InlineData("gift")]
    [InlineData("kelvar://gift?campaignid=welcome")]
    public async Task A_malformed_link_is_explained_and_changes_nothing(string link)
    {
        using var program = TheProgram.Start(_folder, "--link", link);
        Assert.StartsWith("--link needs an address with a campaign", await program.StandardError.ReadToEndAsync());
        await program.WaitForExitAsync();

        Assert.Equal(2, program.ExitCode);
        Assert.Empty(Directory.GetFileSystemEntries(_folder));
    }

    [Fact]
    public async Task A_link_reaches_the_game_that_is_running()
    {
        using var game = TheProgram.Start(_folder, "--automation");
        try
        {
            await TheProgram.Until(() => Directory.GetFiles(_folder, "1.json", SearchOption.AllDirectories).Length > 0);
            using var second = TheProgram.Start(_folder, "--link", "kelvar://gift?campaignId=welcome");
            Assert.Contains("handed to the game", await second.StandardOutput.ReadToEndAsync());
            await TheProgram.Until(() => Directory.GetFiles(_folder, "Redemptions.json", SearchOption.AllDirectories).Length > 0);
        }
        finally
        {
            await TheProgram.End(game);
        }
    }

    [Fact]
    public async Task A_shot_shows_the_village_and_leaves_the_players_data_alone()
    {
        var path = Path.Combine(_folder, "village.png");

        // The host is an option of the login, and must not be refused on the way to it.
        using var program = TheProgram.Start(_folder, "--shot", path, "--after", "0", "-hostName", "127.0.0.1");
        var complaints = await program.StandardError.ReadToEndAsync().WaitAsync(TimeSpan.FromMinutes(2));
        await program.WaitForExitAsync();

        Assert.True(program.ExitCode == 0 && !complaints.Contains("error:"), complaints);
        Assert.Equal([path], Directory.GetFiles(_folder, "*", SearchOption.AllDirectories));
        using var picture = SKBitmap.Decode(path);

        // Neither the splash nor a popup has the gold of the home tab there.
        Assert.True(picture.GetPixel(484, 2000) is { Red: > 200, Green: > 140, Blue: < 120 }, $"The home tab is {picture.GetPixel(484, 2000)}.");
    }
}
