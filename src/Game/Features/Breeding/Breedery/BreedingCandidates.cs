using System.Diagnostics.CodeAnalysis;
using Kelvar.Data;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using static Kelvar.SortDragons;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>Who is offered as a parent, and in which order.</summary>
public static class BreedingCandidates
{
    private static readonly Dictionary<SortStrategy, CompositeSort<GameDragonData>> DragonSortings = new()
    {
        [SortStrategy.Power] = new([OwnedSort, PowerHighToLowSort, TierSort, RarityHighToLowSort, SpeciesSort]),
        [SortStrategy.Class] = new([OwnedSort, ClassSort, RarityHighToLowSort, SpeciesSort, TierSort, PowerHighToLowSort]),
        [SortStrategy.RarityHighToLow] = new([OwnedSort, RarityHighToLowSort, TierSort, SpeciesSort]),
    };

    public static IReadOnlyCollection<SortStrategy> AllowedSortings => DragonSortings.Keys;

    /// <summary>What the player's breedery can do; none while it is locked.</summary>
    public static Breedery? Breedery =>
        BuildingDatabase.Get().Get<BreederyBuildingData>(BuildingType.Breedery, BuildingUtil.GetLevel(BuildingType.Breedery))?.Breedery;

    /// <summary>
    /// Once a dragon is chosen, it and its possible partners, also those that the player doesn't have. Who can't breed now, if only for want of a partner, comes last, after the babies, and those after whom a team would miss.
    /// </summary>
    public static List<GameDragonData> Find(PlayerDragonData? selected, SortStrategy strategy)
    {
        var (content, isLesson) = (DatabaseManager.Content, ApplicationFacade.GetModel<TutorialsModel>().IsInBreedingTutorial());
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var owned = player.Dragons.TrainableDragons;
        var entries = owned.Select(static dragon => (GameDragonData)dragon);
        if (selected != null)
        {
            var kinds = owned.Where(dragon => dragon != selected).Select(static dragon => dragon.Id).ToHashSet();
            entries = entries.Concat(content.Dragons.AllDragons.Where(kind => !kinds.Contains(kind.Id!)).Select(static kind => (GameDragonData)kind))
                .Where(entry => entry.PlayerDragon == selected || BreedingPair.Of(content, selected.Data!, entry.Dragon!) != null);
        }

        return [.. entries.Where(entry => BreedingPair.CanBeParent(content, entry.Dragon!))
            .OrderBy(entry => selected == null || entry.PlayerDragon != selected)
            .ThenBy(entry => !DragonCanBeBred(entry.PlayerDragon, out _) || (selected == null && !HasPartner(entry.PlayerDragon)))
            .ThenBy(entry => !player.DragonCanBeBred(entry))
            .ThenBy(entry => entry.PlayerDragon?.IsInTeam == true && !isLesson)
            .ThenBy(static entry => entry, Comparer<GameDragonData>.Create(DragonSortings[strategy].Sort))];
    }

    /// <summary>Whether another of the player's dragons suits it, and can breed as well.</summary>
    public static bool HasPartner(PlayerDragonData dragon) => ApplicationFacade.GetModel<PlayerModel>().Dragons.TrainableDragons
        .Any(other => other != dragon && DragonCanBeBred(other, out _) && BreedingPair.Of(DatabaseManager.Content, dragon.Data!, other.Data!) != null);

    /// <param name="message">Why not, as the player reads it.</param>
    public static bool DragonCanBeBred([NotNullWhen(true)] PlayerDragonData? dragon, out string message)
    {
        message = dragon?.Data is not { } kind ? GetLocalizedValue("breed_notif_no_dragon")
            : kind.Rarity <= Breedery?.BestBreedLevel ? ""
            : GetRequiredLevelText(kind.Rarity);
        return message.Length == 0 && dragon != null;
    }

    public static string GetRequiredLevelText(DragonRarity rarity) =>
        Numbers.Fill(GetLocalizedValue("breed_notif_required_level"), BuildingDatabase.Get().GetBreederyLevelForRarity(rarity));
}
