using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <summary>What the game and the server must agree on about quest lines.</summary>
public static class QuestRules
{
    public const string DefaultCostCurveId = "24H150";
    public const int EarlyAccessCostFactor = 2;

    private const int DefaultContinueCost = 100;

    /// <summary>A line that nobody has played yet. The battles of a tier follow each other in their set, from a place that chance picks.</summary>
    /// <param name="withVip">Whether the battles for members belong to it.</param>
    /// <param name="getPower">How strong a team the player could bring to a battle. Without it he meets the weakest enemies.</param>
    public static TieredQuestState CreateLine(TieredQuestsDatabase content, TieredQuestData line, bool withVip, Random random, Func<BattleData, int>? getPower = null) => new()
    {
        QuestId = line.Id!,
        QuestType = (int)line.QuestType,
        TierStates =
        [
            .. from tier in line.QuestTierInfoList ?? []
               let start = random.Next(short.MaxValue)
               select new TieredQuestTierState
               {
                   TierId = tier.TierId!,
                   CompletionStates = [.. (tier.TieredQuestCompletionInfoList ?? []).Where(info => withVip || !info.IsVip).Select(info => CreateCompletion(content, info, start, getPower))],
               },
        ],
    };

    /// <summary>The set that a battle of a quest line is taken from. What a tool has made goes first.</summary>
    public static TieredQuestBattleData? FindQuestBattles(this GameContent content, string? guid) =>
        content.Find<GeneratedBattleDatabase>()?.GetTieredQuestBattleDataByGuid(guid) ?? content.TieredQuests.GetTieredQuestBattleDataByGuid(guid);

    public static TieredQuestCompletionInfo? GetCompletionInfo(this TieredQuestData line, string tierId, int completionId) => line.QuestTierInfoList?
        .Find(tier => tier.TierId == tierId)?.TieredQuestCompletionInfoList?
        .Find(completion => completion.CompletionNumber == completionId);

    /// <summary>The egg quest of a region. The very first region has none.</summary>
    public static TieredQuestEconomyData? FindEggQuest(this GameContent content, RegionData region) =>
        content.Exploration.GetNestNumber(region) is > 1 and var number ? content.TieredQuests.GetTieredQuestEconomyDataByRegionNumber(number) : null;

    /// <summary>Whether a tier may not be played yet. The first always may.</summary>
    /// <param name="asksForVictory">Whether the event of the line opens a tier only after a victory in the one before.</param>
    public static bool IsTierLocked(this TieredQuestStateData state, TieredQuestState line, TieredQuestTierState tier, bool asksForVictory) =>
        !IsFirstTier(line, tier)
        && (line.QuestType == (int)TieredQuestType.Event ? asksForVictory && IsEventQuestTierLocked(line, tier) : IsRegularQuestTierLocked(state, line, tier));

    /// <summary>
    /// The quest lines of a day, events aside, and the levels that bring them. Nobody has to make out six kinds of quests at his first look: each level
    /// of the player brings one more.
    /// </summary>
    public static IEnumerable<(string Id, int Level)> GetLevelsOfLines(this OrvaneConfig options, DayOfWeek day)
    {
        // The options count the days from Sunday, which is 1.
        var ofDay = (options.QuestConfig?.TieredQuestDayInfoList ?? []).Where(info => info.DayOfTheWeek == (int)day + 1).Select(static info => info.QuestId ?? "");
        var ofResources = options.QuestConfig?.TieredQuestResourceQuestIdList ?? [];
        return ofResources.Take(1).Concat(ofDay).Concat(ofResources.Skip(1)).Select((id, number) => (id, options.GetFeatureUnlockLevel(Feature.Quests) + number));
    }

    private static bool IsFirstTier(TieredQuestState line, TieredQuestTierState tier) => line.TierStates.FirstOrDefault()?.TierId == tier.TierId;

    private static bool IsEventQuestTierLocked(TieredQuestState line, TieredQuestTierState tier) =>
        line.TierStates.TakeWhile(other => other.TierId != tier.TierId).LastOrDefault()?.CompletionCount == 0;

