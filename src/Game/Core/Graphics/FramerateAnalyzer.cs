using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Measures the frames of a battle and, over several battles, lowers the resolution until the device keeps up. An instance
/// measures once.
/// </summary>
public sealed partial class FramerateAnalyzer
{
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

    private void Update()
    {
        var elapsed = (int)FrameTime.Provider.GetElapsedTime(_frameStart).TotalMilliseconds;
        _frameStart = FrameTime.Provider.GetTimestamp();
        if (_paused)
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
}
