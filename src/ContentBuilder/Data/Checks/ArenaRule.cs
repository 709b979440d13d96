using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Each league has one step on the trophy road, and one reward at the end of a season, which is no less than that of the league below.</summary>
public sealed class ArenaRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) => FindDoubled(content).Concat(FindFallen(content)).Concat(FindTwins(content));

    private static IEnumerable<(Entity? Entry, string Reason)> FindDoubled(GameContent content) =>
        from road in All<PathOfGloryData>(content.Arena)
        from list in new[] { road.Component.StandingData?.Select(static step => step.Standing), road.Component.SeasonRewardData?.Select(static reward => reward.Standing) }
        from league in (list ?? []).CountBy(static standing => standing)
        where league.Value > 1 && league.Key != ArenaStanding.None
        select ((Entity?)road.Entry, $"The league {league.Key} stands there twice, so another is missing. Check both.");

    private static IEnumerable<(Entity? Entry, string Reason)> FindFallen(GameContent content) =>
        from road in All<PathOfGloryData>(content.Arena)
        let leagues = (road.Component.SeasonRewardData ?? []).Where(static reward => reward.RewardGuid != null).OrderBy(static reward => reward.Standing)
            .Select(reward => (reward.Standing, Medals: content.Rewards.SplitFlattenReward([reward.RewardGuid!]).Resources.GetValueOrDefault(ResourceType.Medal))).ToList()
        from pair in leagues.Zip(leagues.Skip(1))
        where pair.Second.Medals < pair.First.Medals
        select ((Entity?)road.Entry, $"A season in {pair.Second.Standing} earns {pair.Second.Medals} medals, and one in {pair.First.Standing} {pair.First.Medals}. Check both.");

    private static IEnumerable<(Entity? Entry, string Reason)> FindTwins(GameContent content) =>
        from bot in All<BotArenaTeamData>(content.Arena)
        from dragon in (bot.Component.DragonInfo ?? []).CountBy(static dragon => dragon)
        where dragon.Value > 1
        select ((Entity?)bot.Entry, $"{dragon.Key} is in the team twice.");
}
