/*
 * Answers questions about a reward by walking the tree of lists and draws that the rewards
 * database holds: which kinds it can give, how much, with what odds, and as which entries. The
 * walks that collect kinds, trust and odds call themselves for nested rewards and write into
 * collections passed in by the caller, so results pile up across calls. Totals of resources,
 * chests and cards come from the database's flattened view instead, filtered by the head of each
 * reward. GetHead, GetEntries and GetWeights turn missing data into null or nothing, which lets
 * the walks skip it.
 */
using Kelvar.Data;
using static Kelvar.RewardComponentBlock;

namespace Kelvar;

/// <summary>Tells what a reward can give. Nothing is drawn here: the server does that.</summary>
public static class RewardUtil
{
    /// <summary>Odds above this count as certain.</summary>
    public const double OddsGuaranteedValue = 0.999;

    private static RewardsDatabase Rewards => RewardsDatabase.Get();

    /// <summary>Adds what a reward can give, whatever the amounts and the odds.</summary>
    public static void ExtractReward(
        string? rewardGuid, List<ResourceType> resources, List<DragonRarity> sheep, ref bool addDragon, ref bool addTrust) =>
        ExtractRewardFromEntities(resources, sheep, ref addDragon, ref addTrust, Rewards.GetRewardsForId(rewardGuid));

    /// <summary>
    /// Results are appended without a check for duplicates; a reward with no head or of a type not
    /// listed adds nothing.
    /// </summary>
    public static void ExtractRewardFromEntities(
        List<ResourceType> resources, List<DragonRarity> sheep, ref bool addDragon, ref bool addTrust, IEnumerable<Entity> rewards)
    {
        foreach (var reward in rewards)
        {
            switch (GetHead(reward)?.RewardType)
            {
                case RewardType.Resource:
                    resources.Add(GetResource(reward));
                    break;
                // A draw is treated like a list: whatever can come counts, and the weights are not
                // looked at.
                case RewardType.List or RewardType.Weighted:
                    ExtractList(reward, resources, sheep, ref addDragon, ref addTrust);
                    break;
                case RewardType.Dragon:
                    addDragon = true;
                    break;
                case RewardType.Trust:
                    addTrust = true;
                    break;
                // A sheep that the dragon database does not know has no rarity to add and fits no
                // case.
                case RewardType.Sheep when GetSheep(reward) is { } kind:
                    sheep.Add(kind.Rarity);
                    break;
            }
        }
    }

    /// <summary>Adds what the entries of a list or of a draw can give.</summary>
    public static void ExtractList(Entity reward, List<ResourceType> resources, List<DragonRarity> sheep, ref bool addDragon, ref bool addTrust)
    {
        foreach (var entry in GetEntries(reward))
        {
            ExtractReward(entry, resources, sheep, ref addDragon, ref addTrust);
        }
    }

    /// <summary>What a reward can give, where one scale stands for all of its grade and one sheep for all of its rarity: the last of them.</summary>
    public static void ExtractRewardsForChest(
        string? rewardGuid, List<ResourceType> resources, List<DragonRarity> sheep, ref bool addDragon, ref bool addTrust)
    {
        // The trimming has to follow the collecting and works on the whole lists, so it also drops
        // what earlier calls put there. This lets SetupReward call it for one guid after another
        // and still end with one scale for each grade.
        ExtractReward(rewardGuid, resources, sheep, ref addDragon, ref addTrust);
        // Resources that are not scales are left alone, duplicates included.
        KeepLast(resources, GetRarityForScale, type => type.IsScale());
        KeepLast(sheep, rarity => rarity, _ => true);
    }

    /// <summary>The grade of a scale from 1 to 3; 0 for anything else.</summary>
    public static int GetRarityForScale(ResourceType type) =>
        type.IsOneStarScale() ? 1 : type.IsTwoStarsScale() ? 2 : type.IsThreeStarsScale() ? 3 : 0;

