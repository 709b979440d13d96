using Kelvar.Data;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>Gives the player rewards of the content. What doesn't fit into the village's stores waits in the mailbox.</summary>
public sealed class RewardGiver(Player player)
{
    private const int FirstTier = 1;

    private readonly Lazy<List<(string Trigger, string Bonus)>> _bonuses = new(() => [.. player.BonusRewards]);

    /// <summary>What a mail says about where its content is from.</summary>
    public RewardSource Source { get; set; } = RewardSource.Overflow;

    /// <summary>Whether all is handed over at once, and nothing waits in the mailbox for room.</summary>
    public bool OverfillsStores { get; set; }

    private RewardsDatabase Rewards => player.Content.Rewards;

    /// <param name="reward">The name or the guid of a reward; nothing is given for one that does not exist.</param>
    /// <param name="context">Stands in for the player where the size of a reward depends on the level.</param>
    public RewardPayload Give(string? reward, IRewardContext? context = null) => Give(Find(reward), context);

    /// <summary>All of it is found before any of it is given, so that a mistake in the content leaves the player as he was.</summary>
    public RewardPayload Give(Entity? reward, IRewardContext? context = null)
    {
        var (gifts, given) = (new List<Gift>(), new RewardPayload());
        Open(reward, context ?? player, gifts);
        gifts.ForEach(gift => Give(gift, given));
        return given;
    }

    /// <summary>What is in a reward that the player gets later.</summary>
    public List<Gift> Unpack(string? reward)
    {
        var gifts = new List<Gift>();
        Open(Find(reward), player, gifts);
        return gifts;
    }

    /// <summary>Gives what has been drawn beforehand.</summary>
    public RewardPayload Give(IEnumerable<LootItem> loot)
    {
        var given = new RewardPayload();
        foreach (var item in loot)
        {
            switch (item)
            {
                case { ResourcePair: { } resource }:
                    GiveResource(resource.Type, (int)resource.Amount, given);
                    break;
                case { TrustPoints: { } trust }:
                    GiveTrust(trust.DragonId, trust.Points, given);
                    break;
                default:
                    GiveDragons(FindKind(item.DragonGuid), 1, given);
                    break;
            }
        }

        return given;
    }

    public RewardPayload Give(Gift gift)
    {
        var given = new RewardPayload();
        Give(gift, given);
        return given;
    }

    private Entity? Find(string? reward) => Rewards.GetEntity(reward) ?? Rewards.GetEntityByName(reward);

    private void Open(Entity? reward, IRewardContext context, List<Gift> gifts)
    {
        if (reward?.GetComponent<RewardTypeData>() is not { } head)
        {
            return;
        }

        foreach (var (_, bonus) in _bonuses.Value.Where(pair => pair.Trigger == reward.Guid))
        {
            Open(Rewards.GetEntity(bonus), context, gifts);
        }

        var amount = AmountOf(head, context);
        switch (head.RewardType)
        {
            case RewardType.List:
                // Of the lists only chests are counted.
                for (var times = head.IsChest ? amount : 1; times > 0; times--)
                {
                    reward.GetComponent<ListRewardData>()?.RewardGuids?.ForEach(member => Open(Rewards.GetEntity(member), context, gifts));
                }

                break;
            case RewardType.Weighted when reward.GetComponent<WeightedRewardData>()?.RewardGuids is { Count: > 0 } options:
                for (; amount > 0; amount--)
                {
                    Open(Rewards.GetEntity(player.Random.WeightedRandom(options)), context, gifts);
                }

                break;
            case RewardType.Resource:
                gifts.Add(new Gift { Resource = reward.GetComponent<ResourceRewardData>()!.ResourceType, Amount = amount });
                break;
            case RewardType.Trust:
                gifts.Add(new Gift { Trust = reward.GetComponent<TrustRewardData>()!.DragonId!, Amount = amount });
                break;
            case RewardType.Dragon or RewardType.Sheep:
                var kind = FindKind(reward.GetComponent<DragonRewardData>()?.DragonGuid ?? reward.GetComponent<SheepRewardData>()?.SheepGuid);
                gifts.Add(new Gift { Dragon = kind.Id, Amount = amount });
                break;
        }
    }

    private void Give(Gift gift, RewardPayload given)
    {
        if (gift.Resource is { } resource)
        {
            GiveResource(resource, gift.Amount, given);
        }
        else if (gift.Trust is { } trusting)
        {
            GiveTrust(trusting, gift.Amount, given);
        }
        else
        {
            GiveDragons(player.Content.Dragons.GetDragonById(gift.Dragon) ?? FindKind(gift.Dragon), gift.Amount, given);
        }
    }

    private int AmountOf(RewardTypeData head, IRewardContext context) => head.Amount is { AmountType: AmountType.Range } amount
        ? player.Random.Next(amount.MinAmount, Math.Max(amount.MinAmount, amount.MaxAmount) + 1)
        : Rewards.ExtractAmount(head, context);

    private void GiveResource(ResourceType resource, int amount, RewardPayload given)
    {
        var overflow = OverfillsStores ? 0 : Math.Max(amount - player.Wallet.RoomFor(resource), 0);
        player.Wallet[resource] += amount - overflow;
        given.AddResource(resource, amount, overflow);
        if (overflow > 0)
        {
            player.Mail.Keep(new Gift { Resource = resource, Amount = overflow }, Source);
        }
    }

    /// <summary>Trust that is complete brings its dragon and starts over with the rest.</summary>
    private void GiveTrust(string dragonId, int points, RewardPayload given)
    {
        var trust = player.Game.TrustPoints.Find(trust => trust.DragonId == dragonId);
        if (trust == null)
        {
            player.Game.TrustPoints.Add(trust = new TrustPointsData { DragonId = dragonId });
        }

        trust.Points += points;
        var required = player.Content.Dragons.GetDragonById(dragonId)?.RequiredTrust ?? 0;
        var wasComplete = required > 0 && trust.Points >= required;
        for (; wasComplete && trust.Points >= required; trust.Points -= required)
        {
            given.PlayerDragonsGiven.Add(GiveDragon(dragonId));
        }

        given.NoteTrust(dragonId, trust.Points, wasComplete);
    }

    private DragonData FindKind(string? guid) => player.Content.Dragons.GetDragonByEntityGuid(guid) ?? player.Content.Dragons.GetDragonByGuid(guid)
        ?? throw new InvalidDataException($"A reward gives the dragon {guid}, which the content doesn't have.");

    private void GiveDragons(DragonData kind, int count, RewardPayload given)
    {
        for (; count > 0; count--)
        {
            given.PlayerDragonsGiven.Add(GiveDragon(kind.Id!));
        }
    }

    /// <summary>Gives a young dragon of a kind.</summary>
    public PlayerDragonData GiveDragon(string kind, int level = 1, int tier = FirstTier)
    {
        var dragon = new PlayerDragonData { Uid = Guid.NewGuid().ToString(), Id = kind, Level = level, Tier = tier, AbilityRank = 1 };
        player.Game.Dragons.Add(dragon);
        if (!player.Game.OwnedDragons.Contains(kind))
        {
            player.Game.OwnedDragons.Add(kind);
        }
        else if (player.Content.Dragons.GetDragonById(kind)?.Species.CanBeTrained() == true)
        {
            player.State.HasHadDouble = true;
        }

        return dragon;
    }
}
