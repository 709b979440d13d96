/*
 * Compares rewards that stand in an order of effort or price, and reports those that give less
 * than an easier one. LaddersIn turns chests, milestones, ranks, seasons and book families into
 * one form, and Check sorts each ladder and compares its steps. FindStrangers goes through the
 * same ladders for a trust reward that names another dragon than the rest. FindGaps looks at rune
 * chests alone and compares amounts of one resource. Check joins the three results, which are
 * worked out while the caller enumerates them.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Whoever collects more, comes further or ranks higher gets more.</summary>
public sealed class LadderRule : Rule
{
    /// <summary>
    /// A chest with 20 between two with 100 and 90 is reported, since 20 * 3 = 60 is below 90. With
    /// 30 it passes, because 90 isn't below 90.
    /// </summary>
    private const int MostTimesBeside = 3;
    /// <summary>
    /// Counts pairs of reward and dragon. With two different dragons nobody could tell which is the
    /// stranger. Of three, A, A and B, the usual one has 2 = 3 - 1, so B is reported. A, A, B and B
    /// pass, as do three of A.
    /// </summary>
    private const int FewestAlike = 3;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        var worth = new Worth(content);
        // Ladders that aren't sold compare each step with the next one, sold ones with every
        // dearer one, and equal efforts are skipped. A resource that the next step lacks counts as
        // 0. The cast to a nullable type lets FirstOrDefault return null for "nothing lost"
        // instead of the enum's zero value. A sold step counts if it gives more of nothing: 80
        // gold and 5 keys after 100 and 5 is reported, 80 and 6 isn't. Otherwise its worth in hard
        // cash must be lower, and a price that is null makes that comparison false.
        var found =
            from ladder in LaddersIn(content)
            let steps = ladder.Steps.OrderBy(static step => step.Effort).ToList()
            from pair in steps.SelectMany((before, at) => steps.Skip(at + 1).Take(ladder.IsSold ? steps.Count : 1).Select(next => (Before: before, Next: next)))
            where pair.Before.Effort < pair.Next.Effort
            let given = (Before: content.Rewards.GetCertainResources(content.Rewards.GetEntity(pair.Before.Reward)), Next: content.Rewards.GetCertainResources(content.Rewards.GetEntity(pair.Next.Reward)))
            let lost = given.Before.Where(part => given.Next.GetValueOrDefault(part.Key) < part.Value).Select(static part => (ResourceType?)part.Key).FirstOrDefault()
            where lost is not null && (ladder.IsSold
                ? given.Next.All(part => given.Before.GetValueOrDefault(part.Key) >= part.Value)
                : worth.PriceOf(pair.Next.Reward, Currency.HardCash)?.Amount < worth.PriceOf(pair.Before.Reward, Currency.HardCash)?.Amount)
            select (Entry: ladder.Entry ?? ChestOf(pair.Next.Reward, content), pair.Next.Reward, Reason: $"\"{pair.Next.Reward}\" {(ladder.IsSold ? "costs more" : "is harder to get")} than \"{pair.Before.Reward}\", and gives less {lost}. Check {(ladder.IsSold ? "costs and contents" : "what both hold")}.");
        // A dear chest may lose against several cheaper ones. One report for each entry and reward
        // is kept, the first found.
        return found.DistinctBy(static mistake => (mistake.Entry, mistake.Reward)).Select(static mistake => ((Entity?)mistake.Entry, mistake.Reason)).Concat(FindGaps(content)).Concat(FindStrangers(content));
    }

    /// <summary>A step that earns the trust of another dragon than all others of its ladder.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindStrangers(GameContent content) =>
        from ladder in LaddersIn(content)
        where !ladder.IsSold
        let earned = (
            from reward in ladder.Steps.Select(static step => step.Reward).Distinct()
            from trust in content.Rewards.GetOutcomes(content.Rewards.GetEntity(reward)).Select(static outcome => RewardsDatabase.GetTrustReward(outcome)?.DragonId).OfType<string>().Distinct()
            select (Reward: reward, Dragon: trust)).ToList()
        where earned.Count >= FewestAlike
        let usual = earned.CountBy(static trust => trust.Dragon).MaxBy(static dragon => dragon.Value)
        where usual.Value == earned.Count - 1
        let stranger = earned.Find(trust => trust.Dragon != usual.Key)
        select (content.Rewards.GetEntity(stranger.Reward), $"\"{stranger.Reward}\" earns the trust of {stranger.Dragon}, and all steps beside it that of {usual.Key}. Check who is meant.");

    /// <summary>A chest that holds far less of something than the next cheaper and the next dearer one with it.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindGaps(GameContent content)
    {
        // Sorting by cost before grouping keeps each group in order of price, which the search for
        // neighbours below relies on. A group holds just the chests that give its resource for
        // certain.
        var chests =
            from chest in All<DirectChestData>(content.DirectChests)
            where chest.Component.CostResourceType == ResourceType.Rune
            from part in content.Rewards.GetCertainResources(content.Rewards.GetEntity(chest.Component.Rewards))
            orderby chest.Component.DefaultCost
            group (chest.Component.Rewards, Amount: part.Value) by part.Key;
        // The cheapest and the dearest chest have one neighbour and are left out. Five chests give
        // the places 1 to 3. Math.Max keeps the count from going negative, on which Range would
        // throw.
        return
            from alike in chests.Select(static alike => (alike.Key, Chests: alike.ToList()))
            from at in Enumerable.Range(1, Math.Max(alike.Chests.Count - 2, 0))
            let beside = Math.Min(alike.Chests[at - 1].Amount, alike.Chests[at + 1].Amount)
            let chest = alike.Chests[at]
            where chest.Amount * MostTimesBeside < beside
            select (content.Rewards.GetEntity(chest.Rewards), $"It gives {chest.Amount} {alike.Key}, and both the next cheaper and the next dearer chest {beside} or more. Check the amount.");
    }

    /// <summary>
    /// Gives ladders without an entry of their own something to point at. It takes the first chest
    /// with this reward, or null if no direct chest has it.
    /// </summary>
    private static Entity? ChestOf(string? reward, GameContent content) => content.DirectChests.GetAllEntities().FirstOrDefault(chest => chest.GetComponent<DirectChestData>()?.Rewards == reward);

    /// <summary>Of what is sold one thing may hold something quite different from the next, so only that counts which has less of everything.</summary>
    private static IEnumerable<(Entity? Entry, bool IsSold, IEnumerable<(int Effort, string? Reward)> Steps)> LaddersIn(GameContent content)
    {
        yield return (null, false, (content.Options.AlphaConfig?.ChestConfigs ?? []).Select(static chest => (chest.RequiredKeys, chest.RewardGuid)));
        yield return (null, false, (content.Options.MissionsConfig?.ChestConfigs ?? []).Select(static chest => (chest.RequiredKeys, chest.RewardGuid)));
        // The VIP rewards form a ladder of their own over the same keys, so they aren't compared
        // with the ordinary ones.
        yield return (null, false, (content.Options.MissionsConfig?.ChestConfigs ?? []).Select(static chest => (chest.RequiredKeys, chest.VipRewardGuid)));
        yield return (null, true, All<DirectChestData>(content.DirectChests).Where(static chest => chest.Component.CostResourceType == ResourceType.Rune).Select(static chest => (chest.Component.DefaultCost, chest.Component.Rewards)));
        foreach (var (entry, meter) in All<DraftMeterData>(content.Drafts))
        {
            yield return (entry, false, (meter.Milestones ?? []).Select(static step => (step.PointRequired, step.RewardId)));
        }

        foreach (var (entry, road) in All<PathOfGloryData>(content.Arena))
        {
            // A lower rank is harder to reach, so its sign is turned: rank 10 becomes -10 and rank
            // 1 becomes -1, which sorts last as the greatest effort.
            yield return (entry, false, (road.LeaderboardData ?? []).Select(static place => (-place.Rank, place.RewardGuid)));
            // The number behind the standing serves as effort, so the enum's values must rise with
            // the standing.
            yield return (entry, false, (road.SeasonRewardData ?? []).Select(static season => ((int)season.Standing, season.RewardGuid)));
        }

        foreach (var (entry, section) in All<BookSectionData>(content.Book))
        {
            foreach (var family in section.Families ?? [])
            {
                // Each family is a ladder by itself, and dragon counts of different families are
                // never compared.
                yield return (entry, false, (family.Rewards ?? []).Select(static reward => (reward.DragonCount, reward.Reward)));
            }
        }
    }
}
