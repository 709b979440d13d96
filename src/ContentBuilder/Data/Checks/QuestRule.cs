/*
 * Checks the tiered quests against the rewards, dragons, buildings and options they refer to, and
 * yields a reason with the entry to mend, or with null when the options are at fault. Check chains
 * independent passes: some follow the references of a single line from tier to battle to economy
 * and reward, others group tiers of several lines and compare each with the middle value of its
 * group. The small lookups LevelOf, EconomyOf and GivenBy let a tier stand for its first battle.
 * GetStandingLines supplies the lines named in the options, both to test those names and to find
 * what can be won repeatedly.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Quest lines can be played through without a membership, and whatever training takes can be won again and again.</summary>
public sealed class QuestRule : Rule
{
    /// <summary>
    /// Days are numbered from 1 to this in the options, with 1 for Sunday.
    /// </summary>
    private const int DaysOfWeek = 7;

    /// <summary>Between quests of one difficulty.</summary>
    private const int MostLevels = 12;

    /// <summary>Of what quests of one difficulty give.</summary>
    private const int MostTimesGiven = 4;
    /// <summary>
    /// Smaller groups are left out, as they have no real middle: of two amounts, the one at Count /
    /// 2 is simply the larger.
    /// </summary>
    private const int FewestAlike = 3;

    /// <summary>
    /// The passes share no state, so their order decides only the order of the messages. Each runs
    /// when the caller's enumeration reaches it.
    /// </summary>
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) => CheckLines(content).Concat(CheckLevels(content)).Concat(CompareGifts(content)).Concat(FindTurnedBack(content)).Concat(CheckSources(content)).Concat(FindOtherFriends(content)).Concat(CheckDays(content));

    /// <summary>A quest line wins one dragon, bit by bit.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindOtherFriends(GameContent content) =>
        from line in All<TieredQuestData>(content.TieredQuests)
        let friends = (
            from tier in line.Component.QuestTierInfoList ?? []
            from battle in tier.TieredQuestCompletionInfoList ?? []
            from outcome in content.Rewards.GetOutcomes(content.Rewards.GetEntity(content.TieredQuests.GetTieredQuestEconomyById(battle.TieredQuestEconomyId)?.RewardId))
            let friend = RewardsDatabase.GetTrustReward(outcome)?.DragonId
            where friend is not null
            select (Tier: tier.TierId, Dragon: friend)).ToList()
        where friends.Count > 0
        let main = friends.CountBy(static friend => friend.Dragon).MaxBy(static friend => friend.Value).Key
        from other in friends.Where(friend => friend.Dragon != main).DistinctBy(static friend => friend.Tier)
        select ((Entity?)line.Entry, $"The tier {other.Tier} earns the trust of {other.Dragon}, and all others that of {main}. Check its reward.");

    /// <summary>
    /// Goes from the names in the options over challenges and economies to the tiers of each line.
    /// Findings about the options carry null as their entry, since no single entry is to blame.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> CheckLines(GameContent content)
    {
        // A name that is missing and stands in both lists of the options is reported for each of
        // them, as GetStandingLines keeps duplicates.
        foreach (var id in GetStandingLines(content).Where(id => content.TieredQuests.GetTieredQuestById(id) is null))
        {
            yield return (null, $"The options name the quest line \"{id}\", which does not exist. Check its name.");
        }

        foreach (var (entry, challenge) in All<ChallengeData>(content.TieredQuests).Where(challenge => !challenge.Component.IsKnown(content.Dragons)))
        {
            yield return (entry, $"There is no {challenge.ChallengeArgumentType} \"{challenge.ArgumentParameter}\" to bring along. Check its name.");
        }

        // More dragons than a team holds could never be brought along, so the challenge could not
        // be met. Exactly TeamSize passes.
        foreach (var (entry, challenge) in All<ChallengeData>(content.TieredQuests).Where(static challenge => challenge.Component.Amount > PlayerTeamData.TeamSize))
        {
            yield return (entry, $"It asks for {challenge.Amount} dragons, and a team has {PlayerTeamData.TeamSize}. Ask for fewer.");
        }

        // Those of the lines are told with their tiers.
        var ofLines = content.TieredQuests.GetTable<TieredQuestData>().SelectMany(static line => line.QuestTierInfoList ?? []).SelectMany(static tier => tier.TieredQuestCompletionInfoList ?? [])
            .Select(static battle => battle.TieredQuestEconomyId).ToHashSet();
        // The set holds the economy ids that battles refer to, and is compared with entry names.
        // Economies found in it are left to the Check of their battle, so that the same mismatch
        // isn't told twice, once with the economy and once with the line.
        foreach (var (entry, economy) in All<TieredQuestEconomyData>(content.TieredQuests).Where(economy => !ofLines.Contains(economy.Entry.Name) && !IsTrue(economy.Component, content)))
        {
            yield return (entry, $"It shows {economy.QuestRewardType}, but its reward doesn't hold any. Check both.");
        }

        // This is null when any part of the energy options is missing. The comparison below is
        // then false for each economy, and no cost is reported.
        var energy = content.Options.EnergyConfig?.EnergyConfigForType?.GetValueOrDefault(ResourceType.PuzzleEnergy)?.BaseMaxValue;
        foreach (var (entry, economy) in All<TieredQuestEconomyData>(content.TieredQuests).Where(economy => economy.Component.EnergyCost > energy))
        {
            yield return (entry, $"A battle takes {economy.EnergyCost} energy, and a new player holds {energy}. Check the cost.");
        }

        // Only lines of type Resources must be named in the options. Being named as the line of a
        // day is enough, since the set joins both lists.
        var standing = GetStandingLines(content).ToHashSet();
        foreach (var (entry, _) in All<TieredQuestData>(content.TieredQuests).Where(line => line.Component.QuestType == TieredQuestType.Resources && !standing.Contains(line.Entry.Name)))
        {
            yield return (entry, "Nobody can play these quests. Add their name to the tieredQuestResourceQuestIdList of the options.");
        }

        foreach (var (entry, line) in All<TieredQuestData>(content.TieredQuests))
        {
            var tiers = line.QuestTierInfoList ?? [];
            // NoDifficulty may occur in several tiers of one line, while any other difficulty may
            // occur once. A difficulty that is repeated yields one message, however many tiers
            // have it.
            foreach (var (difficulty, _) in tiers.CountBy(static tier => tier.Difficulty).Where(static tier => tier.Value > 1 && tier.Key != TieredQuestBattleDifficulty.NoDifficulty))
            {
                yield return (entry, $"Two of its tiers are {difficulty}. Check their difficulty and battles.");
            }

            // Zipping the list with itself, shifted by one, gives each tier with its successor: A,
            // B, C become A with B and B with C. This relies on tiers being listed from easy to
            // hard. A line with fewer than two tiers gives no pairs.
            foreach (var (easier, harder) in tiers.Zip(tiers.Skip(1)))
            {
                // Equal costs pass. If either economy is missing, the comparison with null is
                // false, so inside the block both are known to exist.
                if (EconomyOf(harder, content)?.EnergyCost < EconomyOf(easier, content)?.EnergyCost)
                {
                    yield return (entry, $"The tier {harder.TierId} takes {EconomyOf(harder, content)!.EnergyCost} energy, and the easier one before it {EconomyOf(easier, content)!.EnergyCost}. Check both.");
                }

                // With something better it may give less of the rest.
                var (before, given) = (GivenBy(easier, content), GivenBy(harder, content));
                // A smaller amount counts only if the harder tier gives no resource that the
                // easier one lacks. After 10 Fish and 5 Egg, 8 Fish alone is reported, but 8 Fish
                // with 1 Rune is not. A resource that the harder tier drops entirely isn't
                // reported here, as only what it gives is walked through.
                foreach (var (resource, amount) in given.Where(one => one.Value < before.GetValueOrDefault(one.Key) && given.Keys.All(before.ContainsKey)))
                {
                    yield return (entry, $"The tier {harder.TierId} gives {amount} {resource}, and the easier one before it {before[resource]}. Check both.");
                }
            }

            // Looks for bonuses that don't fit what the tier shows, in lines of type Resources
            // only. What is shown comes from the economy of the first battle, while the bonus of
            // each battle is examined. Where that economy is missing, Covers isn't called and the
            // comparison with false fails, so nothing is reported.
            var strange =
                from tier in line.QuestType == TieredQuestType.Resources ? tiers : []
                let shown = EconomyOf(tier, content)?.QuestRewardType
                from battle in tier.TieredQuestCompletionInfoList ?? []
                where !string.IsNullOrEmpty(battle.ChallengeRewardId)
                from part in content.Rewards.SplitFlattenReward([battle.ChallengeRewardId!]).Resources.Keys
                where shown?.Covers(part) == false
                select (tier.TierId, Shown: shown, Part: part);
            foreach (var (tier, shown, part) in strange)
            {
                yield return (entry, $"The tier \"{tier}\" is about {shown}, and gives {part} for its challenge. Check the bonus.");
            }

            foreach (var tier in tiers)
            {
                // The list must exist, begin with a battle that isn't IsVip, and have no such
                // battle after the first IsVip one. Open, open, member passes; open, member, open
                // is reported, and so is an empty or missing list. The second test runs only once
                // the pattern has matched, so battles is set there.
                if (tier.TieredQuestCompletionInfoList is not [{ IsVip: false }, ..] battles || battles.SkipWhile(battle => !battle.IsVip).Any(battle => !battle.IsVip))
                {
                    yield return (entry, $"The tier \"{tier.TierId}\" must begin with battles for everybody, and have those for members last.");
                }

                // Battles of one tier often share a battle set or an economy and then yield the
                // same text, which Distinct reduces to one message. It runs for each tier, also
                // for one whose order was just reported, hence the fallback for a missing list.
                foreach (var reason in (tier.TieredQuestCompletionInfoList ?? []).SelectMany(battle => Check(tier, battle, content)).Distinct())
                {
                    yield return (entry, reason);
                }
            }
        }
    }

    /// <summary>One battle set may be the model of many others, so each pair of levels is told once, with the first that has it.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindTurnedBack(GameContent content) => (
        from line in content.TieredQuests.GetTable<TieredQuestData>()
        let tiers = line.QuestTierInfoList ?? []
        from pair in tiers.Zip(tiers.Skip(1), static (easier, harder) => (Easier: easier, Harder: harder))
        let levels = (Easier: LevelOf(pair.Easier, content), Harder: LevelOf(pair.Harder, content))
        where levels.Harder < levels.Easier
        group pair by levels into alike
        let set = All<TieredQuestBattleData>(content.TieredQuests).First(set => LevelOf(set.Component) == alike.Key.Easier)
        select ((Entity?)set.Entry, $"Its enemies are of level {alike.Key.Easier}, and those of the harder battles \"{alike.First().Harder.TieredQuestCompletionInfoList![0].TieredQuestBattleId}\" of level {alike.Key.Harder}. Check both levels."));

    /// <summary>Lines of one kind are about as hard in each of their difficulties.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> CheckLevels(GameContent content) =>
        from line in content.TieredQuests.GetTable<TieredQuestData>()
        from tier in line.QuestTierInfoList ?? []
        where tier.Difficulty != TieredQuestBattleDifficulty.NoDifficulty && LevelOf(tier, content) > 0
        group (Battles: tier.TieredQuestCompletionInfoList![0].TieredQuestBattleId, Level: LevelOf(tier, content)) by (line.QuestType, tier.Difficulty) into alike
        where alike.Key.QuestType != TieredQuestType.Event
        let usual = alike.Select(static tier => tier.Level).Order().ElementAt(alike.Count() / 2)
        from tier in alike
        where Math.Abs(tier.Level - usual) > MostLevels
        select (content.TieredQuests.GetEntityByName(tier.Battles!), $"Its enemies are of level {tier.Level}, and those of other quests that are {alike.Key.Difficulty} of level {usual}. Check the level.");

    /// <summary>Lines of one kind give about as much in each of their difficulties, each of its own colour, and so do their challenges.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> CompareGifts(GameContent content) =>
        from line in All<TieredQuestData>(content.TieredQuests)
        where line.Component.QuestType != TieredQuestType.Event
        from tier in line.Component.QuestTierInfoList ?? []
        let bonuses = (tier.TieredQuestCompletionInfoList ?? []).Select(static battle => battle.ChallengeRewardId).OfType<string>().Where(static reward => reward.Length > 0)
        from gift in bonuses.Select(static bonus => (IsBonus: true, Reward: bonus)).Append((IsBonus: false, Reward: EconomyOf(tier, content)?.RewardId ?? ""))
        where gift.Reward.Length > 0
        from part in content.Rewards.SplitFlattenReward([gift.Reward]).Resources
        where line.Component.QuestType != TieredQuestType.Resources || EconomyOf(tier, content)?.QuestRewardType.Covers(part.Key) != true
        group (line.Entry, tier.TierId, Resource: part.Key, Amount: part.Value) by (line.Component.QuestType, tier.Difficulty, gift.IsBonus, Resource: DragonColour.Without(part.Key)) into alike
        where alike.Count() >= FewestAlike
        let usual = alike.Select(static gift => gift.Amount).Order().ElementAt(alike.Count() / 2)
        from gift in alike
        where gift.Amount > MostTimesGiven * usual || gift.Amount * MostTimesGiven < usual
        select ((Entity?)gift.Entry, $"The tier {gift.TierId} gives {gift.Amount} {gift.Resource}{(alike.Key.IsBonus ? " for its challenge" : "")}, and those of other quests that are {alike.Key.Difficulty} {usual}. Check the amount.");

    /// <summary>
    /// Takes the battle set of the tier's first battle and hands it to the overload below, which
    /// gives the highest level among the enemies of the first fight in it. A missing link on the
    /// way gives 0, which stands for an unknown level and which CheckLevels leaves out.
    /// </summary>
    private static int LevelOf(TieredQuestTierInfo tier, GameContent content) => LevelOf(content.TieredQuests.GetTieredQuestBattleById(tier.TieredQuestCompletionInfoList?.FirstOrDefault()?.TieredQuestBattleId));

    /// <summary>That of its first battle, which is for the weakest players.</summary>
    private static int LevelOf(TieredQuestBattleData? set) => set?.BattleDataList?.FirstOrDefault()?.Enemies?.Select(static enemy => enemy.Level).DefaultIfEmpty().Max() ?? 0;

    /// <summary>That of its first battle.</summary>
    private static TieredQuestEconomyData? EconomyOf(TieredQuestTierInfo tier, GameContent content) =>
        content.TieredQuests.GetTieredQuestEconomyById(tier.TieredQuestCompletionInfoList?.FirstOrDefault()?.TieredQuestEconomyId);

    /// <summary>Each day of the week has one line, and announces what that gives.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> CheckDays(GameContent content)
    {
        // Missing options become an empty list, so the passes below need no test for null.
        var days = content.Options.QuestConfig?.TieredQuestDayInfoList ?? [];
        // Each day needs exactly one line, so a day without any is reported as well as one with
        // several: day 3 twice and day 4 never gives two messages. If no days are listed at all,
        // the range is empty and nothing is reported.
        foreach (var day in Enumerable.Range(1, days.Count == 0 ? 0 : DaysOfWeek).Where(day => days.Count(info => info.DayOfTheWeek == day) != 1))
        {
            yield return (null, $"options: The day {day} of the week, counted from Sunday, has {days.Count(info => info.DayOfTheWeek == day)} lines in QuestConfig.TieredQuestDayInfoList. Give it one.");
        }

        // Compares the two lists in the options that announce a reward for the same day. Find
        // takes the first entry of that day, and days that only QuestDayInfos has are skipped, as
        // there is nothing to compare them with.
        foreach (var other in content.Options.QuestConfig?.QuestDayInfos ?? [])
        {
            if (days.Find(day => day.DayOfTheWeek == other.DayOfTheWeek) is { } own && own.RewardType != other.RewardType)
            {
                yield return (null, $"options: On day {other.DayOfTheWeek} the questDayInfos announce \"{other.RewardType}\", and the tieredQuestDayInfoList {own.RewardType}. Write the same in both.");
            }
        }

        foreach (var day in days)
        {
            // The first battle of the first tier speaks for the whole line. When the line, its
            // tiers or the economy can't be found, the day is passed over here; CheckLines reports
            // a line that doesn't exist.
            if (content.TieredQuests.GetTieredQuestById(day.QuestId)?.QuestTierInfoList?.FirstOrDefault() is { } tier && EconomyOf(tier, content)?.QuestRewardType is { } given && given != day.RewardType)
            {
                yield return (null, $"options: The day of {day.QuestId} announces {day.RewardType}, and its battles {given}. Check the rewardType.");
            }
        }
    }

    /// <summary>
    /// Totals by resource what the economy of the tier's first battle gives, without challenge
    /// bonuses. An empty map stands for no reward, and CheckLines then finds nothing to compare: an
    /// easier tier without resources can't contain those of the harder one.
    /// </summary>
    private static IReadOnlyDictionary<ResourceType, int> GivenBy(TieredQuestTierInfo tier, GameContent content) =>
        EconomyOf(tier, content)?.RewardId is { } reward
            ? content.Rewards.SplitFlattenReward([reward]).Resources
            : new Dictionary<ResourceType, int>();

    /// <summary>
    /// Checks one battle against its tier. It names the tier but not the battle's position, which
    /// lets the caller drop repeated messages.
    /// </summary>
    private static IEnumerable<string> Check(TieredQuestTierInfo tier, TieredQuestCompletionInfo battle, GameContent content)
    {
        // A tier of NoDifficulty accepts battles of any difficulty. An unknown battle set is
        // skipped, as there is no difficulty to compare.
        if (content.TieredQuests.GetTieredQuestBattleById(battle.TieredQuestBattleId) is { } battles
            && tier.Difficulty != TieredQuestBattleDifficulty.NoDifficulty && battles.Difficulty != tier.Difficulty)
        {
            yield return $"The tier {tier.TierId} is {tier.Difficulty}, but its battles \"{battles.Id}\" are {battles.Difficulty}. Check both.";
        }

        // Applies the same test as CheckLines does to economies outside the lines, but reports it
        // with the tier, where the player sees the reward.
        if (content.TieredQuests.GetTieredQuestEconomyById(battle.TieredQuestEconomyId) is { } economy && !IsTrue(economy, content))
        {
            yield return $"The tier {tier.TierId} shows {economy.QuestRewardType}, but its reward doesn't hold any. Check both.";
        }
    }

    /// <summary>Whether the reward holds the resource that stands for it on the screen, if it is one.</summary>
    private static bool IsTrue(TieredQuestEconomyData economy, GameContent content) =>
        !Enum.GetValues<ResourceType>().Any(resource => economy.QuestRewardType.Covers(resource))
        || content.Rewards.GetEntity(economy.RewardId) is not { } reward
        || ResourcesIn(content, reward).Any(resource => economy.QuestRewardType.Covers(resource));

    /// <summary>What the map gives is given once, and what costs money or comes with an event is not there for everybody.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> CheckSources(GameContent content)
    {
        // Counts only battles open to everybody in lines that the options name. It takes the
        // reward of the economy and not the ChallengeRewardId, so a resource that comes only as a
        // challenge bonus is no source.
        var fromQuests =
            from id in GetStandingLines(content)
            from tier in content.TieredQuests.GetTieredQuestById(id)?.QuestTierInfoList ?? []
            from battle in tier.TieredQuestCompletionInfoList ?? []
            where !battle.IsVip
            select content.TieredQuests.GetTieredQuestEconomyById(battle.TieredQuestEconomyId)?.RewardId;
        var fromLoot = content.Rewards.GetRareLootDropsTable()?.Entries?.Select(drop => drop.RewardId) ?? [];
        // Joins the resources of quests, loot drops and generators into one set for quick lookup.
        // Only the kind of resource is kept: the amount plays no part, so even a tiny yield counts
        // as a source.
        var sources = fromQuests.Concat(fromLoot).SelectMany(reward => ResourcesIn(content, content.Rewards.GetEntity(reward)))
            .Concat(All<GeneratorBuildingData>(content.Buildings).Select(building => building.Component.Generator?.ResourceType ?? ResourceType.Invalid))
            .ToHashSet();

        // Lists what each trainable dragon needs for each tier from 1 to MaxTier and no source
        // gives. Math.Max is needed because Enumerable.Range throws on a negative count; with 0
        // the dragon simply adds nothing. Requirements of 0 are ignored.
        var needs =
            from dragon in All<DragonData>(content.Dragons)
            where dragon.Component.Species.CanBeTrained()
            from tier in Enumerable.Range(1, Math.Max(dragon.Component.MaxTier, 0))
            from need in dragon.Component.GetResourceTrainingRequirement(tier)
            where need.Value > 0 && !sources.Contains(need.Key)
            select (dragon.Entry, Resource: need.Key, Tier: tier);
        // Tells each missing resource once, with the first dragon that needs it and the lowest of
        // its tiers, since tiers are walked upwards. Other dragons in need of the same resource
        // aren't named.
        return needs.DistinctBy(need => need.Resource)
            .Select(need => ((Entity?)need.Entry, $"Training to tier {need.Tier} takes {need.Resource}, which no quest, loot or building gives. Let one of them give it."));
    }

    /// <summary>
    /// Joins the lines listed for resources with those of the days of the week. Missing options
    /// count as empty lists. An id may occur twice, so callers that need each one once make a set
    /// of it.
    /// </summary>
    private static IEnumerable<string?> GetStandingLines(GameContent content) =>
        [.. content.Options.QuestConfig?.TieredQuestResourceQuestIdList ?? [], .. content.Options.QuestConfig?.TieredQuestDayInfoList?.Select(day => day.QuestId) ?? []];

    /// <summary>
    /// Keeps those outcomes that carry a ResourceRewardData and drops others, such as trust in a
    /// dragon. A resource can come up repeatedly, which doesn't matter to the callers: one asks
    /// whether any fits, the other builds a set.
    /// </summary>
    private static IEnumerable<ResourceType> ResourcesIn(GameContent content, Entity? reward) =>
        content.Rewards.GetOutcomes(reward).Select(outcome => outcome.GetComponent<ResourceRewardData>()).OfType<ResourceRewardData>().Select(resource => resource.ResourceType);
}
