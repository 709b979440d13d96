using System.Globalization;
using System.Text.RegularExpressions;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Durations, large numbers and filled templates as the player reads them.</summary>
public static partial class StringUtil
{
    private const float SecondsToNotice = 1;
    private const float LettersPerSecond = 18;
    private const float ShortestSecondsToRead = 2.6f;

    private static readonly string[] Magnitudes = ["", "K", "M", "B", "T"];

    /// <summary>The two largest units of a duration in seconds; nothing for one that is over.</summary>
    public static string GetTimeString(double time)
    {
        var span = ToTimeSpan(time);
        return span switch
        {
            { Days: >= 1 } => Localize("global_time_dh", span.Days, span.Hours),
            { Hours: >= 1 } => Localize("global_time_hm", span.Hours, span.Minutes),
            _ => GetShortTimeString(span),
        };
    }

    /// <summary>All units of a duration in seconds, from the largest it has.</summary>
    public static string GetLongTimeString(float time)
    {
        var span = ToTimeSpan(time);
        return span switch
        {
            { Days: >= 1 } => Localize("global_time_dhms", span.Days, span.Hours, span.Minutes, span.Seconds),
            { Hours: >= 1 } => Localize("global_time_hms", span.Hours, span.Minutes, span.Seconds),
            _ => GetShortTimeString(span),
        };
    }

    /// <summary>A number that is told by its thousands when it is long, such as 184.5K. It never shows more than there is.</summary>
    /// <param name="num">The number.</param>
    /// <param name="ignoreThousandSymbol">Writes numbers of up to five digits out, so that everybody sees what he can afford.</param>
    public static string FormatLong(long num, bool ignoreThousandSymbol = false)
    {
        if (num < (ignoreThousandSymbol ? 100_000 : 1_000))
        {
            return Numbers.Write(num);
        }

        var magnitude = 0;
        double value = num;
        while (value >= 1000)
        {
            value /= 1000;
            magnitude++;
        }

        return Numbers.Shorten(Math.Truncate(value * 10) / 10, Magnitudes.ElementAtOrDefault(magnitude));
    }

    /// <summary>The texts that filled the placeholders of a template, by position; none when the text isn't made from it.</summary>
    public static List<string> ReverseStringFormat(string template, string str)
    {
        var pattern = Placeholder().Replace(SpecialCharacter().Replace(template, "\\$0"), "(.*?)");
        var match = Regex.Match(str, $"^{pattern}$");
        return match.Groups.Values.Skip(1).Where(_ => match.Success).Select(static group => group.Value).ToList();
    }

    /// <summary>How long the player needs for a text. Tags are not read.</summary>
    public static float GetSecondsToRead(string text) =>
        Math.Max(SecondsToNotice + (text.Split('<').Sum(static part => part.Length - (part.IndexOf('>') + 1)) / LettersPerSecond), ShortestSecondsToRead);

    private static TimeSpan ToTimeSpan(double seconds) =>
        TimeSpan.FromMilliseconds((long)Math.Round(seconds * 1000, MidpointRounding.AwayFromZero));

    /// <summary>The same as <see cref="GetTimeString(double)"/> for a length that isn't counting down: a second unit that is zero is left out.</summary>
    public static string GetDurationString(double time) => ToTimeSpan(time) switch
    {
        { Days: >= 1, Hours: 0 } span => Localize("global_time_d", span.Days),
        { Days: 0, Hours: >= 1, Minutes: 0 } span => Localize("global_time_h", span.Hours),
        { Days: 0, Hours: 0, Minutes: >= 1, Seconds: 0 } span => Localize("global_time_m", span.Minutes),
        _ => GetTimeString(time),
    };

    private static string GetShortTimeString(TimeSpan span) => span switch
    {
        { Ticks: < 0 } => "",
        { Minutes: >= 1 } => Localize("global_time_ms", span.Minutes, span.Seconds),
        _ => Localize("global_time_s", span.Seconds),
    };

    private static string Localize(string key, params object[] values) =>
        Numbers.Fill(LocalizationManager.GetLocalizedValue(key), values);

    [GeneratedRegex(@"[\\^$.|?*+()\[\]]")]
    private static partial Regex SpecialCharacter();

    [GeneratedRegex(@"\{[0-9]+\}")]
    private static partial Regex Placeholder();
}
