/*
 * Turns rewards into entries and appends them to a list that the caller owns. A preview goes
 * through ExtractRewardsForChest and shows kinds only, a flattened reward goes through Describe
 * with its totals, and a payload that has been given goes through Stack, which merges it into
 * entries already there. In the first two ways, whatever has no entry becomes null and is filtered
 * out before it reaches the list.
 */
using Kelvar.Data;
using static Kelvar.RewardComponentBlock;

namespace Kelvar;

/// <content>Rewards as the entries of a list.</content>
public static partial class RewardUtil
{
    /// <summary>Adds an entry for each kind of thing that the rewards can give, without amounts.</summary>
    public static void SetupReward(List<BaseReward> entries, IEnumerable<string> rewardGuids, bool showProtection)
    {
        // The same lists serve all guids, so the trimming also spans them: when two rewards each
        // give a scale of one grade, only the later scale stays.
        var (resources, sheep, addDragon, addTrust) = (new List<ResourceType>(), new List<DragonRarity>(), false, false);
        foreach (var guid in rewardGuids)
        {
            ExtractRewardsForChest(guid, resources, sheep, ref addDragon, ref addTrust);
        }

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
                Stack(entries, new RandomDragonReward(1), _ => true);
            }
        }

        // Trust of all kinds goes into a single entry, so 2 and 3 make one of 5; a sum below 1
        // adds none.
        if (payload.RawTrustsGiven.Values.Sum() is >= 1 and var trust)
        {
            entries.Add(new TrustReward(trust));
        }
    }

    /// <summary>
    /// The caller cuts the total to a whole number first, so 2.7 arrives as 2.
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
            // The copy keeps its place and its runtime type: an entry of 3 that meets 1 becomes 4.
            entries[at] = entries[at] with { Amount = entries[at].Amount + entry.Amount };
        }
    }
}
