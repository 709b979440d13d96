namespace Social;

/// <summary>Lets a player send only a few reports in a minute.</summary>
public sealed class ReportWindow
{
    public const int ReportingLimit = 3;
    public const int ReportingRateInSeconds = 60;

    /// <summary>The end of the running minute, in Unix milliseconds.</summary>
    public long ReportingTimestamp { get; private set; }

    public long ReportingCount { get; private set; }

    /// <summary>Counts a report. False when it is one too many.</summary>
    public bool TryReport(long now)
    {
        if (++ReportingCount == 1)
        {
            ReportingTimestamp = now + (ReportingRateInSeconds * TimeSpan.MillisecondsPerSecond);
        }
        else if (ReportingCount > ReportingLimit)
        {
            if (now < ReportingTimestamp)
            {
                return false;
            }

            ReportingCount = 0;
        }

        return true;
    }
}
