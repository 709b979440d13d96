using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// The game's clock: the server's time as the account sees it, in Unix milliseconds. It stands still within a frame, so that
/// everything in it happens at the same instant.
/// </summary>
public sealed partial class TimeModel(INetworkTime networkTime) : IModel
{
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

    /// <summary>The device's clock, which the player can set.</summary>
    public long LocalUnixMillisecondTimestamp => FrameTime.Provider.GetUtcNow().ToUnixTimeMilliseconds();

    public long LocalUnixTimestamp => LocalUnixMillisecondTimestamp / SecondsToMsLong;

    public DateTime UtcNow => TimestampToDateTime(ServerUnixMillisecondTimestamp, localTime: false);

    public DayOfWeek GetToday() => UtcNow.DayOfWeek;

    /// <summary>The time until midnight of the server's day.</summary>
    public TimeSpan GetTodaysRemaining() => TimeSpan.FromDays(1) - UtcNow.TimeOfDay;

    public void Clear()
    {
    }
}
