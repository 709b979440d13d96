using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has of a kind of dragon, where it can be had, and what the player's own dragons can do.</summary>
public static class DragonPlayerUtils
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    extension(DragonUtils)
    {
        public static CardState GetCardState(DragonData? kind) =>
            kind is not { InRelease: true } ? CardState.Undiscovered : Player.Dragons.IsOwned(kind.Id!) ? CardState.Owned : CardState.ParentsKnown;

        public static Availability GetAvailability(DragonData kind) =>
            When(kind.IsVip, Availability.Vip)
            | When(kind is { IsUnique: false, IsElite: false } && BreedingDatabase.Get().GetParentsPairs(kind.Id!) != null, Availability.Breedery)
            | When(ApplicationFacade.GetModel<ShopModel>().CanGetDragonInDraft(kind), Availability.Draft)
            | When(SlotsDatabase.Get().CanGetDragon(kind.Id!), Availability.Hatchery)
            | When(DragonUtils.IsArenaDragon(kind), Availability.ArenaShop)
            | When(DragonUtils.IsGuildDragon(kind), Availability.AlphaChest)
            | When(DragonUtils.IsMapDragon(kind), Availability.Map);

        /// <summary>What one more of a kind is good for that the player has already. None where it is the first, of no use, or where the player doesn't know yet that dragons can nest.</summary>
        /// <param name="arrived">How many of those that the player has are the new ones.</param>
        public static string? TellUseOfOneMore(DragonData kind, int arrived = 0)
        {
            var isNeeded = Player.Dragons.NeedsOthers(kind.Id!, coming: arrived > 0 ? 0 : 1);
            return Player.Dragons.CountOwnedDragonOfSpecies(kind.Id!) <= arrived || !kind.Species.CanBeTrained() ? null
                : isNeeded ? Localization.Get("rewards_needed_note")
                : !kind.IsTooGoodToTeach() || !BreedingPair.CanBeParent(DatabaseManager.Content, kind) ? Localization.Get("rewards_known_note")
                : BreedingCandidates.Breedery is not { } house ? null
                : Localization.Get(kind.Rarity <= house.BestBreedLevel ? "rewards_twin_note" : "rewards_twin_later_note");
        }

        /// <summary>Two dragons that can breed the kind right now. Spares the teams, and then the better trained dragons.</summary>
        public static void GetDragonsForBreeding(DragonData kind, out PlayerDragonData? dragon1, out PlayerDragonData? dragon2)
        {
            (dragon1, dragon2) = (null, null);
            var eligible = EligibleParents();
            foreach (var pair in BreedingDatabase.Get().GetParentsPairs(kind.Id!) ?? [])
            {
                if (eligible.Find(dragon => dragon.Id == pair.Dominant.Id) is not { } first
                    || eligible.Find(dragon => dragon.Id == pair.Recessive.Id && dragon.Uid != first.Uid) is not { } second)
                {
                    continue;
                }

                if (dragon1 == null || dragon2 == null
                    || (dragon1.IsInTeam && dragon2.IsInTeam && !first.IsInTeam && !second.IsInTeam)
                    || (first.Tier <= dragon1.Tier && second.Tier <= dragon2.Tier))
                {
                    (dragon1, dragon2) = (first, second);
                }
            }
        }

        public static bool IsBreedable(DragonData kind)
        {
            DragonUtils.GetDragonsForBreeding(kind, out var first, out var second);
            return first != null && second != null;
        }

        public static List<PlayerDragonData> GetTrainableDragons() => [.. Player.Dragons.AllDragons.Where(static dragon => dragon.IsReadyToTrain)];

        public static bool CanPlayerAffordTrain(PlayerDragonData dragon) =>
            Player.Dragons.GetAllCopiesCount(dragon) >= dragon.GetDragonCopyTrainingRequirement(dragon.NextTier)
            && dragon.GetResourceTrainingRequirement(dragon.NextTier).All(static cost => Player.GetResourceAmount(cost.Key) >= cost.Value);

        public static int GetPowerRatingFromTeam(IEnumerable<PlayerDragonData?> team) => team.Sum(static dragon => dragon?.GetPowerRating() ?? 0);

        /// <summary>Whether any of its dragons is released.</summary>
        public static bool IsVisible(BookFamily family) =>
            (family.Dragons ?? []).Exists(static guid => DragonDatabase.Get().GetDragonByEntityGuid(guid) is { InRelease: true });
    }

    extension(PlayerDragonData dragon)
    {
        /// <summary>Whether it fights in one of the teams, or in the battle that is being prepared.</summary>
        public bool IsInTeam => Player.GetTeams().Exists(team => team.ContainsDragon(dragon.Uid)) || ComingBattle.HasMember(dragon);

        /// <summary>Whether it defends in the arena.</summary>
        public bool IsInDefenseTeam => Player.ArenaData.Private?.DefensiveTeam.Exists(defender => defender.Uid == dragon.Uid) == true;
    }

    private static Availability When(bool holds, Availability source) => holds ? source : Availability.None;

    private static List<PlayerDragonData> EligibleParents()
    {
        if (!Player.BuildingsState.GetBuildingUnlocked(BuildingType.Breedery))
        {
            return [];
        }

        var least = OrvaneConfig.LoadedConfig?.BreedingConfig?.MinBreedRarity;
        var most = BuildingDatabase.Get().GetBuildingByLevel<BreederyBuildingData>(BuildingUtil.GetLevel(BuildingType.Breedery))?.Breedery?.BestBreedLevel;
        return [.. Player.Dragons.AllDragons.Where(dragon => Player.DragonCanBeBred(dragon) && dragon.Data?.Rarity >= least && dragon.Data?.Rarity <= most)];
    }
}
