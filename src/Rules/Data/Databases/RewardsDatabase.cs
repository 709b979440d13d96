namespace Kelvar.Data;

/// <summary>Everything the game can give. Rewards can hold other rewards: all of a list, or one drawn by weight.</summary>
[EcsDatabase("Rewards", "BIN_REWARDS")]
public sealed class RewardsDatabase : EcsDatabase<RewardsDatabase>
{
    public const string LootNoiseTableID = "RandomLootNoiseTable";
    public const string RareLootDropsID = "RareLootDrops";

    private const int DeepestList = 32;

    /// <summary>
    /// The rewards that a reward stands for, lists opened and the extras of running events in front. Chests stay closed.
    /// </summary>
    public List<Entity> ExtractRewards(Entity? entity, IRewardContext? context = null)
    {
        var rewards = new List<Entity>();
        Extract(entity, context ?? Content!.RewardContext, rewards, 0);
        return rewards;
    }

    /// <summary>How much one grant of a reward gives at the player's level.</summary>
    public int ExtractAmount(RewardTypeData head, IRewardContext? context = null) => head.Amount switch
    {
        null => 0,
        { AmountType: AmountType.Curve } amount => Content!.Curves.GetIntCurve(amount.AmountCurveGuid)
            .Nearest((context ?? Content.RewardContext).PlayerLevel - 1),
        var amount => amount.MaxAmount,
    };

    /// <summary>Adds up what a reward gives. A drawn reward counts as its first entry.</summary>
    public Dictionary<Entity, double> FlattenRewards(string? guid, IRewardContext? context = null)
    {
        var flat = new Dictionary<Entity, double>();
        Flatten(GetEntity(guid), context ?? Content!.RewardContext, flat, 1, 0);
        return flat;
    }

    /// <summary>Adds up several rewards by what they give. Sheep count as dragons.</summary>
    public RewardTotals SplitFlattenReward(IEnumerable<string> rewardGuids, IRewardContext? context = null)
    {
        var totals = new RewardTotals();
        foreach (var (entity, amount) in rewardGuids.SelectMany(guid => FlattenRewards(guid, context)))
        {
            totals.Add(entity, (int)amount);
        }

        return totals;
    }

    /// <summary>The resources that a reward gives in any case, chests opened and without what is drawn.</summary>
    public Dictionary<ResourceType, int> GetCertainResources(Entity? reward, IRewardContext? context = null)
    {
        var certain = new Dictionary<ResourceType, int>();
        AddCertain(reward, context ?? Content!.RewardContext, certain, 1, 0);
        return certain;
    }

    public static RewardTypeData? GetRewardTypeData(Entity? entity) => entity?.GetComponent<RewardTypeData>();

    public static ResourceRewardData? GetResourceReward(Entity? entity) => entity?.GetComponent<ResourceRewardData>();

    public static ListRewardData? GetListReward(Entity? entity) => entity?.GetComponent<ListRewardData>();

    public static WeightedRewardData? GetWeightedReward(Entity? entity) => entity?.GetComponent<WeightedRewardData>();

    public static DragonRewardData? GetDragonReward(Entity? entity) => entity?.GetComponent<DragonRewardData>();

    public static TrustRewardData? GetTrustReward(Entity? entity) => entity?.GetComponent<TrustRewardData>();

    public static SheepRewardData? GetSheepReward(Entity? entity) => entity?.GetComponent<SheepRewardData>();

    public RareLootTableData? GetRareLootDropsTable() => FindByName<RareLootTableData>(RareLootDropsID);

    public NoiseTableData? GetLootNoiseTable() => FindByName<NoiseTableData>(LootNoiseTableID);

    public Entity? GetEntityByNameWithComponent<T>(string? entityName) where T : class, IComponent =>
        GetEntityByName(entityName) is { } entity && entity.GetComponent<T>() is not null ? entity : null;

