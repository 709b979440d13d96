using Kelvar.Battle;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A dragon that waits while one that brings clearly less fights in a place that it could take.</summary>
public sealed record Exchange(int Place, PlayerDragonData Member, PlayerDragonData Better)
{
    /// <summary>For less, nobody needs to part with a dragon that he likes, unless he is raising the other one, who may have been promised a place.</summary>
    private const float ClearlyMore = 1.1f;

    /// <summary>Where the colour stays, all that changes is the power, and whoever sees the higher number wait would wonder why nobody tells him.</summary>
    private const float MoreOfSameColor = 1.05f;

    /// <summary>A better colour makes up for a little less power. Whoever lacked more fell early, and his team won no more often for him.</summary>
    private const float LeastPower = 0.9f;

    /// <summary>A team that does well needs no other colours, but whoever has a dragon that is so much stronger may not have noticed.</summary>
    private const float ObviouslyMore = 1.25f;

    private static LocalSaveFile SaveFile => ApplicationFacade.GetResource<LocalSaveFile>();

    public string Text => Better.Id == Member.Id
        ? Localization.Format("way_to_grow_twin", WayToGrow.Name(Better))
        : Localization.Format("way_to_grow_exchange", WayToGrow.Name(Better), WayToGrow.Name(Member));

    /// <returns>The team as it is then.</returns>
    internal List<PlayerDragonData?> MakeIn(List<PlayerDragonData?> team) => team.ConvertAll(member => member == Member ? Better : member);

    /// <summary>The one that brings the most, as far as power and colours tell.</summary>
    internal static Exchange? Find(
        List<PlayerDragonData?> team, TeamRestrictionData? restriction, EnemyColors? enemies, IEnumerable<PlayerDragonData>? others = null, float leastPower = LeastPower) =>
        FindAll(team, restriction, enemies, others, leastPower).FirstOrDefault();

    /// <summary>
    /// One for each place, if there is any. First come those that bring a missing colour, and then what brings the most. No colour is lost for it, for its gems
    /// would lie on the board and do nothing.
    /// </summary>
    /// <param name="team">By place.</param>
    /// <param name="enemies">None where they aren't known.</param>
    /// <param name="others">Who could join. All that the player has, where nobody is named.</param>
    /// <param name="leastPower">What one of another colour needs, of that of the member whose place it would be.</param>
    internal static IEnumerable<Exchange> FindAll(
        List<PlayerDragonData?> team, TeamRestrictionData? restriction, EnemyColors? enemies, IEnumerable<PlayerDragonData>? others = null, float leastPower = LeastPower)
    {
        // Hundreds may wait, and only those that bring enough are looked at closely.
        var waiting = (others ?? ApplicationFacade.GetModel<PlayerModel>().Dragons.TrainableDragons).Except(team).Select(static dragon => (Dragon: dragon!, Power: dragon!.GetPowerRating())).ToList();
        var raised = Protege.Find()?.Uid;
        return team.Index()
            .Where(static place => place.Item is { IsGuest: false })
            .Select(place => new Exchange(place.Index, place.Item!, FindBest(place.Item!, restriction.GetSlot(place.Index))))
            .Where(static exchange => exchange.Better != exchange.Member)
            .OrderByDescending(exchange => (
                !team.Exists(member => member?.Data!.ClassType == exchange.Better.Data!.ClassType),
                Judge(exchange.Better, exchange.Member) - Judge(exchange.Member, exchange.Member)));

        PlayerDragonData FindBest(PlayerDragonData member, TeamRestrictionSlotData slot)
        {
            var (color, others) = (member.Data!.ClassType, GetOthers(member));
            var (own, least) = (Judge(member, member), member.GetPowerRating() * leastPower);
            var keepsColor = !others.Exists(other => other?.Data!.ClassType == color);
            var worth = BattleUtil.ClassToElementReference.Keys
                .Where(other => !keepsColor || other == color)
                .ToDictionary(static other => other, other => BattleTeamSelection.GetWorth(other, others, enemies));
            var candidates = waiting
                .Where(other => other.Power >= (other.Dragon.Data!.ClassType == color ? 0 : least)
                    && other.Power * worth.GetValueOrDefault(other.Dragon.Data!.ClassType) > own * GetLeastGain(other.Dragon, color))
                .Select(static other => other.Dragon);
            return BattleTeamSelection.FindBest(candidates.Prepend(member), slot, others, enemies) ?? member;
        }

        float GetLeastGain(PlayerDragonData dragon, DragonClass color) =>
            dragon.Uid == raised ? 1
            : dragon.Data!.ClassType == color ? MoreOfSameColor
            : ClearlyMore;

        float Judge(PlayerDragonData dragon, PlayerDragonData member) => dragon.GetPowerRating() * BattleTeamSelection.GetWorth(dragon.Data!.ClassType, GetOthers(member), enemies);

        List<PlayerDragonData?> GetOthers(PlayerDragonData member) => team.ConvertAll(other => other == member ? null : other);
    }

    /// <summary>
    /// One that is worth a word though the team does well. Whoever has left such a dragon at home wants his team as it is, and hears only of another that is
    /// as much stronger again.
    /// </summary>
    /// <param name="team">By place.</param>
    internal static Exchange? FindObvious(List<PlayerDragonData?> team, TeamRestrictionData? restriction, EnemyColors? enemies)
    {
        var dragons = ApplicationFacade.GetModel<PlayerModel>().Dragons;
        var declined = dragons.TrainableDragons.FirstOrDefault(static dragon => dragon.Uid == SaveFile.LeftAtHome);
        var least = declined == null || team.Contains(declined) ? 0 : declined.GetPowerRating() * ObviouslyMore;
        return Find(team, restriction, enemies, dragons.TrainableDragons.Where(dragon => dragon.GetPowerRating() >= least), ObviouslyMore);
    }

    /// <summary>The player has read of that dragon, and fights without it.</summary>
    internal static void Decline(PlayerDragonData better)
    {
        SaveFile.LeftAtHome = better.Uid;
        SaveFile.Save();
    }

    /// <summary>Whom a full team misses least when the player wants somebody else in it: one whose colour stays, and of those the weakest.</summary>
    /// <param name="team">By place.</param>
    /// <param name="enemies">None where they aren't known.</param>
    internal static PlayerDragonData? FindLeastMissed(List<PlayerDragonData?> team, PlayerDragonData newcomer, TeamRestrictionData? restriction, EnemyColors? enemies)
    {
        return team
            .Where((member, place) => member is { IsGuest: false } && restriction.GetSlot(place).Admits(newcomer.Data!))
            .OfType<PlayerDragonData>()
            .OrderByDescending(KeepsColor)
            .ThenBy(member => member.GetPowerRating() * (enemies?.GetWorth(member.Data!.ClassType) ?? 1))
            .FirstOrDefault();

        // A weak newcomer is no reason to part with the strongest of his colour.
        bool KeepsColor(PlayerDragonData member) =>
            team.Exists(other => other != member && other?.Data!.ClassType == member.Data!.ClassType)
            || (newcomer.Data!.ClassType == member.Data!.ClassType && newcomer.GetPowerRating() >= member.GetPowerRating() * LeastPower);
    }
}
