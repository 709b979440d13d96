namespace OmbrelNet.Framework;

public enum ApplicationState
{
    /// <summary>In front, and running.</summary>
    Active = 0,

    /// <summary>Started, but not in front.</summary>
    Visible = 1,

    Stopped = 2,
}

/// <summary>
/// Follows the program as it comes to the front and leaves it. Around each time in front the events come in the order
/// start, resume, pause, stop.
/// </summary>
public interface ILifeCycleManager
{
    ApplicationState State { get; }

    event Action? Start;

    event Action? Resume;

    event Action? Pause;

    event Action? Stop;
}
