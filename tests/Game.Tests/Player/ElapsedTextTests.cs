/*
 * Checks how TimeModel words the distance between a past moment and the clock's reading. The texts
 * come from a small table that is loaded with each instance and unloaded by Dispose, and xUnit
 * makes a new instance for every case.
 */
using System.Text;
using OmbrelNet.Framework;
using OmbrelNet.Localization;

namespace Kelvar.Game.Tests.Player;

public sealed class ElapsedTextTests : IDisposable
{
    private readonly int _texts = LocalizationManager.Load(new MemoryStream(Encoding.UTF8.GetBytes(
        """
        {"global_chat_now":"now","global_chat_minute_ago":"{0} minute","global_chat_minutes_ago":"{0} minutes","global_chat_hour_ago":"{0} hour",
        "global_chat_hours_ago":"{0} hours","global_chat_day_ago":"{0} day","global_chat_days_ago":"{0} days"}
        """)));

    public void Dispose() => LocalizationManager.Unload(_texts);

    /// <summary>
    /// The rest below the largest unit is cut off, not rounded: 23:59:59 gives "23 hours" and
    /// 1.05:00:00 gives "1 day". The negative span lies three days ahead of the clock and still
    /// reads "now".
    /// </summary>
    [Theory]
    [InlineData("00:00:59", "now")]
    [InlineData("-3.00:00:00", "now")]
    [InlineData("00:01:00", "1 minute")]
    [InlineData("00:02:59", "2 minutes")]
    [InlineData("01:30:00", "1 hour")]
    [InlineData("23:59:59", "23 hours")]
    [InlineData("1.05:00:00", "1 day")]
    [InlineData("3.00:00:00", "3 days")]
    public void What_is_past_is_told_in_its_largest_unit(string elapsed, string text)
    {
        var clock = new Clock { Current = DateTimeOffset.UnixEpoch.AddYears(50) };
        Assert.Equal(text, new TimeModel(clock).ToElapsedText(clock.Current.Value - TimeSpan.Parse(elapsed)));
    }

    [Fact]
    public void Before_the_server_tells_its_time_everything_is_now() =>
        Assert.Equal("now", new TimeModel(new Clock()).ToElapsedText(DateTimeOffset.UnixEpoch));

    private sealed class Clock : INetworkTime
    {
        public DateTimeOffset? Current { get; init; }

        public DateTimeOffset GetCurrentOrDefault() => Current ?? DateTimeOffset.UnixEpoch;
    }
}
