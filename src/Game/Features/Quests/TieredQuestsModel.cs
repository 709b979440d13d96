using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Lighting = Kelvar.Battle.BattleModel.DifficultyGraphicSetting;

namespace Kelvar;

/// <summary>The quest lines that are open to the player, and how far each has been played.</summary>
public sealed class TieredQuestsModel : IModel
{
    /// <summary>Stands in the place of a cost where a lost battle is lost for good.</summary>
    public const int CannotContinue = -1;

    private TieredQuestStateData _state = new();

    /// <summary>Those of the event that <see cref="ChosenLine"/> belongs to, which may be over before its battle is.</summary>
    private TieredQuestBrimloObjectV2? _chosenRules;

    /// <summary>Made-up quest lines go by the device's clock.</summary>
    public bool IsHarnessed { get; set; }

    private long Now => IsHarnessed ? FrameTime.Provider.GetUtcNow().ToUnixTimeMilliseconds() : ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>Takes the server's word on all quest lines. Without one the held state stays.</summary>
    /// <param name="data">The state that an answer carried, if any.</param>
    /// <param name="updateSync">Whether the refreshes are to be planned anew.</param>
    /// <param name="triggersBus">Whether anybody is told.</param>
    public void SetTieredQuestState(TieredQuestStateData? data, bool updateSync, bool triggersBus)
    {
        _state = data ?? _state;
        _state.QuestList = [.. _state.QuestList.OrderByDescending(quest => quest.Priority)];
        if (!triggersBus)
        {
            return;
        }

        var bus = ApplicationFacade.GetEventBus<TieredQuestsEventBus>();
        if (updateSync)
        {
            bus.QuestsReceived.Invoke();
        }

        if (!_state.QuestMigrationDone)
        {
            bus.MigrateQuests.Invoke();
        }
    }

    /// <summary>The most important quest line comes first.</summary>
    public IReadOnlyList<TieredQuestState> GetTieredQuestState() => _state.QuestList;

    public IReadOnlyList<string> GetPlayerEarlyAccessList() => _state.EarlyAccessList;

    public TieredQuestState? GetTieredQuestStateById(string questId) => _state.QuestList.Find(quest => quest.QuestId == questId);

    /// <summary>Those that the player's next levels bring, the nearest first.</summary>
    public IEnumerable<(TieredQuestData Line, int Level)> GetLinesToCome() =>
        from line in DatabaseManager.Content.Options.GetLevelsOfLines(ApplicationFacade.GetModel<TimeModel>().GetToday())
        where line.Level > ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel() && GetTieredQuestStateById(line.Id) == null
        let data = TieredQuestsDatabase.Get().GetTieredQuestById(line.Id)
        where data != null
        select (data, line.Level);

    /// <summary>In milliseconds, until the quest line ends.</summary>
    public long GetTimeLeft(TieredQuestState quest) => quest.EndTimestamp - Now;

    /// <summary>In milliseconds; below 0 once it is due.</summary>
    public long GetFreeTimeRemaining(TieredQuestState quest) => quest.EventFreeResetTime - Now;

    /// <summary>Whether a line can begin anew for nothing before it ends. That takes a while from its first start on.</summary>
    public bool HasFreeReset(TieredQuestState quest)
    {
        var delay = (OrvaneConfig.LoadedConfig?.QuestConfig ?? new()).FreeEventResetHoursDelay * TimeModel.HoursToMsLong;
        return GetEventRules(quest.QuestId) is { EnableReset: true } && (quest.Started ? GetFreeTimeRemaining(quest) : delay) < GetTimeLeft(quest);
    }

    /// <summary>The largest number when there is no quest line.</summary>
    public long GetEarliestQuestEndTime() => GetTieredQuestState().Select(quest => quest.EndTimestamp).DefaultIfEmpty(long.MaxValue).Min();

    /// <summary>A quest line is new again whenever it ends at another time than the one that the player has seen.</summary>
    public bool IsQuestNew(TieredQuestState quest) =>
        !ApplicationFacade.GetResource<LocalSaveFile>().QuestEndTimestampDict.TryGetValue(quest.QuestId, out var seenEnd)
        || seenEnd != quest.EndTimestamp;

