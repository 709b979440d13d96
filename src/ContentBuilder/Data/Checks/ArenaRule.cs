/*
 * Compares the leagues of the trophy road with each other, and the teams of bots with themselves.
 * Several checks sort the leagues and then look at neighbours, which relies on the values of
 * ArenaStanding rising from the lowest league to the highest. MedalsOfSeason gives the medals of a
 * season by league, both for comparing leagues and for comparing a season with the options.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Each league has one step on the trophy road, and one reward at the end of a season, which is no less than that of the league below.</summary>
public sealed class ArenaRule : Rule
{
    /// <summary>
    /// FindLavish takes the season of the lowest league as its measure, and compares it with the
    /// fields of the options whose names begin with "Medals". Such a field must hold an int, or the
    /// cast there throws.
    /// </summary>
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) => FindDoubled(content).Concat(FindExchanged(content)).Concat(FindFallen(content)).Concat(FindTwins(content)).Concat(FindLavish(content));

    /// <summary>
    /// Steps and season rewards are counted apart, so a league may stand once in each. None may
    /// occur more than once, and a missing list counts as empty.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindDoubled(GameContent content) =>
        from road in All<PathOfGloryData>(content.Arena)
        from list in new[] { road.Component.StandingData?.Select(static step => step.Standing), road.Component.SeasonRewardData?.Select(static reward => reward.Standing) }
        from league in (list ?? []).CountBy(static standing => standing)
        where league.Value > 1 && league.Key != ArenaStanding.None
        select ((Entity?)road.Entry, $"The league {league.Key} stands there twice, so another is missing. Check both.");

    /// <summary>
    /// Sorted by trophies, the leagues must rise too. If a higher league stands at 400 trophies and
    /// a lower one at 500, the pair is reported.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindExchanged(GameContent content) =>
        from road in All<PathOfGloryData>(content.Arena)
        let leagues = (road.Component.StandingData ?? []).Where(static step => step.Standing != ArenaStanding.None).OrderBy(static step => step.TrophyCount).ToList()
        from pair in leagues.Zip(leagues.Skip(1))
        where pair.Second.Standing < pair.First.Standing
        select ((Entity?)road.Entry, $"The road comes to {pair.First.Standing} with {pair.First.TrophyCount} trophies, and to {pair.Second.Standing} only with {pair.Second.TrophyCount}. Were they exchanged?");

    /// <summary>
    /// Equal medals pass, and just a fall is reported. A reward without medals counts as 0, while a
    /// league without a RewardGuid is left out, so its two neighbours are compared directly.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindFallen(GameContent content) =>
        from road in All<PathOfGloryData>(content.Arena)
        let leagues = MedalsOfSeason(road.Component, content)
        from pair in leagues.Zip(leagues.Skip(1))
        where pair.Second.Medals < pair.First.Medals
        select ((Entity?)road.Entry, $"A season in {pair.Second.Standing} earns {pair.Second.Medals} medals, and one in {pair.First.Standing} {pair.First.Medals}. Check both.");

    /// <summary>What one battle earns more of than a whole season.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindLavish(GameContent content) =>
        from road in All<PathOfGloryData>(content.Arena)
        from season in MedalsOfSeason(road.Component, content).Take(1)
        from config in Fields.Within(content.Options.ArenaConfig)
        from field in Fields.Of(config.GetType())
        where field.Name.StartsWith("Medals", StringComparison.Ordinal) && (int)field.GetValue(config)! > season.Medals
        select ((Entity?)null, $"options: {config.GetType().Name}.{field.Name} is {field.GetValue(config)}, and a whole season in {season.Standing} earns {season.Medals}. Check both.");

    /// <summary>From the lowest league on.</summary>
    private static List<(ArenaStanding Standing, int Medals)> MedalsOfSeason(PathOfGloryData road, GameContent content) =>
    [
        .. from reward in road.SeasonRewardData ?? []
           where reward.RewardGuid is not null
           orderby reward.Standing
           select (reward.Standing, content.Rewards.SplitFlattenReward([reward.RewardGuid!]).Resources.GetValueOrDefault(ResourceType.Medal)),
    ];

    /// <summary>
    /// Entries are counted by their own equality, so twins are those that are equal as a whole.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindTwins(GameContent content) =>
        from bot in All<BotArenaTeamData>(content.Arena)
        from dragon in (bot.Component.DragonInfo ?? []).CountBy(static dragon => dragon)
        where dragon.Value > 1
        select ((Entity?)bot.Entry, $"{dragon.Key} is in the team twice. Name another.");
}
