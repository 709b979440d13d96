using Kelvar.Battle;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A dragon that isn't in the team yet, and would do clearly more there than another once it has learned what the player can have it taught.</summary>
/// <param name="Grown">As it is then.</param>
/// <param name="Exchange">Whose place it takes.</param>
/// <param name="Left">What the player can still raise others with.</param>
internal sealed record Newcomer(PlayerDragonData Dragon, PlayerDragonData Grown, Exchange Exchange, GrowthMeans Left)
{
    /// <summary>Hundreds may wait, and those that can have the most stars become the strongest.</summary>
    private const int MostToLookAt = 10;

    /// <param name="enemies">None where they aren't known.</param>
    public static IEnumerable<Newcomer> FindAll(List<PlayerDragonData?> team, TeamRestrictionData? restriction, EnemyColors? enemies, GrowthMeans means)
    {
        var members = team.OfType<PlayerDragonData>().Select(static member => member.Uid).ToHashSet();
        return ApplicationFacade.GetModel<PlayerModel>().Dragons.TrainableDragons
            .Where(dragon => dragon.BusySpot == null && !members.Contains(dragon.Uid) && restriction.Admits(dragon.Data!))
            .OrderByDescending(static dragon => dragon.Data!.MaxTier)
            .ThenByDescending(static dragon => dragon.GetPowerRating())
            .Take(MostToLookAt)
            .Select(dragon => means.Raise(dragon, team) is var (grown, left) && Exchange.Find(team, restriction, enemies, [grown]) is { } exchange
                ? new Newcomer(dragon, grown, exchange, left)
                : null)
            .OfType<Newcomer>();
    }
}
