/*
 * Builds the strings and numbers that describe battles, quests, rewards and teams in reports,
 * reading the live models, the quest and battle databases and the loaded config anew on each call.
 * Nothing is stored here, so a result reflects the state at the moment of the call, and the battle
 * methods need the battle's setup info to be in place already. The battle id and battle type are
 * two separate switches over the same setup, and they test a team restriction before the event
 * type. Quest names, reward codes and team lists are put together by the small private helpers at
 * the end.
 */
using System.Globalization;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The names under which battles, quests, rewards and teams are reported. What the content doesn't have leaves its place empty.</summary>
public static class AnalyticsUtil
{
    public const string BattleIdSeparator = "_";
    public const string BattleIdTrustEventPrefix = "te_";
    public const string BattleTypeTrustEvent = "Trust Event";
    public const string BattleTypeRestrictedQuest = "Restricted Quest";
    public const string NotAvailableValue = "NA";

    private const string RestrictedQuestPrefix = "rq_";
    /// <summary>
    /// Position matters: GetScaleShortCode indexes both strings by arithmetic on the enum, so their
    /// letters must keep the order of the scale members in ResourceType.
    /// </summary>
    private const string ScaleClasses = "DTSCV";
    private const string ScaleGrades = "SPF";

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static QuestSetupWrapper? Quest => ApplicationFacade.GetModel<TieredQuestsModel>().CurrentQuestSetup;

    /// <summary>Whether the player is a child about whom nothing may be reported.</summary>
    public static bool IsCoppaFiltered() => OrvaneConfig.LoadedConfig is { } options && options.CoppaConfig?.AmplitudeTracking != true && CoppaGdprUtil.GetIsCoppa();

    /// <summary>
    /// A PvP battle with no known opponent ends in 0, and a world alpha that isn't found leaves
    /// just "wa_". A tiered quest without a current setup falls through to NotAvailableValue.
    /// </summary>
    public static string GenerateBattleId() => Battle.SetupInfo.Type switch
    {
        BattleType.Exploration or BattleType.Alpha => Battle.CurrentBattleId ?? NotAvailableValue,
        BattleType.PvP =>
            $"arn_{ApplicationFacade.GetService<IAccountInformation>()!.AccountId()}_{Player.ArenaData.Remote?.LastOffensiveBattle()?.OpponentId ?? 0}",
        BattleType.WorldAlpha => $"wa_{ApplicationFacade.GetModel<WorldAlphaModel>().FindBattle(Battle.SetupInfo.WorldAlphaEventId)?.AlphaId}",
        BattleType.TieredQuest when Quest is { } quest => GenerateQuestBattleId(quest),
        _ => NotAvailableValue,
    };

    /// <summary>
    /// The order of the arms decides: an event quest with a team restriction counts as restricted,
    /// in line with the "rq_" prefix that its battle id gets. Alpha battles are merged into
    /// Exploration.
    /// </summary>
    public static string GenerateBattleType() => Battle.SetupInfo.Type switch
    {
        BattleType.TieredQuest when Quest is { BattleData.TeamRestrictionId.Length: > 0 } => BattleTypeRestrictedQuest,
        BattleType.TieredQuest when Quest is { TieredQuestType: TieredQuestType.Event } => BattleTypeTrustEvent,
        BattleType.Alpha => nameof(BattleType.Exploration),
        var type => type.ToString(),
    };

    /// <summary>The resources that the battle can give, each with its mean and its deviation, such as "C500_0|F15_5".</summary>
    public static string GenerateRewardId() => Battle.SetupInfo.Type == BattleType.WorldAlpha
        ? $"AK{OrvaneConfig.LoadedConfig?.AlphaConfig?.NumParticipationKeys ?? 0}_0"
        : string.Join('|', Battle.SetupInfo.RewardsToGive.Select(Describe).OfType<string>().Order(StringComparer.InvariantCulture));