    /// <summary>Of those that the player can see, or he could never get rid of them.</summary>
    public int GetNewQuestCount() => GetTieredQuestState().Count(quest => IsQuestVisible(quest) && IsQuestNew(quest));

    /// <summary>An event's line needs its event, and stays behind its early access for as long as that is to be bought.</summary>
    public bool IsQuestVisible(TieredQuestState quest) => (TieredQuestType)quest.QuestType != TieredQuestType.Event || GetBrimloTieredQuestEventById(quest.QuestId) switch
    {
        null => false,
        { EarlyAccess: null } => true,
        { EarlyAccess.earlyAccessId: var id } => !string.IsNullOrEmpty(id) && !(GetEarlyAccessEventById(id) is { } sale && IsOnSale(sale)),
    };

    /// <summary>Whether the player knows the line of the event that is on.</summary>
    public bool HasBegunEvent() => _state.QuestList.Exists(quest => (TieredQuestType)quest.QuestType == TieredQuestType.Event && quest.Started && GetTimeLeft(quest) > 0);

    public bool IsOnSale(EarlyAccessEventV2 sale) => GetEarlyAccessTimeLeft(sale) > 0 && !DidPlayerBuyEarlyAccess(sale);

    public void Clear() => (_state, SoughtLine, Lost) = (new TieredQuestStateData(), null, null);

    /// <summary>The line of the battle that is being prepared, as it was when the player chose it.</summary>
    public TieredQuestState? ChosenLine
    {
        get;
        set => (field, _chosenRules) = (value, GetEventRules(value?.QuestId));
    }

    /// <summary>
    /// Whether the server has other enemies in mind by now, because the line has ended or the player has won there on another device, or lets
    /// only members in, and the player is none any more.
    /// </summary>
    public bool HasChosenBattleGone => ChosenLine is { } chosen && CurrentQuestSetup is { } battle
        && (GetTimeLeft(chosen) <= 0 || GetTieredQuestStateById(chosen.QuestId) is not { } line || line.EndTimestamp != chosen.EndTimestamp
            || line.TierStates.Find(tier => tier.TierId == battle.TierId)?.GetNextCompletion()?.CompletionId != battle.CompletionId
            || (!ShopUtil.IsMember
                && TieredQuestsDatabase.Get().GetTieredQuestById(battle.QuestId)?.GetCompletionInfo(battle.TierId, battle.CompletionId) is { IsVip: true }));

    /// <summary>For whose sake the player has come to the quests, and to whom he returns.</summary>
    public PlayerDragonData? Visited { get; set; }

    /// <summary>The player was raising that dragon for the next battle of the map.</summary>
    public bool IsVisitedForBattle { get; set; }

    /// <summary>The quest battle that is being played.</summary>
    public QuestSetupWrapper? CurrentQuestSetup { get; set; }

    /// <summary>The quest battle that the player has just lost, until he leaves another.</summary>
    public QuestSetupWrapper? Lost { get; set; }

    /// <summary>The id of the line for whose sake the player is on his way to the quests.</summary>
    public string? SoughtLine { get; set; }

