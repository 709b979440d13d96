/*
 * Represents a stretch of time whose end never lies before its start, which the constructors and
 * TryParse both check. ToString writes the two moments in UTC and Parse reads them back;
 * IntervalConverter uses this pair, so an interval is a single string in JSON.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace OmbrelNet.Framework;

/// <summary>The time from one moment to another, both included. Its text is that of both moments with "/" between.</summary>
[JsonConverter(typeof(IntervalConverter))]
public readonly record struct Interval
{
    private const string RoundTrip = "O";

    public static readonly Interval All = new(DateTimeOffset.MinValue, DateTimeOffset.MaxValue);

    public Interval(DateTimeOffset start, DateTimeOffset end)
    {
        // Moments are compared, not clock readings: 12:00+02:00 equals 10:00Z. Equal ends are
        // allowed and give a zero duration.
        if (end < start)
        {
            throw new ArgumentException("The end value must be greater or equal to the start value.", nameof(end));
        }

        Start = start;
        End = end;
    }

    /// <summary>
    /// A negative duration fails in the constructor above, and a sum beyond the range of
    /// DateTimeOffset throws before that.
    /// </summary>
    public Interval(DateTimeOffset start, TimeSpan duration)
        : this(start, start + duration)
    {
    }

    public DateTimeOffset Start { get; }

    public DateTimeOffset End { get; }

    public TimeSpan Duration => End - Start;

    public static Interval Parse(string input) => TryParse(input, out var interval)
        ? interval
        : throw new FormatException("The input is in an invalid interval format.");

    public static bool TryParse(string input, out Interval interval)
    {
        // Null is an error even here; other bad input gives false.
        ArgumentNullException.ThrowIfNull(input);
        interval = default;
        // Exactly one "/" may occur, so dates written with slashes fail. The last test keeps the
        // constructor below from throwing.
        if (input.Split('/') is not [var first, var second]
            || !TryParseTime(first, out var start)
            || !TryParseTime(second, out var end)
            || end < start)
        {
            return false;
        }

        interval = new Interval(start, end);
        return true;
    }

    public bool Contains(DateTimeOffset instant) => Start <= instant && instant <= End;

    public override string ToString() => $"{Format(Start)}/{Format(End)}";

    /// <summary>
    /// The offset is lost but the moment is kept to the tick, so an interval read back equals the
    /// one written.
    /// </summary>
    private static string Format(DateTimeOffset time) => time.UtcDateTime.ToString(RoundTrip, CultureInfo.InvariantCulture);

    /// <summary>
    /// A text without an offset is taken as UTC, not as the machine's local time.
    /// </summary>
    private static bool TryParseTime(string text, out DateTimeOffset time) =>
        DateTimeOffset.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out time);
}

public sealed class IntervalConverter : JsonConverter<Interval>
{
    public override Interval Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        Interval.Parse(reader.GetString()!);

    public override void Write(Utf8JsonWriter writer, Interval value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.ToString());
}