    public Entity? GetRegionRewardEntity(int regionNumber, ExplorationMode mode) =>
        GetEntityByName(NameOfRegion(regionNumber, mode));

    public Entity? GetChapterRewardEntity(int regionNumber, int chapterNumber, ExplorationMode mode) =>
        GetEntityByName(NameOfChapter(regionNumber, chapterNumber, mode));

    public Entity? GetNodeRewardEntity(int regionNumber, int chapterNumber, int nodeNumber, ExplorationMode mode) =>
        GetEntityByName(NameOfNode(ExplorationDatabase.MakeNodeId(regionNumber, chapterNumber, nodeNumber), mode));

    /// <summary>The reward that the map shows on a node.</summary>
    public Entity? GetVisibleNodeReward(int regionNumber, int chapterNumber, int nodeNumber, ExplorationMode mode) =>
        GetEntityByName(NameOfVisible(ExplorationDatabase.MakeNodeId(regionNumber, chapterNumber, nodeNumber), mode));

    public List<Entity> GetAllRegionRewards(int regionNumber, ExplorationMode mode) =>
        ExtractRewards(GetRegionRewardEntity(regionNumber, mode));

    public List<Entity> GetAllChapterRewards(int regionNumber, int chapterNumber, ExplorationMode mode) =>
        ExtractRewards(GetChapterRewardEntity(regionNumber, chapterNumber, mode));

    public List<Entity> GetAllNodeRewards(int regionNumber, int chapterNumber, int nodeNumber, ExplorationMode mode) =>
        ExtractRewards(GetNodeRewardEntity(regionNumber, chapterNumber, nodeNumber, mode));

    public List<Entity> GetRewardsForId(string? rewardId, IRewardContext? context = null) => ExtractRewards(GetEntity(rewardId), context);

    public List<Entity> GetRewardsForName(string? rewardName, IRewardContext? context = null) =>
        ExtractRewards(GetEntityByName(rewardName), context);

    public static string NameOfRegion(int regionNumber, ExplorationMode mode) => $"Rwd_Region{regionNumber}{ExplorationDatabase.GetSuffix(mode)}";

    public static string NameOfChapter(int regionNumber, int chapterNumber, ExplorationMode mode) =>
        $"Rwd_ChapterR{regionNumber}C{chapterNumber}{ExplorationDatabase.GetSuffix(mode)}";

    public static string NameOfNode(string nodeId, ExplorationMode mode) => $"Rwd_Node{nodeId}{ExplorationDatabase.GetSuffix(mode)}";

    public static string NameOfVisible(string nodeId, ExplorationMode mode) => $"Rwd_Visible{nodeId}{ExplorationDatabase.GetSuffix(mode)}";

    /// <summary>Everything that a reward can give, through all its lists and draws, once each.</summary>
    public List<Entity> GetOutcomes(Entity? reward)
    {
        var (outcomes, open, seen) = (new List<Entity>(), new Stack<Entity?>([reward]), new HashSet<Entity>());
        while (open.TryPop(out var next))
        {
            if (next == null || !seen.Add(next))
            {
                continue;
            }

            var members = next.GetComponent<ListRewardData>()?.RewardGuids ?? next.GetComponent<WeightedRewardData>()?.RewardGuids?.Keys.ToList();
            members?.ForEach(member => open.Push(GetEntity(member)));
            if (members == null)
            {
                outcomes.Add(next);
            }
        }

        return outcomes;
    }

    public bool CanGive(Entity? reward, ResourceType resource) => GetOutcomes(reward).Exists(outcome => GetResourceReward(outcome)?.ResourceType == resource);

    /// <summary>The names of all dragon rewards that a reward can give.</summary>
    public List<string> EvaluateDragonListByName(string? name) => EvaluateDragonList(GetEntityByName(name));

    /// <summary>The names of all dragon rewards that a reward can give.</summary>
    public List<string> EvaluateDragonList(string? guid) => EvaluateDragonList(GetEntity(guid));