    /// <summary>
    /// Going from the end makes the last of equal items the one that stays, and removing an item
    /// does not shift those still to be visited. For rarities A, B, A the later A and the B are
    /// kept and the first A goes, which leaves B, A.
    /// </summary>
    private static void KeepLast<T, TKey>(List<T> items, Func<T, TKey> getKey, Predicate<T> isCounted)
    {
        var seen = new HashSet<TKey>();
        for (var at = items.Count - 1; at >= 0; at--)
        {
            if (isCounted(items[at]) && !seen.Add(getKey(items[at])))
            {
                items.RemoveAt(at);
            }
        }
    }

    private static RewardTypeData? GetHead(Entity? reward) => reward?.GetComponent<RewardTypeData>();

    private static ResourceType GetResource(Entity reward) => reward.GetComponent<ResourceRewardData>()?.ResourceType ?? ResourceType.Invalid;

    /// <summary>
    /// Null means that no sheep was found for the reward, and callers have to allow for that.
    /// </summary>
    private static DragonData? GetSheep(Entity? reward) =>
        DragonDatabase.Get().GetDragonByEntityGuid(reward?.GetComponent<SheepRewardData>()?.SheepGuid);

    /// <summary>The guids of the rewards that a list or a drawn reward holds.</summary>
    private static IEnumerable<string> GetEntries(Entity reward) => GetHead(reward)?.RewardType switch
    {
        RewardType.List => reward.GetComponent<ListRewardData>()?.RewardGuids ?? [],
        RewardType.Weighted => GetWeights(reward).Keys,
        _ => [],
    };

    /// <summary>
    /// The order of the entries is kept, and GetFirstRewardIdFromCollection relies on it when it
    /// takes the first key. Without the component the draw is empty.
    /// </summary>
    private static OrderedDictionary<string, double> GetWeights(Entity reward) => reward.GetComponent<WeightedRewardData>()?.RewardGuids ?? [];

    /// <summary>Adds the least trust that a reward gives to each kind of dragon.</summary>
    public static void ExtractDragonTrust(string? rewardGuid, Dictionary<string, int> trust, int multiplier) =>
        ExtractDragonTrustFromEntities(Rewards.GetRewardsForId(rewardGuid), trust, multiplier);

    /// <summary>
    /// Each level multiplies: a caller's 2, a draw with a minimum of 4 and trust with a minimum of
    /// 10 give 2 * 4 * 10 = 80. The entries of a draw are all added, with no regard to weight.
    /// </summary>
    public static void ExtractDragonTrustFromEntities(IEnumerable<Entity> rewards, Dictionary<string, int> trust, int multiplier)
    {
        foreach (var reward in rewards)
        {
            var amount = multiplier * (GetHead(reward)?.Amount?.MinAmount ?? 0);
            if (GetHead(reward)?.RewardType == RewardType.Weighted)
            {
                GetEntries(reward).ToList().ForEach(entry => ExtractDragonTrust(entry, trust, amount));
            }
            else if (reward.GetComponent<TrustRewardData>()?.DragonId is { } dragonId)
            {
                trust[dragonId] = trust.GetValueOrDefault(dragonId) + amount;
            }
        }
    }

    public static Dictionary<Entity, double> GetResourceRewards(string? rewardGuid) => Flatten(rewardGuid, head => head.RewardType == RewardType.Resource);

    public static Dictionary<Entity, double> GetChestRewards(string? rewardGuid) => Flatten(rewardGuid, head => head.IsChest);

    /// <summary>What is in a chest that holds the same resources for everybody; none for any other reward.</summary>
    public static Dictionary<ResourceType, int> GetCertainContents(Entity reward) => GetHead(reward) is { IsChest: true }
        && ExtractRewardsForChestWithOdds(reward.Guid) is { Chances.Count: 0 } contents && contents.Guaranteed.TrueForAll(static held => held.Resource != ResourceType.Invalid)
            ? Rewards.GetCertainResources(reward)
            : [];

