using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Measures the frames of a battle and, over several battles, lowers the resolution until the device keeps up. An instance
/// measures once.
/// </summary>
public sealed class FramerateAnalyzer
{
    /// <summary>From the best picture to the cheapest.</summary>
    public static readonly IReadOnlyList<TestDefinition> Tests =
    [
        new(60, 1080, 55, 25, 15),
        new(30, 1080, 27, 20, 10),
        new(60, 720, 55, 25, 15),
        new(30, 720, 27, 20),
        new(60, 640, 55),
        new(30, 640, 27),
    ];

    private readonly int _spikeFrameCountThreshold;
    private readonly float _minValidFrameRatio;
    private readonly float _maxSpikeFrameRatio;
    private readonly TestDefinition _test = Tests[Settings.TestIndex];
    private readonly TestResult[] _results;
    private long _frameStart;
    private float _elapsedTime;
    private int _elapsedFrames;
    private bool _started;
    private bool _paused;

    public FramerateAnalyzer(PerformanceConfig config)
    {
        _spikeFrameCountThreshold = config.SpikeFrameThreshold;
        _minValidFrameRatio = (float)config.MinValidFrameRatio;
        _maxSpikeFrameRatio = (float)config.MaxSpikeFrameRatio;
        _results = new TestResult[_test.FrameTimeTests.Count];
    }

    /// <summary>Begins to measure, unless this device was measured already.</summary>
    public void Start()
    {
        if (!Settings.ShouldTest)
        {
            return;
        }

        _paused = false;
        if (!_started)
        {
            _started = true;
            _frameStart = FrameTime.Provider.GetTimestamp();
            RuntimeHook.OnUpdate += Update;
        }
    }

    public void Pause() => _paused = true;

    public void Resume() => _paused = false;

    public void Stop(bool applySettings)
    {
        if (!_started)
        {
            return;
        }

        RuntimeHook.OnUpdate -= Update;
        for (var i = 0; i < _results.Length; i++)
        {
            _results[i].EndSpike(isOver: false, _spikeFrameCountThreshold);
        }

        AnalyzeResults();
        if (applySettings)
        {
            ApplyRecommendedSettings();
        }
    }

    /// <summary>While the player is in another window, frames are slow on purpose.</summary>
    private void Update()
    {
        var elapsed = (int)FrameTime.Provider.GetElapsedTime(_frameStart).TotalMilliseconds;
        _frameStart = FrameTime.Provider.GetTimestamp();
        if (_paused || !Stage.Current.HasFocus)
        {
            return;
        }

        _elapsedTime += elapsed;
        _elapsedFrames++;
        for (var i = 0; i < _results.Length; i++)
        {
            _results[i].Count(elapsed > _test.FrameTimeTests[i], _spikeFrameCountThreshold);
        }
    }

    private void AnalyzeResults()
    {
        // Without a single frame there is nothing to conclude.
        if (_elapsedFrames == 0)
        {
            return;
        }

        var failed = 0;
        while (failed < _results.Length && !Passes(failed))
        {
            failed++;
        }

        var next = Settings.TestIndex + failed;
        var isFinished = failed == 0 || next >= Tests.Count;
        if (!isFinished)
        {
            Settings.TestIndex = next;
        }

        Settings.ShouldTest = !isFinished;
    }

    private bool Passes(int index)
    {
        var result = _results[index];
        return _elapsedTime / _elapsedFrames <= _test.FrameTimeTests[index]
            || ((float)result.SpikeFrameCount / _elapsedFrames <= _maxSpikeFrameRatio && result.ValidRatio >= _minValidFrameRatio);
    }

    /// <summary>
    /// Limits the resolution to what this device has been found to manage. One that was never found too slow draws as sharp
    /// as its window.
    /// </summary>
    public static void ApplyRecommendedSettings()
    {
        var width = Tests[Settings.TestIndex].MaxResolution;
        Stage.Current.MaxRenderWidth = width < Tests[0].MaxResolution ? width : null;
    }

    /// <summary>Measures this device anew.</summary>
    public static void InvalidatePreviousTesting()
    {
        Settings.TestIndex = 0;
        Settings.ShouldTest = true;
    }

    /// <summary>A way to draw the game, with the limits of frame time, in milliseconds, that tell how far below it a device is.</summary>
    public sealed class TestDefinition(int targetFramerate, int maxResolution, params int[] frameRates)
    {
        public int TargetFramerate { get; } = targetFramerate;

        /// <summary>Width in pixels.</summary>
        public int MaxResolution { get; } = maxResolution;

        public IReadOnlyList<float> FrameTimeTests { get; } = frameRates.Select(static rate => 1000f / rate).ToArray();
    }

    /// <summary>What this device remembers of its measurements.</summary>
    public static class Settings
    {
        private const string AnalyzedKey = "Kelvar.Framerate.Analyzed";
        private const string TestIndexKey = "Kelvar.Framerate.TestIndex";

        public static bool ShouldTest
        {
            get => EnginePreferences.GetInt(AnalyzedKey) == 0;
            set
            {
                EnginePreferences.Set(AnalyzedKey, value ? 0 : 1);
                EnginePreferences.Save();
            }
        }

        /// <summary>The place in <see cref="Tests"/> of the way that the game is drawn now.</summary>
        public static int TestIndex
        {
            get => Math.Clamp(EnginePreferences.GetInt(TestIndexKey), 0, Tests.Count - 1);
            set => EnginePreferences.Set(TestIndexKey, value);
        }
    }

    /// <summary>The frames measured against one limit. A short run of slow frames is a spike, a long one is invalid.</summary>
    private struct TestResult
    {
        private int _validFrameCount;
        private int _invalidFrameCount;
        private int _currentSpikeCount;

        public int SpikeFrameCount { get; private set; }

        public readonly float ValidRatio => (float)_validFrameCount / (_validFrameCount + _invalidFrameCount);

        public void Count(bool isSlow, int spikeThreshold)
        {
            if (!isSlow)
            {
                _validFrameCount++;
                EndSpike(isOver: true, spikeThreshold);
            }
            else if (_currentSpikeCount < spikeThreshold)
            {
                _currentSpikeCount++;
            }
            else
            {
                _invalidFrameCount++;
            }
        }

        public void EndSpike(bool isOver, int spikeThreshold)
        {
            if (isOver && _currentSpikeCount < spikeThreshold)
            {
                SpikeFrameCount += _currentSpikeCount;
            }
            else
            {
                _invalidFrameCount += _currentSpikeCount;
            }

            _currentSpikeCount = 0;
        }
    }
}
