using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <content>The quest lines that run as live events, and what it costs not to wait for them.</content>
public sealed partial class TieredQuestsModel
{
    private const int EarlyAccessCostFactor = 2;

    public List<TieredQuestEventV2> BrimloTieredQuestEvents { get; } = [];

    /// <summary>The most important comes first.</summary>
    public List<EarlyAccessEventV2> BrimloEarlyAccessEvents { get; } = [];

    public TieredQuestEventV2? GetBrimloTieredQuestEventById(string? questId) =>
        questId == null ? null : BrimloTieredQuestEvents.Find(quest => quest.TieredQuest?.QuestId?.Id == questId);

    public EarlyAccessEventV2? GetEarlyAccessEventById(string? earlyAccessId) =>
        earlyAccessId == null ? null : BrimloEarlyAccessEvents.Find(access => access.EarlyAccess?.earlyAccessId == earlyAccessId);

    public List<TieredQuestEventV2> GetQuestsForEarlyAccess(string? earlyAccessCampaignName) =>
        BrimloTieredQuestEvents.FindAll(quest => quest.TemporalName == earlyAccessCampaignName);

    /// <summary>What the home screen advertises: of the running events with a dragon one with an early access, and then the newest.</summary>
    public TieredQuestEventV2? GetBrimloEventToShow() => BrimloTieredQuestEvents
        .Where(quest => quest.Actual.IsActive() && !string.IsNullOrEmpty(quest.TieredQuest?.DragonId))
        .MaxBy(quest => (quest.EarlyAccess != null, quest.Actual.UtcBeginAt));

    public bool DidPlayerBuyEarlyAccess(EarlyAccessEventV2 earlyAccessEvent) =>
        earlyAccessEvent.EarlyAccess?.earlyAccessId is { } id && _state.EarlyAccessList.Contains(id);

    /// <summary>In milliseconds; below 0 once the quest line is open to everybody.</summary>
    public long GetEarlyAccessTimeLeft(EarlyAccessEventV2 earlyAccessEvent) => earlyAccessEvent.Actual.UtcEndAt.ToUnixTimeMilliseconds() - Now;

    /// <summary>Of those that the player has not bought. The largest number when there is none.</summary>
    public long GetEarliestEarlyAccessEndTime() => BrimloEarlyAccessEvents
        .Where(access => !DidPlayerBuyEarlyAccess(access))
        .Select(access => access.Actual.UtcEndAt.ToUnixTimeMilliseconds())
        .DefaultIfEmpty(long.MaxValue)
        .Min();

    /// <summary>When the list of quest lines changes next.</summary>
    public long GetEarliestEndTime() => Math.Min(GetEarliestQuestEndTime(), GetEarliestEarlyAccessEndTime());

    /// <summary>In runes. It falls as the free reset comes near, and rises with each reset that the player has paid.</summary>
    public int GetQuestEventResetCost(TieredQuestState quest) => GetEventRules(quest.QuestId) is { } rules
        ? GetCostOfWait(GetFreeTimeRemaining(quest), rules.ResetCostCurveId, 1L + quest.EventPaidResetCount, rules.ResetMaxCost)
        : 0;

    /// <summary>In runes. It falls as the opening to everybody comes near.</summary>
    public int GetEarlyAccessUnlockCost(TieredQuestState quest, bool isVip)
    {
        if (GetBrimloTieredQuestEventById(quest.QuestId)?.EarlyAccess is not { } terms || GetEarlyAccessEventById(terms.earlyAccessId) is not { } sale)
        {
            return 0;
        }

        var (curveId, maximum) = isVip
            ? (terms.VipUnlockCostCurveId, terms.VipUnlockMaxCost)
            : (terms.RegularUnlockCostCurveId, terms.RegularUnlockMaxCost);
        return GetCostOfWait(GetEarlyAccessTimeLeft(sale), curveId, EarlyAccessCostFactor, maximum);
    }

    /// <summary>A wait that is longer than the curve costs as much as its last point.</summary>
    public static int GetTimeCostFromIntCurve(IntCurveData costCurves, int hoursRemaining) =>
        costCurves.Count == 0 ? 0 : costCurves.Nearest(hoursRemaining);

    private static int GetCostOfWait(long milliseconds, string curveId, long factor, int ownMaximum)
    {
        if (milliseconds < 0 || CurvesDatabase.Get().GetIntCurveById(curveId) is not { } curve)
        {
            return 0;
        }

        var maximum = ownMaximum > 0 ? ownMaximum : OrvaneConfig.LoadedConfig?.QuestConfig?.EventResetMaxCost ?? 0;
        var hours = int.CreateSaturating(milliseconds / TimeModel.HoursToMsLong);
        return (int)Math.Min(factor * GetTimeCostFromIntCurve(curve, hours), maximum);
    }

    private TieredQuestBrimloObjectV2? GetEventRules(string? questId) => GetBrimloTieredQuestEventById(questId)?.TieredQuest;
}
