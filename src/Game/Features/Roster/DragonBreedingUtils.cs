/*
 * Works out how the player could breed a kind of dragon with those he owns, and orders the
 * families of a book section. GetBreeding fills the kind's parent pairs with owned dragons, splits
 * them into pure and mixed, has FindBestPair rank each group by the status that Judge gives, and
 * then chooses between the two winners. Nothing is kept between calls: player and databases are
 * read anew.
 */
using Kelvar.Data;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using static Kelvar.DragonBreeding;
using Parents = (Kelvar.PlayerDragonData? First, Kelvar.PlayerDragonData? Second);

namespace Kelvar;

/// <summary>The questions about the book's dragons that take the player's state or language to answer.</summary>
public static class DragonBreedingUtils
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    extension(DragonUtils)
    {
        // Sorts by the titles in the current language, so the order can change with it. Without
        // Families the result is empty.
        public static IEnumerable<BookFamily> GetSortedBookFamilies(BookSectionData section) => section is { AlphabeticalSorting: true, Families: { } families }
            ? families.OrderBy(family => LocalizationManager.GetLocalizedValue(family.TitleId ?? ""))
            : section.Families ?? [];

        /// <summary>The best way to a kind with the dragons that the player has. Parents of its own species go before others.</summary>
        public static DragonBreeding GetBreeding(DragonData? kind)
        {
            if (kind != null && !Player.BuildingsState.GetBuildingUnlocked(BuildingType.Breedery))
            {
                return new DragonBreeding(BreedingStatus.BreederyLocked, kind);
            }

            // A null kind skips the check for the breedery and ends here, as do unique kinds and
            // those without pairs.
            if (kind is not { IsUnique: false } || BreedingDatabase.Get().GetParentsPairs(kind.Id!) is not { Count: > 0 } pairs)
            {
                return new DragonBreeding(BreedingStatus.NotBreedable, kind);
            }

            // A lookup keeps the order of its source within each group, so the first dragon under
            // an id has the highest tier.
            var dragons = Player.Dragons.AllDragons.OrderByDescending(dragon => dragon.Tier).ToLookup(dragon => dragon.Id);
            // A missing parent matches no species, so a half-filled pair counts as mixed even if
            // the one present is of the kind's own species.
            var byPurity = pairs.Select(pair => FindParents(pair, dragons))
                .Where(parents => parents != (null, null))
                .ToLookup(parents => parents.First?.Data?.Species == kind.Species && parents.Second?.Data?.Species == kind.Species);
            DragonBreeding[] best = [DragonUtils.FindBestPair(kind, byPurity[true]), DragonUtils.FindBestPair(kind, byPurity[false])];
            // Readiness goes before purity: a mixed BothAdult beats a pure AdultBaby, while of two
            // BothAdult the pure one wins.
            return Array.Find(best, way => way.Status == BreedingStatus.BothAdult)
                ?? Array.Find(best, way => IsGreen(way.Status))
                ?? (best[0].Status == BreedingStatus.BothMissing ? best[1] : best[0]);
        }

        /// <summary>The pair that lacks least; of equals the one with the rarer parent.</summary>
        public static DragonBreeding FindBestPair(DragonData kind, IEnumerable<Parents> pairs) =>
            pairs.Select(parents => DragonUtils.GetBreeding(kind, parents)).MinBy(way => (way.Status, -(int)RarityOf(way.Dragon1)))
            ?? new DragonBreeding(BreedingStatus.BothMissing, kind);

        // A lone parent becomes the first dragon whichever place it filled, and its rarity isn't
        // held against the breedery.
        public static DragonBreeding GetBreeding(DragonData kind, Parents parents) => parents switch
        {
            ({ } first, { } second) => Judge(kind, first, second),
            _ when (parents.First ?? parents.Second) is { } only =>
                new(Player.DragonCanBeBred(only) ? BreedingStatus.AdultMissing : BreedingStatus.BabyMissing, kind, only),
            _ => new(BreedingStatus.BothMissing, kind),
        };
    }

    private static Parents FindParents(ParentPair pair, ILookup<string, PlayerDragonData> dragons)
    {
        // A pair may name the same id twice. With one such dragon owned, the second place stays
        // null, as none can mate with itself.
        var first = dragons[pair.Dominant.Id!].FirstOrDefault();
        return (first, dragons[pair.Recessive.Id!].FirstOrDefault(dragon => dragon != first));
    }

    /// <summary>
    /// Limits of the breedery come before age. Otherwise the first dragon is the adult, or the
    /// rarer of two, and FindBestPair breaks ties by its rarity.
    /// </summary>
    private static DragonBreeding Judge(DragonData kind, PlayerDragonData first, PlayerDragonData second) =>
        (Player.DragonCanBeBred(first), Player.DragonCanBeBred(second)) switch
        {
            _ when IsTooLowAndLocked(first) || IsTooLowAndLocked(second) => new(BreedingStatus.BreederyTooLowLocked, kind, first, second),
            _ when !FitsBreedery(first) || !FitsBreedery(second) => new(BreedingStatus.BreederyTooLow, kind, first, second),
            (true, true) when RarityOf(first) > RarityOf(second) => new(BreedingStatus.BothAdult, kind, first, second),
            (true, true) => new(BreedingStatus.BothAdult, kind, second, first),
            (true, false) => new(BreedingStatus.AdultBaby, kind, first, second),
            (false, true) => new(BreedingStatus.AdultBaby, kind, second, first),
            (false, false) => new(BreedingStatus.BothBaby, kind, first, second),
        };

    /// <summary>
    /// Without data for the building the comparison with null is false, so the dragon doesn't fit.
    /// </summary>
    private static bool FitsBreedery(PlayerDragonData parent) =>
        BuildingDatabase.Get().GetBuildingByLevel<BreederyBuildingData>(BuildingUtil.GetLevel(BuildingType.Breedery))?.Breedery?.BestBreedLevel
        >= RarityOf(parent);

    private static bool IsTooLowAndLocked(PlayerDragonData parent) =>
        Player.GetCurrentLevel() < BuildingDatabase.Get().GetBreederyLevelForRarity(RarityOf(parent));

    private static DragonRarity RarityOf(PlayerDragonData? dragon) => dragon?.Data?.Rarity ?? DragonRarity.Common;
}
