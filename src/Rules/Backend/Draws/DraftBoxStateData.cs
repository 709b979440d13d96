/*
 * Keeps the state of one draft box and of its drawn items; DraftsStateData holds these boxes in a
 * dictionary by string.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What is left in a box of prizes.</summary>
public sealed class DraftBoxStateData
{
    [SfcParameter("id")] public string Id { get; set; } = "";
    [SfcParameter("draftedItems")] public Dictionary<string, DraftBoxItemStateData> DraftedItems { get; set; } = [];
    [SfcParameter("timesRefreshed")] public int TimesRefreshed { get; set; }
    [SfcParameter("pullsLeft")] public int PullsLeft { get; set; }
    [SfcParameter("ttPulls")] public int TotalPulls { get; set; }
    [SfcParameter("freePullsCount")] public int FreePullsCount { get; set; }
    /// <summary>
    /// Means something only together with the flag below, as 0 is also its default.
    /// </summary>
    [SfcParameter("refreshAmountOverride")] public int RefreshAmountOverride { get; set; }
    [SfcParameter("isRefreshAmountOverriden")] public bool IsRefreshAmountOverriden { get; set; }
}

/// <summary>
/// Counts how often one prize was received, and whether its free draft was given.
/// </summary>
public sealed class DraftBoxItemStateData
{
    [SfcParameter("id")] public string Id { get; set; } = "";
    [SfcParameter("freeDraftGiven")] public bool FreeDraftGiven { get; set; }
    [SfcParameter("countReceived")] public int CountReceived { get; set; }
}
