namespace Kelvar.LocalServices.Features;

/// <summary>One of the arena's seasons, which follow each other without a gap. Times are Unix milliseconds.</summary>
public readonly record struct Season(long Number)
{
    private const long FirstMonday = 4 * TimeSpan.MillisecondsPerDay;

    public long Start => FirstMonday + (Number * Length);

    public long End => Start + Length;

    /// <summary>From here on its results stand.</summary>
    public long DownTime => End - (ArenaSetup.Current.DownTimeMinutes * TimeSpan.MillisecondsPerMinute);

    public Season Previous => new(Number - 1);

    private static long Length => ArenaSetup.Current.SeasonDays * TimeSpan.MillisecondsPerDay;

    public static Season At(long time) => new((time - FirstMonday) / Length);

    /// <summary>The one that can still be played: during the down time that is the coming one.</summary>
    public static Season ToPlayAt(long time) => At(time) is var season && time < season.DownTime ? season : new(season.Number + 1);
}
