using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <content>Which tiers can be played, and what it costs to go on after a defeat.</content>
public sealed partial class TieredQuestsModel
{
    /// <summary>Stands in the place of a cost where a lost battle is lost for good.</summary>
    public const int CannotContinue = -1;

    private const int DefaultContinueCost = 100;

    public bool IsTierLocked(TieredQuestState quest, TieredQuestTierState tier) =>
        (TieredQuestType)quest.QuestType == TieredQuestType.Event ? IsEventQuestTierLocked(quest, tier) : IsRegularQuestTierLocked(quest, tier);

    /// <summary>The tiers of an event are open, unless the event asks for a victory in the tier before.</summary>
    public bool IsEventQuestTierLocked(TieredQuestState quest, TieredQuestTierState tier) =>
        GetEventRules(quest.QuestId) is { Locked: true }
        && quest.TierStates.FindIndex(other => other.TierId == tier.TierId) is > 0 and var index
        && quest.TierStates[index - 1].CompletionCount == 0;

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

        var rules = (TieredQuestType)quest.QuestType == TieredQuestType.Event ? GetEventRules(questId) : null;
        if (rules is { CanBeContinued: false })
        {
            return CannotContinue;
        }

        var battles = OrvaneConfig.LoadedConfig?.BattleConfig;
        var curveId = (TieredQuestType)quest.QuestType switch
        {
            TieredQuestType.Scales => battles?.DailyQuestContinueCostCurveId,
            TieredQuestType.Resources => battles?.HourlyQuestContinueCostCurveId,
            _ => rules?.ContinueCostCurveId,
        };
        return string.IsNullOrEmpty(curveId) || CurvesDatabase.Get().GetIntCurveById(curveId) is not { Count: > 0 } curve
            ? DefaultContinueCost
            : curve.Nearest(quest.ContinueCount);
    }
}
