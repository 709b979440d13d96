using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <content>Which tiers can be played, and what it costs to go on after a defeat.</content>
public sealed partial class TieredQuestsModel
{
    private const int DefaultContinueCost = 100;

    /// <summary>The tiers of an event are open unless the event itself closes them.</summary>
    public bool IsTierLocked(TieredQuestState quest, TieredQuestTierState tier) =>
        (TieredQuestType)quest.QuestType != TieredQuestType.Event && IsRegularQuestTierLocked(quest, tier);

    public bool IsRegularQuestTierLocked(TieredQuestState quest, TieredQuestTierState tier) =>
        !IsFirstTier(quest, tier)
        && _state.UnlockedState.GetValueOrDefault(quest.QuestId)?.Contains(tier.TierId) != true;

    public bool IsFirstTier(TieredQuestState quest, TieredQuestTierState tier) => quest.TierStates.FirstOrDefault()?.TierId == tier.TierId;

    /// <summary>The first tier without a victory; the very first when each has one.</summary>
    public int GetCurrentTierIndex(TieredQuestState quest) => Math.Max(0, quest.TierStates.FindIndex(tier => tier.CompletionCount == 0));

    public bool IsFirstCompletionDone(string questId) => GetTieredQuestStateById(questId)?.TierStates.FirstOrDefault()?.CompletionCount > 0;

    /// <summary>In runes. It rises with each time that the player has paid.</summary>
    public int GetContinueCost(string questId)
    {
        if (GetTieredQuestStateById(questId) is not { } quest)
        {
            return DefaultContinueCost;
        }

        var battles = OrvaneConfig.LoadedConfig?.BattleConfig;
        var curveId = (TieredQuestType)quest.QuestType switch
        {
            TieredQuestType.Scales => battles?.DailyQuestContinueCostCurveId,
            TieredQuestType.Resources => battles?.HourlyQuestContinueCostCurveId,
            _ => null,
        };
        return string.IsNullOrEmpty(curveId) || CurvesDatabase.Get().GetIntCurveById(curveId) is not { Count: > 0 } curve
            ? DefaultContinueCost
            : curve.Nearest(quest.ContinueCount);
    }
}
