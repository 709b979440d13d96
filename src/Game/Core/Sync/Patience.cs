namespace Kelvar;

/// <summary>
/// How long to wait before the server is asked once more for what a moment has called for and what hasn't come: a few seconds, and twice
/// as long after each further failure.
/// </summary>
public sealed class Patience
{
    private const long ShortestPause = 5 * TimeModel.SecondsToMsLong;
    private const long LongestPause = 5 * TimeModel.MinutesToMsLong;

    private long _pause;

    /// <summary>Whether the last question has failed.</summary>
    public bool IsTried => _pause > 0;

    /// <summary>To be called after each failure.</summary>
    /// <returns>Milliseconds.</returns>
    public long Wait() => _pause = Math.Clamp(_pause * 2, ShortestPause, LongestPause);

    /// <summary>To be called after each answer.</summary>
    public void Recover() => _pause = 0;
}
