/*
 * Checks how StringUtil words durations, shortens large numbers and reads values back out of a
 * filled template. The duration texts are loaded for each test and unloaded after it by the number
 * that Load returned.
 */
using System.Text;
using OmbrelNet.Localization;

namespace Kelvar.Game.Tests.Core;

public sealed class StringUtilTests : IDisposable
{
    private readonly int _texts = LocalizationManager.Load(new MemoryStream(Encoding.UTF8.GetBytes(
        """
        {"global_time_dh":"{0}d {1}h","global_time_hm":"{0}h {1}m","global_time_ms":"{0}m {1}s","global_time_s":"{0}s",
        "global_time_hms":"{0}h {1}m {2}s"}
        """)));

    public void Dispose() => LocalizationManager.Unload(_texts);

    /// <summary>
    /// 90,000 seconds are 25 hours, hence "1d 1h", and 3,725 lose their 5 seconds. 59.9996 is
    /// rounded before it is split, so it becomes a full minute and not "59s". Negative durations
    /// give an empty text.
    /// </summary>
    [Theory]
    [InlineData(90000, "1d 1h")]
    [InlineData(3725, "1h 2m")]
    [InlineData(59.9996, "1m 0s")]
    [InlineData(59, "59s")]
    [InlineData(-5, "")]
    [InlineData(-90000, "")]
    public void A_duration_is_told_in_its_two_largest_units(double seconds, string text) =>
        Assert.Equal(text, StringUtil.GetTimeString(seconds));

    [Fact]
    public void A_long_duration_is_told_whole() => Assert.Equal("1h 2m 5s", StringUtil.GetLongTimeString(3725));

    /// <summary>
    /// Digits are cut: 1,050 is 1.05K and becomes "1K", without a zero decimal. The flag writes
    /// 12,345 in full but still shortens 184,599.
    /// </summary>
    [Theory]
    [InlineData(999, false, "999")]
    [InlineData(1_050, false, "1K")]
    [InlineData(1_100, false, "1.1K")]
    [InlineData(999_999, false, "999.9K")]
    [InlineData(1_234_567_890, false, "1.2B")]
    [InlineData(5_000, true, "5,000")]
    [InlineData(12_345, true, "12,345")]
    [InlineData(184_599, true, "184.5K")]
    [InlineData(1_000_000_000_000_000, false, "1")]
    [InlineData(-5_000, false, "-5,000")]
    public void A_large_number_is_shortened_and_never_rounded_up(long number, bool ignoreThousandSymbol, string text) =>
        Assert.Equal(text, StringUtil.FormatLong(number, ignoreThousandSymbol));

    /// <summary>
    /// A text that doesn't fit the template gives no values.
    /// </summary>
    [Theory]
    [InlineData("{0} of {1}", "3 of 10", "3,10")]
    [InlineData("({0})", "(5)", "5")]
    [InlineData("{0} of {1}", "x", "")]
    public void What_filled_a_template_is_found_again(string template, string text, string values) =>
        Assert.Equal(values, string.Join(',', StringUtil.ReverseStringFormat(template, text)));
}
