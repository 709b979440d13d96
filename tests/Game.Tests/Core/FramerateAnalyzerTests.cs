/*
 * Feeds frames of chosen length to FramerateAnalyzer and checks which test index it settles on,
 * whether it wants to test again, and how far the render width is limited. The index and the flag
 * belong to its saved Settings, so each test works in its own temporary data folder. Frames are
 * counted between Start and Stop, and Stop draws the conclusion.
 */
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Measured = Kelvar.FramerateAnalyzer.Settings;

namespace Kelvar.Game.Tests.Core;

public sealed class FramerateAnalyzerTests : IDisposable
{
    private readonly Frames _frames = new();
    private readonly string _oldData = Device.PersistentDataPath;

    /// <summary>
    /// The field initializer has already kept the old path when this line replaces it.
    /// </summary>
    public FramerateAnalyzerTests() => Device.PersistentDataPath = Directory.CreateTempSubdirectory("framerate").FullName;

    public void Dispose()
    {
        // The path still names the temporary folder here, so it must be deleted before the old one
        // is put back.
        Directory.Delete(Device.PersistentDataPath, recursive: true);
        Device.PersistentDataPath = _oldData;
        _frames.Dispose();
    }

    [Theory]
    [InlineData(0, "16 16 16 16", 0, false, null)]
    [InlineData(0, "30 30 30 30", 1, true, null)]
    [InlineData(1, "45 45 45 45", 2, true, 720)]
    [InlineData(3, "60 60 60 60", 5, true, 640)]
    [InlineData(5, "60 60 60 60", 5, false, 640)]
    [InlineData(0, "16 90 90 16 16 16 16 16", 0, false, null)] // a short spike is forgiven
    [InlineData(0, "16 90 90 90 90 16 16 16", 2, true, 720)] // a long one isn't
    [InlineData(0, "", 0, true, null)]
    public void The_resolution_goes_down_until_the_device_keeps_up(int index, string frameTimes, int next, bool testsAgain, int? width)
    {
        Measured.TestIndex = index;
        var analyzer = new FramerateAnalyzer(
            new PerformanceConfig { SpikeFrameThreshold = 3, MaxSpikeFrameRatio = 0.3, MinValidFrameRatio = 0.9 });

        analyzer.Start();
        foreach (var milliseconds in frameTimes.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            _frames.Run(int.Parse(milliseconds) / 1000.0);
        }

        analyzer.Stop(applySettings: true);

        // Frames of 16 ms keep the index and end the testing. Slow ones raise it, by one or two
        // steps: 45 ms leads from 1 to 2 and 60 ms from 3 to 5. At 5 it goes no further and
        // testing ends even if frames are slow. Without any frames nothing is decided, so it tests
        // again.
        Assert.Equal((next, testsAgain), (Measured.TestIndex, Measured.ShouldTest));
        Assert.Equal(width, Stage.Current.MaxRenderWidth);
    }

    [Fact]
    public void Only_what_the_player_sees_without_a_pause_is_measured()
    {
        var analyzer = new FramerateAnalyzer(new PerformanceConfig());
        analyzer.Start();
        _frames.Run(0.016);
        analyzer.Pause();
        // Five seconds in one frame would count as very slow. Here the analyzer is paused, and
        // further down the player is at another window, so only the three short frames may count.
        _frames.Run(5);
        analyzer.Resume();
        _frames.Run(0.016);
        _frames.Stage.Hands.Turn(toThisWindow: false);
        _frames.Run(5);
        _frames.Stage.Hands.Turn(toThisWindow: true);
        _frames.Run(0.016);
        analyzer.Stop(applySettings: false);

        Assert.False(Measured.ShouldTest);
        Assert.Equal(0, Measured.TestIndex);
    }
}
