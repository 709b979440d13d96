using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Each league has one step on the trophy road, and one reward at the end of a season.</summary>
public sealed class ArenaRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) =>
        from road in All<PathOfGloryData>(content.Arena)
        from list in new[] { road.Component.StandingData?.Select(static step => step.Standing), road.Component.SeasonRewardData?.Select(static reward => reward.Standing) }
        from league in (list ?? []).CountBy(static standing => standing)
        where league.Value > 1 && league.Key != ArenaStanding.None
        select ((Entity?)road.Entry, $"The league {league.Key} stands there twice, so another is missing. Check both.");
}
