using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>After how many of which spans of time an interstitial that was seen may come again.</summary>
public readonly record struct RepeatSettings(RepeatContext Context, int Frequency);

/// <summary>The span in which repetitions are counted.</summary>
public enum RepeatContext
{
    [WireName("never")] Never = 0,
    [WireName("sesh")] Session = 1,
    [WireName("day")] Day = 2,
    [WireName("week")] Week = 3,
}