    public static void GetPlayerTeamList(out DragonStatLists lists)
    {
        lists = new DragonStatLists();
        // With no battle manager registered the lists come back empty instead of the call failing.
        var team = ApplicationFacade.TryGetManager<BattleManager>(out var battle) ? battle.BattleSystem.AllPlayerDragons : [];
        // Sorting by id makes the same team give the same lists whatever order its dragons stand
        // in.
        foreach (var dragon in team.OrderBy(dragon => dragon.DragonId, StringComparer.Ordinal))
        {
            lists.Add(dragon.DragonId, dragon.Data.Level, dragon.Data.Tier, dragon.Data.GetPowerRating(), dragon.AbilityRank, dragon.Stamina);
        }
    }

    /// <summary>
    /// Keeps the order of the defensive team, unlike the player's team, and passes no stamina.
    /// </summary>
    public static void GetDefenseTeamList(out DragonStatLists lists)
    {
        lists = new DragonStatLists();
        foreach (var dragon in GetDefenders())
        {
            lists.Add(dragon.Id, dragon.Level, dragon.Tier, dragon.GetPowerRating(), dragon.AbilityRank);
        }
    }

    public static int GetDefenseTeamPower() => GetDefenders().Sum(dragon => dragon.GetPowerRating());

    /// <summary>Each kind of restriction once, such as "color_guest_".</summary>
    public static string GetRestrictionSlotTypesString(IEnumerable<TeamRestrictionSlotData> slots) => string.Concat(slots
        .Where(slot => slot.TeamRestrictionSlotType != TeamRestrictionSlotType.None)
        .Select(slot => slot.TeamRestrictionSlotType.ToString().ToLowerInvariant())
        .Distinct()
        .Order(StringComparer.Ordinal)
        .Select(name => name + BattleIdSeparator));

    public static string ReplaceQuestBattleDifficultyFromId(string battleId) =>
        battleId.Contains("battle1") ? battleId.Replace("battle1", "easy") : battleId.Replace("battle2", "hard");

    /// <summary>
    /// Keeps only the difficulty from the id and drops the rest. An id with "battle1" and node 3
    /// gives "easy_03"; node 12 gives "easy_12".
    /// </summary>
    public static string ReplaceQuestBattleDifficultyFromId(string battleId, int nodeNumber) =>
        (battleId.Contains("battle1") ? "easy" : battleId.Contains("battle2") ? "hard" : "") + nodeNumber.ToString("_#00.###", CultureInfo.InvariantCulture);

    /// <summary>Names a tier by the battle that comes next in it; one that is finished by its last.</summary>
    public static string GetTieredQuestName(TieredQuestState questState, TieredQuestTierState tierState)
    {
        var (quests, type) = (TieredQuestsDatabase.Get(), (TieredQuestType)questState.QuestType);
        // The completion count doubles as the index of the next battle. With three states, a count
        // of 1 picks the second; a count of 3 is past the end and falls back to the last. An empty
        // list leaves null.
        var next = tierState.CompletionStates.ElementAtOrDefault(tierState.CompletionCount) ?? tierState.CompletionStates.LastOrDefault();
        // An event whose battle data can't be found is also named by type and reward, as in
        // "Event_Coin".
        if (type != TieredQuestType.Event || quests.GetTieredQuestBattleDataByGuid(next?.BattleGuid) is not { } battles)
        {
            return $"{type}_{quests.GetTieredQuestEconomyDataByGuid(next?.EconomyGuid)?.QuestRewardType ?? QuestRewardType.Coin}";
        }

        return battles.BattleDataList?.FirstOrDefault()?.TeamRestrictionId is { Length: > 0 } restriction
            ? NameRestriction(restriction) + ReplaceQuestBattleDifficultyFromId(battles.Id ?? "", tierState.CompletionCount)
            : BattleIdTrustEventPrefix + battles.Id;
    }

    /// <summary>
    /// The scale arm relies on the scale members being consecutive in the enum, class by class with
    /// three grades each.
    /// </summary>
    public static string GetResourceShortCode(ResourceType type) => type switch
    {
        ResourceType.Rune => "R",
        ResourceType.Coin => "C",
        ResourceType.Fish => "F",
        ResourceType.Egg => "E",
        ResourceType.Xp => "X",
        ResourceType.DragonTokenBasic => "TB",
        ResourceType.DragonTokenPremium => "TP",
        >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleValorousFlawless => GetScaleShortCode(type - ResourceType.ScaleDefenderStandard),
        _ => "?",
    };

