using System.Collections;

namespace Kelvar.Engine;

/// <summary>
/// Something a routine can wait for: a routine itself, whose every step reports that it continues while
/// <see cref="KeepWaiting"/> holds. It is asked once a frame.
/// </summary>
public abstract class Waitable : IEnumerator
{
    public abstract bool KeepWaiting { get; }

    public object? Current => null;

    public bool MoveNext() => KeepWaiting;

    public virtual void Reset()
    {
    }
}

/// <summary>Waits for seconds of game time: it stands still while game time does.</summary>
public sealed class WaitForSeconds(float seconds)
{
    public float Seconds { get; } = seconds;
}

/// <summary>Waits for seconds of real time, counted from its first step.</summary>
public sealed class WaitForSecondsRealtime(float seconds) : Waitable
{
    private double? _end;

    public override bool KeepWaiting => FrameTime.RealtimeSinceStartup < (_end ??= FrameTime.RealtimeSinceStartup + seconds);

    public override void Reset() => _end = null;
}

/// <summary>Waits until the running frame has been drawn.</summary>
public sealed class WaitForEndOfFrame
{
    public static readonly WaitForEndOfFrame Instance = new();
}

/// <summary>Work of the engine that goes on beside the frames, such as loading a scene or a bundle.</summary>
public abstract class AsyncOperation
{
    public abstract bool IsDone { get; }

    /// <summary>From 0 to 1.</summary>
    public abstract float Progress { get; }
}