    /// <summary>None when the content lacks a part of the battle.</summary>
    public QuestSetupWrapper? GetQuestSetupWrapper(TieredQuestState quest, string tierId, int completionId)
    {
        var content = TieredQuestsDatabase.Get();
        var tier = quest.TierStates.Find(state => state.TierId == tierId);
        if (content.GetTieredQuestById(quest.QuestId) is not { } data
            || tier?.CompletionStates.Find(state => state.CompletionId == completionId) is not { } completion
            || content.GetTieredQuestEconomyDataByGuid(completion.EconomyGuid) is not { } economy
            || DatabaseManager.Content.FindQuestBattles(completion.BattleGuid) is not { } battles
            || battles.BattleDataList?.ElementAtOrDefault(completion.BattleIndex) is not { } battle)
        {
            return null;
        }

        var challengeId = content.GetChallengeDataByEntityGuid(completion.ChallengeGuid)?.Id ?? "";
        var setup = new BattleModel.BattleSetupInfo
        {
            Type = BattleType.TieredQuest,
            Category = quest.QuestId,
            BattleId = tierId,
            RewardsToGive = RewardsDatabase.Get().GetRewardsForName(economy.RewardId),
            EnergyCost = new BattleModel.BattleEnergyCost(ResourceType.PuzzleEnergy, economy.EnergyCost),
            GraphicSetting = GetQuestGraphicSettingDifficultyLevel(battles.Difficulty),
            BattleTitle = GetQuestTitle(data),
            EnvironmentId = ExplorationUtil.GetEnvironmentIdString(battles.EnvironmentId),
            BattleProgress = new BattleModel.BattleProgress(completionId, tier.CompletionStates.Count),
            ChallengeDataId = challengeId,
            ChallengeRewardId = challengeId.Length > 0 ? data.GetCompletionInfo(tierId, completionId)?.ChallengeRewardId ?? "" : "",
            QuestId = data.Id,
        };
        return new QuestSetupWrapper(setup, battle, quest.QuestId, tierId, completionId, data.QuestType, battles.Id ?? "");
    }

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

