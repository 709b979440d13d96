namespace Kelvar.Engine;

/// <summary>
/// The clocks of the running frame. Game time follows <see cref="Scale"/> and is capped after a stall; real time never is.
/// </summary>
public static class FrameTime
{
    private const double LongestFrame = 0.1;
    private const float LongestSteadyFrame = 0.034f;

    private static long _start;
    private static double _previous;

    /// <summary>The one source of time: every time-out, delay and throttle of the program reads it.</summary>
    public static TimeProvider Provider { get; private set; } = TimeProvider.System;

    /// <summary>Speed of game time: 1 is normal, 0 freezes it.</summary>
    public static float Scale { get; set; } = 1f;

    /// <summary>Scaled seconds since the frame before.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>Real seconds since the frame before, capped after a stall.</summary>
    public static float UnscaledDeltaTime { get; private set; }

    /// <summary>
    /// Real seconds since the frame before, but never more than two usual frames: for a short motion of something that is drawn for the
    /// first time, which can take as long as the whole motion.
    /// </summary>
    public static float SteadyDeltaTime => MathF.Min(UnscaledDeltaTime, LongestSteadyFrame);

    /// <summary>
    /// Seconds since the start in which the player could follow what happens on the screen. A stall counts as one long frame: who clicks
    /// meanwhile hasn't seen yet what it brings. It stands still while the window is out of sight.
    /// </summary>
    public static double WatchedTime { get; private set; }

    /// <summary>Scaled seconds since the start.</summary>
    public static double GameTime { get; private set; }

    /// <summary>Number of frames begun since the start.</summary>
    public static int FrameCount { get; private set; }

    /// <summary>Real seconds since the start, read at this very moment.</summary>
    public static double RealtimeSinceStartup => Provider.GetElapsedTime(_start).TotalSeconds;

    /// <summary>Starts all clocks at zero on the given source. Called by the host before the first frame.</summary>
    public static void Start(TimeProvider provider)
    {
        Provider = provider;
        _start = provider.GetTimestamp();
        _previous = 0;
        Scale = 1f;
        DeltaTime = UnscaledDeltaTime = 0f;
        WatchedTime = GameTime = 0;
        FrameCount = 0;
    }

    /// <summary>Begins a frame. Called by the host, once a frame.</summary>
    public static void BeginFrame(bool isInSight = true)
    {
        var now = RealtimeSinceStartup;
        UnscaledDeltaTime = (float)Math.Clamp(now - _previous, 0, LongestFrame);
        _previous = now;
        WatchedTime += isInSight ? UnscaledDeltaTime : 0;
        DeltaTime = UnscaledDeltaTime * Scale;
        GameTime += DeltaTime;
        FrameCount++;
    }
}
