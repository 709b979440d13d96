using Kelvar.Battle;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A dragon that waits while a clearly weaker one fights in a place that it could take.</summary>
public sealed record Exchange(int Place, PlayerDragonData Member, PlayerDragonData Better)
{
    /// <summary>For less, nobody needs to part with a dragon that he likes.</summary>
    private const float ClearlyStronger = 1.1f;

    public string Text => Better.Id == Member.Id
        ? Localization.Format("way_to_grow_twin", WayToGrow.Name(Better))
        : Localization.Format("way_to_grow_exchange", WayToGrow.Name(Better), WayToGrow.Name(Member));

    /// <summary>The one that brings the most. No colour is lost for it.</summary>
    /// <param name="team">By place.</param>
    /// <param name="enemies">None where they aren't known.</param>
    internal static Exchange? Find(List<PlayerDragonData?> team, TeamRestrictionData? restriction, EnemyColors? enemies)
    {
        // Hundreds may wait, and only those that are strong enough are looked at closely.
        var waiting = ApplicationFacade.GetModel<PlayerModel>().Dragons.TrainableDragons.Except(team).Select(static dragon => (Dragon: dragon!, Power: dragon!.GetPowerRating())).ToList();
        return team.Index()
            .Where(static place => place.Item is { IsGuest: false })
            .Select(place => new Exchange(place.Index, place.Item!, FindBest(place.Item!, restriction.GetSlot(place.Index))))
            .Where(static exchange => exchange.Better != exchange.Member)
            .MaxBy(static exchange => exchange.Better.GetPowerRating() - exchange.Member.GetPowerRating());

        PlayerDragonData FindBest(PlayerDragonData member, TeamRestrictionSlotData slot)
        {
            var enough = member.GetPowerRating() * ClearlyStronger;
            var isOnlyOfItsColor = !team.Exists(other => other != member && other?.Data!.ClassType == member.Data!.ClassType);
            var candidates = waiting
                .Where(other => other.Power > enough && (!isOnlyOfItsColor || other.Dragon.Data!.ClassType == member.Data!.ClassType))
                .Select(static other => other.Dragon)
                .Prepend(member);
            return BattleTeamSelection.FindBest(candidates, slot, team.ConvertAll(other => other == member ? null : other), enemies) ?? member;
        }
    }
}