    /// <summary>Dragons, sheep and trust.</summary>
    public static Dictionary<Entity, double> GetCardRewards(string? rewardGuid) =>
        Flatten(rewardGuid, head => head.RewardType != RewardType.Resource && !head.IsChest);

    /// <summary>The chest that a reward is, or else the first one in it.</summary>
    public static RewardTypeData? GetSingleChestReward(string? rewardGuid) =>
        Rewards.GetRewardsForId(rewardGuid).Prepend(Rewards.GetEntity(rewardGuid)).Select(GetHead).FirstOrDefault(head => head is { IsChest: true });

    /// <summary>The rarity and number of sheep when a draw is between sheep of one rarity.</summary>
    public static (DragonRarity Rarity, int Amount)? GetRandomSheepSetup(Entity reward)
    {
        // A single entry leaves nothing to draw, so at least two are required besides the weighted
        // type.
        if (GetHead(reward) is not { RewardType: RewardType.Weighted } head || GetWeights(reward).Count < 2)
        {
            return null;
        }

        var rarities = GetEntries(reward).Select(entry => GetSheep(Rewards.GetEntity(entry))?.Rarity).OfType<DragonRarity>().Distinct().ToList();
        return rarities.Count == 1 ? (rarities[0], head.Amount?.MaxAmount ?? 0) : null;
    }

    /// <summary>The name of the first reward that holds no others.</summary>
    public static string GetFirstRewardIdFromCollection(IEnumerable<string> rewardGuids)
    {
        // Only the first guid is followed; if it leads nowhere, the others are not tried.
        var first = Rewards.GetEntity(rewardGuids.FirstOrDefault());
        // A list or draw sends its name on to be looked up with the matching component, and its
        // entries come back into this method. For a list whose first entry is a draw, and whose
        // draw has a dragon first, the name of the dragon is returned.
        return GetHead(first)?.RewardType switch
        {
            RewardType.List => GetRewardIdFromList(first!.Name),
            RewardType.Weighted => GetRewardIdFromWeighted(first!.Name),
            _ => first?.Name ?? "",
        };
    }

    public static string GetRewardIdFromList(string? rewardName) => GetFirstRewardIdOf<ListRewardData>(rewardName);

    public static string GetRewardIdFromWeighted(string? rewardName) => GetFirstRewardIdOf<WeightedRewardData>(rewardName);

    /// <summary>
    /// Where no entity has both the name and the component, the answer is an empty string.
    /// </summary>
    private static string GetFirstRewardIdOf<T>(string? rewardName) where T : class, IComponent =>
        Rewards.GetEntityByNameWithComponent<T>(rewardName) is { } reward ? GetFirstRewardIdFromCollection(GetEntries(reward)) : "";

    private static Dictionary<Entity, double> Flatten(string? rewardGuid, Predicate<RewardTypeData> isWanted) => Rewards.FlattenRewards(rewardGuid)
        .Where(total => GetHead(total.Key) is { } head && isWanted(head))
        .ToDictionary(total => total.Key, total => total.Value);

    /// <summary>Adds an entry for each kind of thing that the rewards can give, without amounts.</summary>
    public static void SetupReward(List<BaseReward> entries, IEnumerable<string> rewardGuids, bool showProtection)
    {
        var (resources, sheep, addDragon, addTrust) = (new List<ResourceType>(), new List<DragonRarity>(), false, false);
        foreach (var guid in rewardGuids)
        {
            ExtractRewardsForChest(guid, resources, sheep, ref addDragon, ref addTrust);
        }

        // The order here is the order of the entries: protection, resources and scales, sheep,
        // dragon, trust. Parts that do not apply are null until OfType drops them.
        BaseReward?[] found =
        [
            showProtection ? new Protection() : null,
            .. resources.Select(type => type.IsScale() ? new RandomScaleReward(type) : (BaseReward)new ResourceReward(type, NoAmount)),
            .. sheep.Select(rarity => new RandomSheepReward(rarity, 0)),
            addDragon ? new RandomDragonReward(0) : null,
            addTrust ? new TrustReward(0) : null,
        ];
        entries.AddRange(found.OfType<BaseReward>());
    }

