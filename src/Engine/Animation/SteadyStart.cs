namespace Kelvar.Engine;

/// <summary>
/// The time of a motion that has just begun. In its first frames much may have to be made and drawn for the first time, and one such frame
/// would swallow a short motion.
/// </summary>
internal struct SteadyStart
{
    private const int FirstFrames = 3;

    private int _left;

    public void Begin() => _left = FirstFrames;

    /// <returns>Scaled seconds by which the motion goes on in this frame.</returns>
    public float Step() => _left-- > 0 ? FrameTime.SteadyDeltaTime * FrameTime.Scale : FrameTime.DeltaTime;
}