    private static bool IsRegularQuestTierLocked(TieredQuestStateData state, TieredQuestState line, TieredQuestTierState tier) =>
        state.UnlockedState.GetValueOrDefault(line.QuestId)?.Contains(tier.TierId) != true;

    /// <summary>Whether a resource is what a tier shows as its reward.</summary>
    public static bool Covers(this QuestRewardType shown, ResourceType resource) => shown switch
    {
        QuestRewardType.Egg => resource == ResourceType.Egg,
        >= QuestRewardType.BlueScale and <= QuestRewardType.Special2 => resource.IsScale(),
        QuestRewardType.Fish => resource == ResourceType.Fish,
        QuestRewardType.Coin => resource == ResourceType.Coin,
        QuestRewardType.Xp => resource == ResourceType.Xp,
        QuestRewardType.Rune => resource == ResourceType.Rune,
        QuestRewardType.BasicToken => resource == ResourceType.DragonTokenBasic,
        QuestRewardType.EpicToken => resource == ResourceType.DragonTokenPremium,
        _ => false,
    };

    /// <summary>Whether the usual lines pay in a resource. Scales count as one, since each colour has its days. Events keep much for their very end.</summary>
    public static bool PaysIn(this TieredQuestStateData state, ResourceType resource, GameContent content) => state.QuestList
        .Where(static line => line.QuestType != (int)TieredQuestType.Event)
        .SelectMany(static line => line.TierStates).SelectMany(static tier => tier.CompletionStates)
        .Select(completion => content.TieredQuests.GetTieredQuestEconomyDataByGuid(completion.EconomyGuid)?.RewardId).Distinct()
        .SelectMany(reward => content.Rewards.GetOutcomes(content.Rewards.GetEntityByName(reward)))
        .Any(outcome => RewardsDatabase.GetResourceReward(outcome)?.ResourceType is { } paid && (paid == resource || (paid.IsScale() && resource.IsScale())));

    /// <summary>None when the tier is complete.</summary>
    public static TieredQuestCompletionState? GetNextCompletion(this TieredQuestTierState tier) =>
        tier.CompletionStates.Find(completion => completion.CompletionId == tier.CompletionCount + 1);

    /// <summary>In runes, by the whole hours that are left. A wait that is longer than the curve costs as much as its last point.</summary>
    public static int GetCostOfWait(long milliseconds, IntCurveData? curve, long factor, int maximum) => milliseconds < 0 || curve is not { Count: > 0 }
        ? 0
        : (int)Math.Min(factor * curve.Nearest(int.CreateSaturating(milliseconds / TimeSpan.MillisecondsPerHour)), maximum);

    /// <summary>Stands for a line that has ended before its last battle, whatever has been paid in it.</summary>
    public static TieredQuestState CreateEnded(this TieredQuestsDatabase content, string questId) =>
        new() { QuestId = questId, QuestType = (int)(content.GetTieredQuestById(questId)?.QuestType ?? TieredQuestType.Event) };

    /// <summary>In runes, by the curve of the kind of line.</summary>
    /// <param name="curveOfEvent">The one that the event of the line names, if it has one.</param>
    public static int GetContinueCost(this GameContent content, TieredQuestState line, string? curveOfEvent) => GetContinueCost(
        content.Curves.GetIntCurveById((TieredQuestType)line.QuestType switch
        {
            TieredQuestType.Resources => content.Options.BattleConfig?.HourlyQuestContinueCostCurveId,
            TieredQuestType.Scales => content.Options.BattleConfig?.DailyQuestContinueCostCurveId,
            _ => curveOfEvent,
        }),
        line.ContinueCount);

    /// <summary>In runes.</summary>
    public static int GetContinueCost(IntCurveData? curve, int continuesPaid) => curve is { Count: > 0 } ? curve.Nearest(continuesPaid) : DefaultContinueCost;