    /// <summary>Adds what a reward gives, with its amounts. Chests are left out.</summary>
    public static void SetupForRewardComponent(List<BaseReward> entries, string? rewardGuid) =>
        entries.AddRange(Rewards.FlattenRewards(rewardGuid).Select(total => Describe(total.Key, (int)total.Value)).OfType<BaseReward>());

    /// <summary>Adds what an action gave. Resources, sheep and dragons go to the entry that the list has for them already.</summary>
    public static void SetupForRewardComponent(List<BaseReward> entries, RewardPayload payload)
    {
        // An amount of a resource already listed is added to its entry, so the list may be filled
        // by several payloads.
        foreach (var (type, amount) in payload.ResourcesGiven)
        {
            Stack(entries, new ResourceReward(type, amount), other => other.Type == type);
        }

        foreach (var kind in payload.PlayerDragonsGiven.Select(dragon => dragon.Data).OfType<DragonData>())
        {
            if (kind.Species == DragonSpecies.Sheep)
            {
                Stack(entries, new RandomSheepReward(kind.Rarity, 1), other => other.Rarity == kind.Rarity);
            }
            else
            {
                // One entry counts dragons of all kinds, so the test accepts whichever dragon
                // entry is there.
                Stack(entries, new RandomDragonReward(1), _ => true);
            }
        }

        // Added without Stack, so a second payload with trust makes a second entry.
        if (payload.RawTrustsGiven.Values.Sum() is >= 1 and var trust)
        {
            entries.Add(new TrustReward(trust));
        }
    }

    /// <summary>
    /// Null for a type that has no entry, such as a list or a draw, and for a sheep without data;
    /// the caller filters these out.
    /// </summary>
    private static BaseReward? Describe(Entity reward, int amount) => GetHead(reward)?.RewardType switch
    {
        RewardType.Resource => new ResourceReward(GetResource(reward), amount),
        RewardType.Dragon => new RandomDragonReward(amount),
        RewardType.Trust => new TrustReward(amount),
        RewardType.Sheep when GetSheep(reward) is { } kind => new RandomSheepReward(kind.Rarity, amount),
        _ => null,
    };

    private static void Stack<T>(List<BaseReward> entries, T entry, Predicate<T> isSame) where T : BaseReward
    {
        var at = entries.FindIndex(other => other is T same && isSame(same));
        if (at < 0)
        {
            entries.Add(entry);
        }
        else
        {
            // The entry is replaced by a changed copy, so whoever holds the old one sees no
            // change: 5 and 2 give a new entry of 7 in the same place.
            entries[at] = entries[at] with { Amount = entries[at].Amount + entry.Amount };
        }
    }

    /// <summary>What is certain, and the groups of what is not.</summary>
    public static (List<RewardOdds> Guaranteed, List<List<RewardOdds>> Chances) ExtractRewardsForChestWithOdds(string? rewardGuid)
    {
        var (guaranteed, chances) = (new List<RewardOdds>(), new List<List<RewardOdds>>());
        // The reward asked for is taken as certain, hence 1; all other odds are shares of it.
        ExtractRewardsWithOdds(rewardGuid, guaranteed, chances, 1);
        // GetCertainContents takes a count of 0 as proof that nothing is left to luck, so an empty
        // group must not remain.
        chances.RemoveAll(group => group.Count == 0);
        return (guaranteed, chances);
    }

    public static void ExtractRewardsWithOdds(string? rewardGuid, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances, double odds) =>
        ExtractRewardFromEntitiesWithOdds(Rewards.GetRewardsForId(rewardGuid).DistinctBy(reward => reward.Guid), guaranteed, chances, odds);

