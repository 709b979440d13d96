using Kelvar.Data;
using Zodireru.Mvc;
using static Kelvar.DragonBreeding;

namespace Kelvar;

/// <summary>The parents that the game proposes for a kind that the player wishes for.</summary>
public static class BreedingProposal
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// Of the pairs that could breed at once, the one with the best chance; among equals the cheaper, then the quicker one. Some cost thirty times
    /// as much as others that are hardly worse, so those that the player has the fish for come first.
    /// </summary>
    public static DragonBreeding For(DragonData kind)
    {
        var breeding = DragonUtils.GetBreeding(kind);
        return breeding.Status == BreedingStatus.BothAdult ? FindBest(breeding, FindPairs(kind)) ?? breeding : breeding;
    }

    /// <summary>The same for who wasn't asked for: parents can't fight for a while, and nobody is talked into breaking up a team. None if it would take that.</summary>
    public static DragonBreeding? ForSparingTeams(DragonData kind) =>
        FindBest(new(BreedingStatus.BothAdult, kind), FindPairs(kind).Where(static pair => !pair.First.IsInTeam && !pair.Second.IsInTeam));

    /// <summary>Also of parents that first have to be trained or to wait for a greater house, which the player pays for.</summary>
    /// <returns>In percent; 0 while a parent is missing.</returns>
    public static float GetChance(DragonBreeding breeding) =>
        breeding is { Result: { } kind, Dragon1.Data: { } first, Dragon2.Data: { } second }
        && BreedingPair.Of(DatabaseManager.Content, first, second) is { } odds
            ? GetChance(kind, odds)
            : 0;

    private static DragonBreeding? FindBest(DragonBreeding breeding, IEnumerable<(PlayerDragonData First, PlayerDragonData Second, BreedingPair Odds)> pairs) =>
        breeding.Result is not { } kind || BreedingCandidates.Breedery is not { } breedery ? null
            : pairs
                .OrderByDescending(static pair => pair.Odds.Cost <= Player.GetResourceAmount(ResourceType.Fish))
                .ThenByDescending(pair => GetChance(kind, pair.Odds))
                .ThenBy(static pair => pair.Odds.Cost)
                .ThenBy(pair => pair.Odds.GetSeconds(breedery))
                .ThenBy(static pair => pair.First.IsInTeam || pair.Second.IsInTeam)
                .ThenBy(static pair => pair.First.GetPowerRating() + pair.Second.GetPowerRating())
                .Select(pair => breeding with { Dragon1 = pair.First, Dragon2 = pair.Second })
                .FirstOrDefault();

    /// <summary>Of several dragons of a kind it takes those that fight least.</summary>
    private static IEnumerable<(PlayerDragonData First, PlayerDragonData Second, BreedingPair Odds)> FindPairs(DragonData kind)
    {
        var parents = Player.Dragons.AllDragons
            .Where(static dragon => Player.DragonCanBeBred(dragon) && BreedingCandidates.DragonCanBeBred(dragon, out _))
            .OrderBy(static dragon => dragon.IsInTeam)
            .ThenBy(static dragon => dragon.GetPowerRating())
            .ToLookup(static dragon => dragon.Id);
        foreach (var pair in BreedingDatabase.Get().GetParentsPairs(kind.Id!) ?? [])
        {
            var first = parents[pair.Dominant.Id!].FirstOrDefault();
            if (first != null && parents[pair.Recessive.Id!].FirstOrDefault(dragon => dragon != first) is { } second
                && BreedingPair.Of(DatabaseManager.Content, pair.Dominant, pair.Recessive) is { } odds)
            {
                yield return (first, second, odds);
            }
        }
    }

    private static float GetChance(DragonData kind, BreedingPair pair) =>
        OffspringOdds.Of(pair, ApplicationFacade.GetModel<BreedingModel>()).Where(odds => odds.Kind == kind).Sum(static odds => odds.Total);
}