    /// <summary>Whether that which a challenge asks for exists.</summary>
    public static bool IsKnown(this ChallengeData challenge, DragonDatabase dragons) => challenge.ChallengeArgumentType == ChallengeArgumentType.Dragon
        ? dragons.GetDragonById(challenge.ArgumentParameter) != null
        : GetQualification(challenge) != null;

    /// <summary>Whether a team brings what a challenge asks for.</summary>
    public static bool IsMetBy(this ChallengeData challenge, IReadOnlyCollection<DragonData> team) => challenge switch
    {
        { ChallengeType: not ChallengeType.Bring } => false,
        { ChallengeArgumentType: ChallengeArgumentType.Dragon } => team.Any(kind => kind.Id == challenge.ArgumentParameter),
        _ => GetQualification(challenge) is { } qualifies
            && (challenge.Amount > 0 ? team.Count(qualifies) >= challenge.Amount : challenge.Amount == 0 && !team.Any(qualifies)),
    };

    /// <summary>How far a team has to have grown to win a quest four times of five, as a share of the enemies' level.</summary>
    public static float GetShareOfLevel(TieredQuestBattleDifficulty difficulty) => difficulty switch
    {
        TieredQuestBattleDifficulty.Easy => 0.65f,
        TieredQuestBattleDifficulty.Medium => 0.7f,
        TieredQuestBattleDifficulty.NoDifficulty => 0.8f,
        _ => 1.08f,
    };

    private static TieredQuestCompletionState CreateCompletion(TieredQuestsDatabase content, TieredQuestCompletionInfo info, int start, Func<BattleData, int>? getPower)
    {
        var set = content.GetTieredQuestBattleById(info.TieredQuestBattleId);
        var suited = FindSuited(set, getPower);
        return new TieredQuestCompletionState
        {
            CompletionId = info.CompletionNumber,
            BattleGuid = set?.Guid ?? "",
            BattleIndex = suited.ElementAtOrDefault((start + info.CompletionNumber) % Math.Max(suited.Count, 1)),
            EconomyGuid = content.GetTieredQuestEconomyGuidById(info.TieredQuestEconomyId),
            ChallengeGuid = info.HasChallenge ? content.GetChallengeDataById(info.ChallengeId)?.Guid ?? "" : "",
        };
    }

    /// <summary>
    /// A set has the same battles for weaker and stronger players. These are the strongest that he can be expected to win, by their places. Only easy
    /// quests leave him power to spare.
    /// </summary>
    private static List<int> FindSuited(TieredQuestBattleData? set, Func<BattleData, int>? getPower)
    {
        var shareUsed = set?.Difficulty == TieredQuestBattleDifficulty.Easy ? 0.825f : 1.04f;
        var byLevel = (set?.BattleDataList ?? []).Index().GroupBy(static battle => battle.Item.Enemies?.FirstOrDefault()?.Level).ToList();
        var suited = byLevel.FindLast(level => getPower?.Invoke(level.First().Item) * shareUsed >= level.First().Item.PowerRating) ?? byLevel.FirstOrDefault();
        return [.. suited?.Select(static battle => battle.Index) ?? []];
    }

    /// <summary>None when the challenge names something that doesn't exist.</summary>
    private static Func<DragonData, bool>? GetQualification(ChallengeData challenge)
    {
        var wanted = challenge.ArgumentParameter ?? "";
        switch (challenge.ChallengeArgumentType)
        {
            case ChallengeArgumentType.Crossbreed:
                return kind => kind.Species.IsCrossSpecies();
            case ChallengeArgumentType.Unique:
                return kind => kind.IsUnique;
            case ChallengeArgumentType.Color when DragonUtils.GetDragonClassForColorString(wanted) is var color and not DragonClass.Invalid:
                return kind => kind.ClassType == color;
            case ChallengeArgumentType.Species when EnumExtensions.GetSpeciesFromCode(wanted) is var species and not DragonSpecies.Invalid:
                return kind => kind.Species == species;
            case ChallengeArgumentType.Rarity when DragonUtils.GetDragonRarityFromString(wanted) is var rarity and not DragonRarity.Invalid:
                return kind => kind.Rarity == rarity;
            default:
                return null;
        }
    }
}