    public static void ExtractRewardFromEntitiesWithOdds(
        IEnumerable<Entity> rewards, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances, double odds)
    {
        foreach (var reward in rewards)
        {
            switch (GetHead(reward)?.RewardType)
            {
                case RewardType.List:
                    ExtractListWithOdds(reward, guaranteed, chances, odds);
                    break;
                case RewardType.Weighted:
                    ExtractWeightedListWithOdds(reward, guaranteed, chances, odds);
                    break;
                // Takes in heads that are missing as well; GetOdds gives null for them and Add
                // ignores it.
                default:
                    Add(GetOdds(reward, odds), guaranteed, chances);
                    break;
            }
        }
    }

    public static void ExtractListWithOdds(Entity reward, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances, double parentOdds)
    {
        OpenGroup(chances, parentOdds);
        foreach (var entry in GetEntries(reward))
        {
            ExtractRewardsWithOdds(entry, guaranteed, chances, parentOdds);
        }
    }

    /// <summary>
    /// The odds narrow at each level: a draw at 0.5 with weights 1 and 4 gives 0.5 * 1 / 5 = 0.1
    /// and 0.5 * 4 / 5 = 0.4.
    /// </summary>
    public static void ExtractWeightedListWithOdds(Entity reward, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances, double parentOdds)
    {
        OpenGroup(chances, parentOdds);
        var weights = GetWeights(reward);
        var sum = weights.Values.Sum();
        // A sum of 0 or less skips the loop body, so there is no division by it. Rounding to three
        // decimals also decides the side of the threshold, as 0.9998 becomes 1 and so counts as
        // certain.
        foreach (var (entry, weight) in weights.Where(_ => sum > 0))
        {
            ExtractRewardsWithOdds(entry, guaranteed, chances, Math.Round(weight * parentOdds / sum, 3));
        }
    }

    /// <summary>What is found under a reward that is certain to come makes up a group of its own.</summary>
    private static void OpenGroup(List<List<RewardOdds>> chances, double parentOdds)
    {
        if (parentOdds > OddsGuaranteedValue)
        {
            chances.Add([]);
        }
    }

    /// <summary>
    /// A dragon or sheep that is not found still makes an entry, with an empty id.
    /// </summary>
    private static RewardOdds? GetOdds(Entity reward, double odds) => GetHead(reward)?.RewardType switch
    {
        RewardType.Resource => new RewardOdds(odds) { Resource = GetResource(reward) },
        RewardType.Dragon => new RewardOdds(odds) { DragonOrSheep = GetDragon(reward)?.Id ?? "" },
        RewardType.Sheep => new RewardOdds(odds) { DragonOrSheep = GetSheep(reward)?.Id ?? "" },
        RewardType.Trust => new RewardOdds(odds) { TrustId = reward.GetComponent<TrustRewardData>()?.DragonId ?? "" },
        _ => null,
    };

    private static void Add(RewardOdds? content, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances)
    {
        if (content is null)
        {
            return;
        }

        if (content.Odds > OddsGuaranteedValue)
        {
            guaranteed.Add(content);
            return;
        }

        if (chances.Count == 0)
        {
            chances.Add([]);
        }

        // New groups go to the end, so the last one is the one being filled.
        chances[^1].Add(content);
    }

    private static DragonData? GetDragon(Entity reward) =>
        DragonDatabase.Get().GetDragonByEntityGuid(reward.GetComponent<DragonRewardData>()?.DragonGuid);

    /// <summary>One thing that a reward can give: a resource, a dragon or sheep, or the trust of a kind of dragon.</summary>
    public sealed record RewardOdds(double Odds)
    {
        /// <summary>
        /// Invalid marks a thing that is no resource, and GetCertainContents turns down a chest
        /// that holds one.
        /// </summary>
        public ResourceType Resource { get; init; } = ResourceType.Invalid;

        public string DragonOrSheep { get; init; } = "";

        public string TrustId { get; init; } = "";
    }
}
