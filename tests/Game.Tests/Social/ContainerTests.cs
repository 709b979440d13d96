/*
 * Checks which entry a full cache drops, and how many reports a minute allows.
 */
using Social;

namespace Kelvar.Game.Tests.People;

public sealed class ContainerTests
{
    [Fact]
    public void A_full_cache_drops_what_was_asked_for_least()
    {
        var cache = new SmartCache<string, int>(2);
        cache.Add("often", 1);
        cache.Add("never", 2);
        cache.TryGetValue("often", out _);

        // Adding a known key keeps its value: 1 stays, not 9.
        cache.Add("often", 9);
        cache.Add("new", 3);

        Assert.Equal([1, 3], cache.GetEntries().Order());
    }

    [Fact]
    public void Only_three_reports_go_out_in_a_minute()
    {
        var window = new ReportWindow();
        // The refused tries at 3 and 59,999 don't count. At 60,000 the report of 0 has left the
        // window, at 60,001 that of 1.
        long[] times = [0, 1, 2, 3, 59_999, 60_000, 60_001];

        Assert.Equal([true, true, true, false, false, true, true], times.Select(window.TryReport));
    }
}