    public List<string> EvaluateDragonList(Entity? entity)
    {
        var names = new List<string>();
        AddDragons(entity, names, 0);
        return names;
    }

    /// <summary>What a drawn reward chooses from when it brings none of some dragons; all of it when nothing else is left.</summary>
    public OrderedDictionary<string, double> GetWeightsWithout(IReadOnlyCollection<string> dragons, Entity? reward)
    {
        var weights = GetWeightedReward(reward)?.RewardGuids ?? [];
        var others = dragons.Count == 0 ? weights : new(weights.Where(option => !EvaluateDragonList(option.Key).Exists(dragons.Contains)));
        return others.Count > 0 ? others : weights;
    }

    /// <summary>
    /// The same, but with each rarity as likely as ever: some dragons give their place to others as rare, and keep it where there are none. Elite dragons
    /// are rarer than all others, or whoever has all legendary ones would find them as easily as those.
    /// </summary>
    /// <param name="promised">One that shall rather come again than this one.</param>
    public OrderedDictionary<string, double> GetWeightsSwapping(IReadOnlyCollection<string> dragons, string? promised, Entity? reward)
    {
        var weights = GetWeightedReward(reward)?.RewardGuids ?? [];
        return Swap(Swap(weights, promised == null ? [] : [promised]), dragons);
    }

    private OrderedDictionary<string, double> Swap(OrderedDictionary<string, double> weights, IReadOnlyCollection<string> dragons)
    {
        return dragons.Count == 0 ? weights : new(weights.GroupBy(option => (KindOf(option.Key)?.Rarity, KindOf(option.Key)?.IsElite)).SelectMany(Swap));

        IEnumerable<KeyValuePair<string, double>> Swap(IEnumerable<KeyValuePair<string, double>> equals)
        {
            var (all, others) = (equals.Sum(static option => option.Value), equals.Where(option => !EvaluateDragonList(option.Key).Exists(dragons.Contains)).ToList());
            var left = others.Sum(static option => option.Value);
            return left > 0 ? others.Select(option => KeyValuePair.Create(option.Key, option.Value * all / left)) : equals;
        }
    }

    /// <summary>Of the first dragon that a reward can give.</summary>
    public DragonRarity? RarityOf(string? reward) => KindOf(reward)?.Rarity;

    private DragonData? KindOf(string? reward) => Content!.Dragons.GetDragonById(EvaluateDragonList(reward).FirstOrDefault());

    /// <summary>Stands the first entry of a list or of a drawn reward for the whole, with the amounts of the whole.</summary>
    public ContainerPreview PreviewContainer(Entity? container)
    {
        var head = container?.GetComponent<RewardTypeData>();
        var options = container?.GetComponent<WeightedRewardData>()?.RewardGuids;
        var first = head?.RewardType switch
        {
            RewardType.Weighted => GetEntity(options?.Keys.FirstOrDefault()),
            RewardType.List => GetEntity(container!.GetComponent<ListRewardData>()?.RewardGuids?.FirstOrDefault()),
            _ => container,
        };
        var isAnyScale = head?.RewardType == RewardType.Weighted && options?.Count > 1
            && (first?.GetComponent<ResourceRewardData>()?.ResourceType.IsScale() ?? false);
        var most = head is null ? 0 : ExtractAmount(head);
        return new ContainerPreview(first, head?.Amount is { AmountType: AmountType.Curve } ? most : head?.Amount?.MinAmount ?? 0, most, isAnyScale);
    }

    /// <summary>The same in place. What is no reward leaves the amounts as they are.</summary>
    public void GetRewardEntityFromList(ref Entity? listEntity, ref int minAmount, ref int maxAmount, out bool isAllScaleReward)
    {
        isAllScaleReward = false;
        if (GetRewardTypeData(listEntity) is not null)
        {
            (listEntity, minAmount, maxAmount, isAllScaleReward) = PreviewContainer(listEntity);
        }
    }