    /// <summary>None while no quest that is open to the player wins the hearts of that dragon, or when he has won them all for this time.</summary>
    public string? FindTitleOfQuestFor(string dragonId) =>
        ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests)
        && _state.QuestList.Find(quest => GetEventRules(quest.QuestId)?.DragonId == dragonId && GetTimeLeft(quest) > 0 && IsQuestVisible(quest)) is { } line
        && (GetHeartsToCome(dragonId) > 0 || CanHeartsComeAgain(dragonId))
        && TieredQuestsDatabase.Get().GetTieredQuestById(line.QuestId) is { } data
            ? GetQuestTitle(data)
            : null;

    public string GetResourceTitle(TieredQuestData quest) =>
        LocalizationManager.GetLocalizedValue("global_quests_repeatable_" + quest.Id?.Split('_')[^1]);

    /// <summary>Scales are found on their day of the week, of which Sunday is the first.</summary>
    public string GetScaleTitle(TieredQuestData quest)
    {
        var search = LocalizationManager.GetLocalizedValue("global_quests_scale_search_var_title");
        if (OrvaneConfig.GetTieredQuestDayInfoForScaleQuest(quest.Id ?? "") is not { } info)
        {
            return search;
        }

        var day = ((DayOfWeek)(info.DayOfTheWeek - 1)).ToString().ToLowerInvariant();
        return $"{LocalizationManager.GetLocalizedValue($"global_quests_{day}_var_title")} {search}";
    }

    /// <summary>Whether the team brings what a challenge asks for. Dragons that the content doesn't know don't count.</summary>
    public bool HasCompletedChallenge(string challengeId, IEnumerable<PlayerDragonData> dragonList) =>
        TieredQuestsDatabase.Get().GetChallengeDataById(challengeId)?.IsMetBy([.. dragonList.Select(dragon => dragon.Data).OfType<DragonData>()]) == true;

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
        return GetCostOfWait(GetEarlyAccessTimeLeft(sale), curveId, QuestRules.EarlyAccessCostFactor, maximum);
    }

    private static int GetCostOfWait(long milliseconds, string curveId, long factor, int ownMaximum) => QuestRules.GetCostOfWait(
        milliseconds, CurvesDatabase.Get().GetIntCurveById(curveId), factor, ownMaximum > 0 ? ownMaximum : OrvaneConfig.LoadedConfig?.QuestConfig?.EventResetMaxCost ?? 0);

    private TieredQuestBrimloObjectV2? GetEventRules(string? questId) => GetBrimloTieredQuestEventById(questId)?.TieredQuest;

    /// <summary>A chest, a sheep by chance, or else the first reward of the kind that the battle is played for.</summary>
    public TierReward? GetRewardForCompletion(TieredQuestCompletionInfo completion)
    {
        var economy = TieredQuestsDatabase.Get().GetTieredQuestEconomyById(completion.TieredQuestEconomyId);
        if (economy == null || RewardsDatabase.Get().GetEntityByName(economy.RewardId) is not { } whole)
        {
            return null;
        }

        return RewardUtil.GetSingleChestReward(whole.Guid) is { } chest
            ? new TierReward(chest, whole)
            : FindRewardToShow(RewardsDatabase.Get().ExtractRewards(whole), economy.QuestRewardType);
    }

    /// <summary>A sheep that a battle brings besides what it is shown with. What lies in a chest is told there.</summary>
    public DragonData? FindSheepBeside(TieredQuestCompletionInfo battle) =>
        GetRewardForCompletion(battle) is { RewardTypeData: { IsChest: false, RewardType: not RewardType.Sheep } }
        && RewardsDatabase.Get().GetEntityByName(TieredQuestsDatabase.Get().GetTieredQuestEconomyById(battle.TieredQuestEconomyId)?.RewardId) is { } whole
            ? RewardsDatabase.Get().ExtractRewards(whole).Select(static part => DragonDatabase.Get().GetDragonByEntityGuid(RewardsDatabase.GetSheepReward(part)?.SheepGuid)).FirstOrDefault(static kind => kind != null)
            : null;

    /// <summary>Whether a battle is played for a whole dragon, and not for hearts of one.</summary>
    public bool BringsDragon(TieredQuestCompletionInfo battle) => GetRewardForCompletion(battle)?.RewardTypeData.RewardType == RewardType.Dragon;

    /// <summary>How many hearts of a dragon the player can still win in the quests that are on.</summary>
    public int GetHeartsToCome(string dragonId) => FindHearts(dragonId).Where(static heart => heart.IsToCome).Sum(static heart => heart.Amount);

    /// <summary>Whether a quest that brings hearts of a dragon can be played once more.</summary>
    public bool CanHeartsComeAgain(string dragonId) => FindHearts(dragonId).Any(heart => GetEventRules(heart.QuestId) is { EnableReset: true });

    public bool CanHeartsComeAgainForFree(string dragonId) => FindHearts(dragonId).Any(heart => GetTieredQuestStateById(heart.QuestId) is { } line && HasFreeReset(line));

    /// <summary>How many hearts of a dragon the player can win by playing the quests that are on once, whether he has done so or not.</summary>
    public int GetHeartsOfOneRun(string dragonId) => FindHearts(dragonId).Sum(static heart => heart.Amount);

    /// <summary>Whether a dragon's quest lasts long enough for the hearts that the player lacks. Its last day brings half of them at most.</summary>
    public bool HasTimeFor(DragonData dragon)
    {
        var missing = dragon.RequiredTrust - ApplicationFacade.GetModel<PlayerModel>().GetTrustPoints(dragon.Id!);
        var time = missing * 2 > dragon.RequiredTrust ? TimeModel.DaysToMsLong : 0;
        return GetTimeFor(dragon.Id!) > time;
    }

    /// <summary>Whether the time that is left of an event doesn't bring all hearts of its dragon.</summary>
    public bool IsTooLateForDragonOf(string questId) => DragonDatabase.Get().GetDragonById(GetEventRules(questId)?.DragonId) is { } featured && !HasTimeFor(featured);

    /// <summary>In milliseconds, until the quest for a dragon's hearts ends. 0 when none is on.</summary>
    public long GetTimeFor(string dragonId) =>
        _state.QuestList.Where(line => GetEventRules(line.QuestId)?.DragonId == dragonId).Select(GetTimeLeft).DefaultIfEmpty().Max();

    private IEnumerable<(string QuestId, int Amount, bool IsToCome)> FindHearts(string dragonId) =>
        from battle in FindBattles()
        let reward = GetRewardForCompletion(battle.Info)
        where reward?.RewardTypeData.RewardType == RewardType.Trust && reward.Dragon?.Id == dragonId
        select (battle.Line.QuestId, reward.MaxAmount, battle.IsToCome);

    /// <summary>All of the lines that are on, won or not, but for those that only members may fight.</summary>
    private IEnumerable<(TieredQuestState Line, TieredQuestCompletionInfo Info, bool IsToCome)> FindBattles() =>
        from line in _state.QuestList
        where GetTimeLeft(line) > 0
        let data = TieredQuestsDatabase.Get().GetTieredQuestById(line.QuestId)
        where data != null
        from tier in line.TierStates
        from completion in tier.CompletionStates
        let info = data.GetCompletionInfo(tier.TierId, completion.CompletionId)
        where info != null && (!info.IsVip || ShopUtil.IsMember)
        select (line, info, info.CompletionNumber > tier.CompletionCount);

    /// <summary>A quest line in which the player can win a sheep now, and its tier. Where he has just lost, nothing as hard is meant for him.</summary>
    public (TieredQuestData Line, string TierId)? FindLineWithSheep() => FindLine(
        (line, tier) => IsQuestVisible(line) && GetTimeLeft(line) > 0 && !IsTooHard(line, tier),
        static reward => RewardsDatabase.Get().ExtractRewards(reward).Exists(static part => RewardsDatabase.GetSheepReward(part) != null));

    private bool IsTooHard(TieredQuestState line, TieredQuestTierState tier) =>
        Lost?.QuestId == line.QuestId && line.TierStates.IndexOf(tier) >= line.TierStates.FindIndex(other => other.TierId == Lost.TierId);

    /// <summary>Whether the player can win a resource there. A newcomer's quests bring one after the other, while runes and tokens come and go with events.</summary>
    public bool Bring(ResourceType resource) => resource is ResourceType.Rune or ResourceType.DragonTokenBasic or ResourceType.DragonTokenPremium
        ? FindBattles().Any(battle => battle.IsToCome && IsQuestVisible(battle.Line) && CanGive(battle.Info, resource))
        : _state.PaysIn(resource, DatabaseManager.Content);

    /// <summary>Whether one of the next battles pays in a resource.</summary>
    public bool BringNow(ResourceType resource) =>
        FindLine((line, _) => IsQuestVisible(line) && GetTimeLeft(line) > 0, reward => RewardsDatabase.Get().CanGive(reward, resource)) != null;

    private static bool CanGive(TieredQuestCompletionInfo battle, ResourceType resource)
    {
        var (rewards, economy) = (RewardsDatabase.Get(), TieredQuestsDatabase.Get().GetTieredQuestEconomyById(battle.TieredQuestEconomyId));
        return new[] { economy?.RewardId, battle.ChallengeRewardId }.Any(reward => rewards.CanGive(rewards.GetEntityByName(reward), resource));
    }

    /// <summary>The line of today that still brings such scales, if it does.</summary>
    public TieredQuestData? FindScaleHunt(ResourceType scale) => FindLine(
        static (line, _) => (TieredQuestType)line.QuestType == TieredQuestType.Scales,
        reward => RewardsDatabase.Get().CanGive(reward, scale))?.Line;

    /// <summary>The name of the easiest tier that brings all these scales, whatever the day. Empty when none does.</summary>
    public static string GetTierWith(IEnumerable<ResourceType> scales) => (
        from line in TieredQuestsDatabase.Get().GetTable<TieredQuestData>()
        where line.QuestType == TieredQuestType.Scales
        from tier in line.QuestTierInfoList ?? []
        where scales.All(scale => tier.TieredQuestCompletionInfoList?.Exists(battle => CanGive(battle, scale)) == true)
        select TieredQuestTierPanel.GetTitle(line, tier.TierId!)).FirstOrDefault("");

    /// <param name="isAsked">Which tiers count.</param>
    /// <param name="isWanted">Judges the reward of the next battle in each of them.</param>
    private (TieredQuestData Line, string TierId)? FindLine(Func<TieredQuestState, TieredQuestTierState, bool> isAsked, Predicate<Entity?> isWanted) => (
        from line in _state.QuestList
        let data = TieredQuestsDatabase.Get().GetTieredQuestById(line.QuestId)
        where data != null
        from tier in line.TierStates
        where isAsked(line, tier)
        let next = FindNextBattle(line, tier)
        where next != null
        let economy = TieredQuestsDatabase.Get().GetTieredQuestEconomyById(next.TieredQuestEconomyId)
        where isWanted(RewardsDatabase.Get().GetEntityByName(economy?.RewardId))
        select ((TieredQuestData, string)?)(data, tier.TierId)).FirstOrDefault();

    public TieredQuestEconomyData? GetCurrentEggQuestEconomy() =>
        ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentRegionData() is { } region ? DatabaseManager.Content.FindEggQuest(region) : null;

    public static bool DoesRewardMatch(Entity rewardEntity, QuestRewardType questRewardType, RewardType rewardType) =>
        MatchesQuestReward(questRewardType, rewardType)
        || (rewardEntity.GetComponent<ResourceRewardData>() is { } resource && MatchesQuestReward(questRewardType, resource.ResourceType));

    public static bool MatchesQuestReward(QuestRewardType questRewardType, RewardType rewardType) => (questRewardType, rewardType)
        is (QuestRewardType.Trust, RewardType.Trust) or (QuestRewardType.Dragon, RewardType.Dragon) or (QuestRewardType.Sheep, RewardType.Sheep);

    public static bool MatchesQuestReward(QuestRewardType questRewardType, ResourceType resourceType) => questRewardType.Covers(resourceType);

    /// <summary>Draws among scales are added up, and count as one when they end the list.</summary>
    private static TierReward? FindRewardToShow(List<Entity> rewards, QuestRewardType kind)
    {
        var scales = 0;
        foreach (var (index, reward) in rewards.Index())
        {
            if (RewardUtil.GetRandomSheepSetup(reward) != null)
            {
                return new TierReward(reward.GetComponent<RewardTypeData>()!, reward);
            }

            var (shown, least, most, isAnyScale) = RewardsDatabase.Get().PreviewContainer(reward);
            if (isAnyScale)
            {
                least = most = scales += least;
                if (index < rewards.Count - 1)
                {
                    continue;
                }
            }

            if (shown?.GetComponent<RewardTypeData>() is not { } head)
            {
                return null;
            }

            if (DoesRewardMatch(shown, kind, head.RewardType))
            {
                return new TierReward(head, shown, least, most, isAnyScale);
            }
        }

        return null;
    }

    public bool IsTierLocked(TieredQuestState quest, TieredQuestTierState tier) =>
        _state.IsTierLocked(quest, tier, asksForVictory: GetEventRules(quest.QuestId) is { Locked: true });

    public bool HasBattleLeft(TieredQuestState quest) => quest.TierStates.Exists(tier => FindNextBattle(quest, tier) != null);

    /// <summary>The one of a tier that the player can fight now. Some are only for members.</summary>
    public TieredQuestCompletionInfo? FindNextBattle(TieredQuestState quest, TieredQuestTierState tier)
    {
        var next = IsTierLocked(quest, tier) || tier.GetNextCompletion() is not { } completion ? null
            : TieredQuestsDatabase.Get().GetTieredQuestById(quest.QuestId)?.GetCompletionInfo(tier.TierId, completion.CompletionId);
        return next is { IsVip: true } && !ShopUtil.IsMember ? null : next;
    }

    /// <summary>The first tier without a victory; the very first when each has one.</summary>
    public int GetCurrentTierIndex(TieredQuestState quest) => Math.Max(0, quest.TierStates.FindIndex(tier => tier.CompletionCount == 0));

    public bool IsFirstCompletionDone(string questId) => GetTieredQuestStateById(questId)?.TierStates.FirstOrDefault()?.CompletionCount > 0;

    /// <summary>In runes. It rises with each time that the player has paid.</summary>
    public int GetContinueCost(string questId)
    {
        var isChosen = ChosenLine?.QuestId == questId;
        if ((GetTieredQuestStateById(questId) ?? (isChosen ? TieredQuestsDatabase.Get().CreateEnded(questId) : null)) is not { } quest)
        {
            return QuestRules.GetContinueCost(null, 0);
        }

        var rules = (TieredQuestType)quest.QuestType == TieredQuestType.Event ? GetEventRules(questId) ?? (isChosen ? _chosenRules : null) : null;
        if (rules is { CanBeContinued: false })
        {
            return CannotContinue;
        }

        return DatabaseManager.Content.GetContinueCost(quest, rules?.ContinueCostCurveId);
    }
}