    /// <summary>
    /// The cast to double keeps the sum of two large bounds from overflowing. Halves round to the
    /// even number: 5 to 10 gives 8, 4 to 5 gives 4.
    /// </summary>
    public static int GetRewardMean(RewardTypeData? reward) => reward?.Amount switch
    {
        { AmountType: AmountType.Value } amount => amount.MinAmount,
        { AmountType: AmountType.Range } amount => (int)Math.Round(((double)amount.MinAmount + amount.MaxAmount) / 2),
        _ => 0,
    };

    public static int GetRewardStandardDeviation(RewardTypeData? reward)
    {
        if (reward?.Amount is not { AmountType: AmountType.Range } range)
        {
            return 0;
        }

        var mean = GetRewardMean(reward);
        // Treats the two bounds as the whole population: 10 to 20 has mean 15, both squared
        // distances are 25, and the root of their average is 5.
        return (int)Math.Round(Math.Sqrt((Math.Pow(range.MinAmount - mean, 2) + Math.Pow(range.MaxAmount - mean, 2)) / 2));
    }

    public static string GetRewardMeanAndStandarDeviation(RewardTypeData? reward) => $"{GetRewardMean(reward)}_{GetRewardStandardDeviation(reward)}";

    /// <summary>
    /// Index 4 gives class 4 / 3 = 1, "T", and grade 4 % 3 = 1, "P", so "STP". An index above 14
    /// would run past the class letters and throw.
    /// </summary>
    private static string GetScaleShortCode(int index) => $"S{ScaleClasses[index / ScaleGrades.Length]}{ScaleGrades[index % ScaleGrades.Length]}";

    /// <summary>
    /// Null marks a reward that isn't a resource, which GenerateRewardId filters out before
    /// joining.
    /// </summary>
    private static string? Describe(Entity reward) => reward.GetComponent<ResourceRewardData>() is { } resource
        ? GetResourceShortCode(resource.ResourceType) + GetRewardMeanAndStandarDeviation(reward.GetComponent<RewardTypeData>())
        : null;

    private static string GenerateQuestBattleId(QuestSetupWrapper quest)
    {
        if (quest.BattleData.TeamRestrictionId is { Length: > 0 } restriction)
        {
            return NameRestriction(restriction) + ReplaceQuestBattleDifficultyFromId(quest.BattleInfoId);
        }

        if (quest.TieredQuestType == TieredQuestType.Event)
        {
            return BattleIdTrustEventPrefix + quest.BattleInfoId;
        }

        var quests = TieredQuestsDatabase.Get();
        var tier = quests.GetTieredQuestById(quest.QuestId)?.QuestTierInfoList?.Find(tier => tier.TierId == quest.TierId);
        // CompletionId counts from 1, the list from 0. An id outside the list yields null, and the
        // reward type is then left empty between its underscores.
        var economy = quests.GetTieredQuestEconomyById(tier?.TieredQuestCompletionInfoList?.ElementAtOrDefault(quest.CompletionId - 1)?.TieredQuestEconomyId);
        return $"{quest.TieredQuestType}_{economy?.QuestRewardType}_{tier?.Difficulty}_{quest.CompletionId}";
    }

    /// <summary>
    /// The slot names end in a separator, so callers append the difficulty directly, as in
    /// "rq_color_guest_easy_03". An unknown restriction leaves only "rq_".
    /// </summary>
    private static string NameRestriction(string id) =>
        RestrictedQuestPrefix + GetRestrictionSlotTypesString(BattleDatabase.Get().GetTeamRestrictionDataByName(id)?.TeamRestrictionSlots ?? []);

    /// <summary>
    /// Members whose dragon is no longer found under their uid are dropped, so the result can be
    /// shorter than the team; without private arena data it is empty.
    /// </summary>
    private static IEnumerable<PlayerDragonData> GetDefenders() => (Player.ArenaData.Private?.DefensiveTeam ?? [])
        .Select(member => Player.Dragons.PlayerDragons.GetValueOrDefault(member.Uid))
        .OfType<PlayerDragonData>();
}