    private void Extract(Entity? entity, IRewardContext context, List<Entity> rewards, int depth)
    {
        if (entity is null)
        {
            return;
        }

        GuardAgainstCycle(entity, depth);
        foreach (var (_, bonus) in context.BonusRewards.Where(pair => pair.Trigger == entity.Guid))
        {
            Extract(GetEntity(bonus), context, rewards, depth + 1);
        }

        if (entity.GetComponent<RewardTypeData>() is not { RewardType: RewardType.List })
        {
            rewards.Add(entity);
            return;
        }

        foreach (var member in (entity.GetComponent<ListRewardData>()?.RewardGuids ?? []).Select(GetEntity))
        {
            if (member?.GetComponent<RewardTypeData>() is { IsChest: true })
            {
                rewards.Add(member);
            }
            else if (member?.GetComponent<RewardTypeData>() is not null)
            {
                Extract(member, context, rewards, depth + 1);
            }
        }
    }

    private void Flatten(Entity? entity, IRewardContext context, Dictionary<Entity, double> flat, double times, int depth)
    {
        var isChest = entity?.GetComponent<RewardTypeData>()?.IsChest ?? false;
        foreach (var reward in isChest ? [entity!] : ExtractRewards(entity, context))
        {
            GuardAgainstCycle(reward, depth);
            if (reward.GetComponent<RewardTypeData>() is not { } head)
            {
                continue;
            }

            var amount = times * ExtractAmount(head, context);
            if (head.RewardType != RewardType.Weighted || head.IsChest)
            {
                flat[reward] = flat.GetValueOrDefault(reward) + amount;
            }
            else if (reward.GetComponent<WeightedRewardData>()?.RewardGuids is { Count: > 0 } options)
            {
                Flatten(GetEntity(options.GetAt(0).Key), context, flat, amount, depth + 1);
            }
        }
    }

    private void AddCertain(Entity? entity, IRewardContext context, Dictionary<ResourceType, int> certain, int times, int depth)
    {
        if (entity?.GetComponent<RewardTypeData>() is not { } head)
        {
            return;
        }

        GuardAgainstCycle(entity, depth);
        var amount = times * (head.Amount is { AmountType: AmountType.Range } range ? range.MinAmount : ExtractAmount(head, context));
        if (entity.GetComponent<ResourceRewardData>() is { } resource)
        {
            certain[resource.ResourceType] = certain.GetValueOrDefault(resource.ResourceType) + amount;
        }

        foreach (var member in entity.GetComponent<ListRewardData>()?.RewardGuids ?? [])
        {
            AddCertain(GetEntity(member), context, certain, head.IsChest ? amount : times, depth + 1);
        }
    }

    private void AddDragons(Entity? entity, List<string> names, int depth)
    {
        if (entity?.GetComponent<RewardTypeData>() is not { } head)
        {
            return;
        }

        GuardAgainstCycle(entity, depth);
        if (head.RewardType == RewardType.Dragon)
        {
            names.Add(entity.Name ?? "");
        }

        IEnumerable<string> members = head.RewardType switch
        {
            RewardType.List => entity.GetComponent<ListRewardData>()?.RewardGuids ?? [],
            RewardType.Weighted => entity.GetComponent<WeightedRewardData>()?.RewardGuids?.Keys.ToList() ?? [],
            _ => [],
        };
        foreach (var member in members)
        {
            AddDragons(GetEntity(member), names, depth + 1);
        }
    }

    private static void GuardAgainstCycle(Entity entity, int depth)
    {
        if (depth > DeepestList)
        {
            throw new InvalidDataException($"A list around the reward \"{entity.Name}\" holds itself.");
        }
    }

    /// <summary>Refers to a reward of any kind, by what all kinds have in common.</summary>
    public sealed class RewardsDatabaseReference : DataReference<RewardTypeData>;
}
