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
    private long _end;

    /// <summary>Whether the last question has failed.</summary>
    public bool IsTried => _pause > 0;

    /// <summary>Whether the server may be asked by now.</summary>
    public bool IsOver(long serverTimestamp) => serverTimestamp >= _end;

    /// <summary>To be called after each failure.</summary>
    /// <returns>When the server may be asked again.</returns>
    public long Wait(long serverTimestamp)
    {
        _pause = Math.Clamp(_pause * 2, ShortestPause, LongestPause);
        return _end = serverTimestamp + _pause;
    }

    /// <summary>To be called after each answer, and after each login, as it may have been the connection that had failed.</summary>
    public void Recover() => (_pause, _end) = (0, 0);
}
