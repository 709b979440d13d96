/*
 * Works out which colour a chest, quest, challenge reward or draw stands for, and compares it with
 * the colours that its reward can really give. Check first gathers these promises as queries of
 * the same shape, entry, colour and reward, so that one query can test them together. ColoursIn
 * turns a reward into colours by way of the dragon classes in Classes. Further queries compare
 * backgrounds of draws, dragons within a set of battles and the names of battles, and FindHopeless
 * looks at challenges that ask for a colour.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What is shown in one colour gives dragons and scales of that colour only.</summary>
public sealed class ColourRule : Rule
{
    /// <summary>Of the dragons in a set of battles, to call one of them a stranger.</summary>
    private const int FewestAlike = 5;

    /// <summary>
    /// From the colour to its class, as "blue" to Defender. Classes without a colour are left out,
    /// and two classes with the same colour would make ToDictionary throw when the type is first
    /// used.
    /// </summary>
    private static readonly Dictionary<string, DragonClass> Classes =
        Enum.GetValues<DragonClass>().Where(static type => DragonColour.Of(type).Palette.Length > 0).ToDictionary(static type => DragonColour.Of(type).Palette);

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        // A chest's type ends with the first letter of its colour, and a quest's begins with the whole word.
        var chests =
            from chest in All<DirectChestData>(content.DirectChests)
            from colour in Classes.Keys
            where $"{chest.Component.ChestType}" == $"Scale{char.ToUpperInvariant(colour[0])}"
            select (chest.Entry, Colour: colour, Reward: chest.Component.Rewards);
        // For "blue" the type must be "blueScale" in upper or lower case. The bonuses and the
        // foreign battles below find their colour through these quests.
        var quests =
            from quest in All<TieredQuestEconomyData>(content.TieredQuests)
            from colour in Classes.Keys
            where $"{quest.Component.QuestRewardType}".Equals($"{colour}Scale", StringComparison.OrdinalIgnoreCase)
            select (quest.Entry, Colour: colour, Reward: quest.Component.RewardId);
        // A battle names its quest by the name of the entry, and takes its colour from there.
        // Battles without a reward for the challenge promise nothing and are left out.
        var bonuses =
            from line in All<TieredQuestData>(content.TieredQuests)
            from tier in line.Component.QuestTierInfoList ?? []
            from battle in tier.TieredQuestCompletionInfoList ?? []
            from quest in quests
            where quest.Entry.Name == battle.TieredQuestEconomyId && battle.ChallengeRewardId is not null
            select (line.Entry, quest.Colour, Reward: battle.ChallengeRewardId);
        // A draw has no colour of its own to read, so the one that more than half of its finds
        // have is taken. Of five, three are enough, as 5 / 2 is 2; of four, two are not, and the
        // draw is passed over.
        var draws =
            from draw in Fields.Within(content.Shop.GetGacha()).OfType<Gacha>()
            where draw.Type == GachaType.Color
            let colours = ColoursIn(draw.Rewards, content).ToList()
            where colours.Count > 0
            let main = colours.CountBy(static colour => colour).MaxBy(static colour => colour.Value)
            where main.Value > colours.Count / 2
            select (Entry: content.Shop.GetEntity(content.Shop.GetGacha()!)!, Colour: main.Key, Reward: draw.Rewards, Draw: draw);
        // Within one background the first draw sets the colour, and the last that differs is told.
        // If none differs, LastOrDefault gives an empty tuple, which the test for the entry sorts
        // out.
        var painted =
            from alike in draws.GroupBy(static draw => draw.Draw.BackgroundColor)
            let other = alike.LastOrDefault(draw => draw.Colour != alike.First().Colour)
            where other.Entry is not null
            select ((Entity?)other.Entry, $"The draws {alike.First().Draw.Id} and {other.Draw.Id} are {alike.First().Colour} and {other.Colour}, and both lie on the colour \"{alike.Key}\". Check their backgroundColor.");
        // A dragon who fights in several battles of the set counts once. Of five dragons, four
        // must share a class for the fifth to be told; with two strangers nothing is said.
        var strangers =
            from set in All<TieredQuestBattleData>(content.TieredQuests)
            let dragons = (set.Component.BattleDataList ?? []).SelectMany(static battle => (battle.Enemies ?? []).Concat(battle.Bosses ?? [])).Select(enemy => content.Dragons.GetDragonById(enemy.EnemyGuid)).OfType<DragonData>().DistinctBy(static dragon => dragon.Id).ToList()
            where dragons.Count >= FewestAlike
            let main = dragons.CountBy(static dragon => dragon.ClassType).MaxBy(static colour => colour.Value)
            where main.Value == dragons.Count - 1
            let stranger = dragons.Find(dragon => dragon.ClassType != main.Key)
            select ((Entity?)set.Entry, $"All of its dragons are {DragonColour.Of(main.Key).Palette} but {stranger.Id}, who is {DragonColour.Of(stranger.ClassType).Palette}. Check its enemies and leaders.");
        // Distinct drops promises that are the same in entry, colour and reward, and Take(1) keeps
        // it to one reason for each of the rest, however many other colours the reward gives.
        var mixed =
            from promise in chests.Concat(quests).Concat(bonuses).Concat(draws.Select(static draw => (draw.Entry, draw.Colour, draw.Reward))).Distinct()
            from other in ColoursIn(promise.Reward, content).Where(colour => colour != promise.Colour).Take(1)
            select ((Entity?)promise.Entry, $"It is {promise.Colour}, and \"{content.Rewards.GetEntity(promise.Reward)?.Name}\" gives something {other} too. Check what is in there.");
        // Only names that begin with a colour and a space can be judged. In a blue quest, battles
        // whose id begins with "red " are told.
        var foreign =
            from line in All<TieredQuestData>(content.TieredQuests)
            from tier in line.Component.QuestTierInfoList ?? []
            from battle in tier.TieredQuestCompletionInfoList ?? []
            from quest in quests
            where quest.Entry.Name == battle.TieredQuestEconomyId
            from colour in Classes.Keys
            where colour != quest.Colour && battle.TieredQuestBattleId?.StartsWith($"{colour} ", StringComparison.Ordinal) == true
            select ((Entity?)line.Entry, $"The tier {tier.TierId} gives {quest.Colour} scales, and its battles are \"{battle.TieredQuestBattleId}\". Check its battles.");
        return mixed.Concat(painted).Concat(strangers).Concat(foreign).Concat(FindHopeless(content));
    }

    /// <summary>Challenges that ask for dragons whom all enemies of the battle are strong against.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindHopeless(GameContent content) =>
        from line in All<TieredQuestData>(content.TieredQuests)
        from tier in line.Component.QuestTierInfoList ?? []
        from battle in tier.TieredQuestCompletionInfoList ?? []
        let challenge = All<ChallengeData>(content.TieredQuests).Select(static challenge => challenge.Component).FirstOrDefault(challenge => battle.ChallengeId is not null && challenge.Id == battle.ChallengeId)
        where challenge?.ChallengeArgumentType == ChallengeArgumentType.Color && Classes.ContainsKey(challenge.ArgumentParameter ?? "")
        let asked = BattleUtil.ClassToElementReference[Classes[challenge.ArgumentParameter!]]
        let enemies = (content.TieredQuests.GetTieredQuestBattleById(battle.TieredQuestBattleId)?.BattleDataList ?? []).SelectMany(static battle => battle.Enemies ?? []).Select(enemy => content.Dragons.GetDragonById(enemy.EnemyGuid)).OfType<DragonData>().ToList()
        where enemies.Count > 0 && enemies.TrueForAll(enemy => BattleUtil.SpecializationStrengths[BattleUtil.ClassToElementReference[enemy.ClassType]] == asked && BattleUtil.SpecializationStrengths[asked] != BattleUtil.ClassToElementReference[enemy.ClassType])
        select ((Entity?)line.Entry, $"A challenge of the tier {tier.TierId} asks for {challenge.ArgumentParameter} dragons, and all enemies there are strong against them. Check \"{challenge.Id}\".");

    /// <summary>
    /// Gives a colour once for each outcome that has it, and the repeats matter: the draws above
    /// count them to find their main colour. A scale belongs to a class if the name of the resource
    /// contains the name of the class, so one with Savage in it is red. Outcomes with neither a
    /// dragon nor a scale give nothing.
    /// </summary>
    private static IEnumerable<string> ColoursIn(string? reward, GameContent content) =>
        from outcome in content.Rewards.GetOutcomes(content.Rewards.GetEntity(reward))
        let dragon = content.Dragons.GetDragonByEntityGuid(RewardsDatabase.GetDragonReward(outcome)?.DragonGuid)
        let scale = RewardsDatabase.GetResourceReward(outcome)?.ResourceType
        from colour in Classes
        where dragon?.ClassType == colour.Value || (scale?.IsScale() == true && $"{scale}".Contains($"{colour.Value}"))
        select colour.Key;
}
