/*
 * Puts together what a quest battle needs from the quest's state, the content and the online
 * options. GetQuestSetupWrapper goes from the tier to the completion and on to its economy, battle
 * set and battle; the other methods supply the lighting, the title and the challenge's reward. It
 * only returns the setup and doesn't store it in CurrentQuestSetup.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using OmbrelNet.Localization;
using Lighting = Kelvar.Battle.BattleModel.DifficultyGraphicSetting;

namespace Kelvar;

/// <content>What a battle of a quest line is made of.</content>
public sealed partial class TieredQuestsModel
{
    /// <summary>The quest battle that is being played.</summary>
    public QuestSetupWrapper? CurrentQuestSetup { get; set; }

    /// <summary>None when the content lacks a part of the battle.</summary>
    public QuestSetupWrapper? GetQuestSetupWrapper(TieredQuestState quest, string tierId, int completionId)
    {
        var content = TieredQuestsDatabase.Get();
        var tier = quest.TierStates.Find(state => state.TierId == tierId);
        // The order matters, as each step uses what an earlier one has found: the completion gives
        // the guids of the economy and the battle set, and its index picks the battle from that
        // set. An unknown tier or an index outside the list also ends in null.
        if (content.GetTieredQuestById(quest.QuestId) is not { } data
            || tier?.CompletionStates.Find(state => state.CompletionId == completionId) is not { } completion
            || content.GetTieredQuestEconomyDataByGuid(completion.EconomyGuid) is not { } economy
            || GetBattleSet(completion.BattleGuid) is not { } battles
            || battles.BattleDataList?.ElementAtOrDefault(completion.BattleIndex) is not { } battle)
        {
            return null;
        }

        // A missing challenge doesn't stop the battle: the id stays empty and no challenge reward
        // is looked up.
        var challengeId = content.GetChallengeDataByEntityGuid(completion.ChallengeGuid)?.Id ?? "";
        var setup = new BattleModel.BattleSetupInfo
        {
            Type = BattleType.TieredQuest,
            RewardsToGive = RewardsDatabase.Get().GetRewardsForName(economy.RewardId),
            EnergyCost = new BattleModel.BattleEnergyCost(ResourceType.PuzzleEnergy, economy.EnergyCost),
            GraphicSetting = GetQuestGraphicSettingDifficultyLevel(battles.Difficulty),
            BattleTitle = GetQuestTitle(data),
            EnvironmentId = ExplorationUtil.GetEnvironmentIdString(battles.EnvironmentId),
            Progress = new BattleModel.BattleProgress(completionId, tier.CompletionStates.Count),
            ChallengeDataId = challengeId,
            ChallengeRewardId = challengeId.Length > 0 ? GetCompletionInfo(data, tierId, completionId)?.ChallengeRewardId ?? "" : "",
            QuestId = data.Id,
        };
        return new QuestSetupWrapper(setup, battle, quest.QuestId, tierId, completionId, data.QuestType, battles.Id ?? "");
    }

    /// <summary>
    /// A battle without a difficulty gets the same light as a hard one; values not named here fall
    /// back to day.
    /// </summary>
    public static Lighting GetQuestGraphicSettingDifficultyLevel(TieredQuestBattleDifficulty questDifficulty) => questDifficulty switch
    {
        TieredQuestBattleDifficulty.Medium => Lighting.Dusk,
        TieredQuestBattleDifficulty.Hard or TieredQuestBattleDifficulty.NoDifficulty => Lighting.Night,
        _ => Lighting.Day,
    };

    /// <summary>An event brings its own title, and has none while it is not loaded.</summary>
    public string GetQuestTitle(TieredQuestData quest) => quest.QuestType switch
    {
        TieredQuestType.Resources => GetResourceTitle(quest),
        TieredQuestType.Scales => GetScaleTitle(quest),
        TieredQuestType.Event when GetEventRules(quest.Id) is { } rules => LocalizationManager.GetLocalizedValue(rules.TitleLocalizationKey),
        _ => "",
    };

    /// <summary>
    /// The last part of the id completes the key: an id like "quest_daily_gold" would give
    /// "global_quests_repeatable_gold". An id without an underscore is used whole.
    /// </summary>
    public string GetResourceTitle(TieredQuestData quest) =>
        LocalizationManager.GetLocalizedValue("global_quests_repeatable_" + quest.Id?.Split('_')[^1]);

    /// <summary>Scales are found on their day of the week, of which Sunday is the first.</summary>
    public string GetScaleTitle(TieredQuestData quest)
    {
        var search = LocalizationManager.GetLocalizedValue("global_quests_scale_search_var_title");
        // Without an entry for the day the title is just the general search text.
        if (OrvaneConfig.GetTieredQuestDayInfoForScaleQuest(quest.Id ?? "") is not { } info)
        {
            return search;
        }

        // The configured day counts from 1 and DayOfWeek from 0, so 1 becomes Sunday and the key
        // "global_quests_sunday_var_title". Invariant lower case keeps the key the same whatever
        // the device's language.
        var day = ((DayOfWeek)(info.DayOfTheWeek - 1)).ToString().ToLowerInvariant();
        return $"{LocalizationManager.GetLocalizedValue($"global_quests_{day}_var_title")} {search}";
    }

    /// <summary>
    /// Generated battles are searched first, so they win over the fixed content for the same guid.
    /// If that database or its entry is missing, the fixed content is asked.
    /// </summary>
    private static TieredQuestBattleData? GetBattleSet(string guid) =>
        DatabaseManager.Content.Find<GeneratedBattleDatabase>()?.GetTieredQuestBattleDataByGuid(guid)
        ?? TieredQuestsDatabase.Get().GetTieredQuestBattleDataByGuid(guid);

    /// <summary>
    /// The completion id of the player's state is matched with the content's completion number. A
    /// gap anywhere gives null, which the caller turns into an empty reward id.
    /// </summary>
    private static TieredQuestCompletionInfo? GetCompletionInfo(TieredQuestData quest, string tierId, int completionId) => quest.QuestTierInfoList?
        .Find(tier => tier.TierId == tierId)?.TieredQuestCompletionInfoList?
        .Find(completion => completion.CompletionNumber == completionId);
}
