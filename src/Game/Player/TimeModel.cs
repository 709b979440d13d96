using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// The game's clock: the server's time as the account sees it, in Unix milliseconds. It stands still within a frame, so that
/// everything in it happens at the same instant.
/// </summary>
public sealed class TimeModel(INetworkTime networkTime) : IModel
{
    public const long SecondsToMsLong = 1000;
    public const long MinutesToMsLong = 60 * SecondsToMsLong;
    public const long HoursToMsLong = 60 * MinutesToMsLong;
    public const long DaysToMsLong = 24 * HoursToMsLong;

    private int _lastFrameAccess = -1;
    private long _cachedTime;

    /// <summary>Before the server has told its time this is near 0, so that nothing counts as over.</summary>
    public long ServerUnixMillisecondTimestamp
    {
        get
        {
            if (_lastFrameAccess != FrameTime.FrameCount)
            {
                _lastFrameAccess = FrameTime.FrameCount;
                _cachedTime = networkTime.CurrentUnixTimestamp() + ApplicationFacade.GetModel<ApplicationModel>().TimeOffset;
            }

            return _cachedTime;
        }
    }

    public long ServerUnixTimestamp => ServerUnixMillisecondTimestamp / SecondsToMsLong;

    public DateTimeOffset UtcNow => DateTimeOffset.FromUnixTimeMilliseconds(ServerUnixMillisecondTimestamp);

    /// <summary>The time until midnight of the server's day.</summary>
    public TimeSpan TodaysRemaining => TimeSpan.FromDays(1) - UtcNow.TimeOfDay;

    public void Clear()
    {
    }
}
