/*
 * Judges by the player's present state whether a mission is within his reach; MissionBoard hands
 * CanBeDone to its MissionSlots. A single switch matches the mission's type together with the
 * shape of its variables, and small helpers answer for buildings, guild, dragons and quests.
 * Nothing is changed or remembered, so each call follows the player's progress.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells whether a player has the means for a mission: the feature, the building or the dragons that it takes.</summary>
internal sealed class MissionChances(Player player)
{
    /// <summary>
    /// One entry for each dragon able to fight, so a kind may repeat, and whoever counts kinds must
    /// first make them distinct. The list is worked out anew at each use.
    /// </summary>
    private IEnumerable<DragonData> Fighters => player.Game.Dragons.Where(player.CanFight).Select(player.KindOf);

    private bool IsInAGuild => player.World.Guilds.Of(player.Account.Id) != null;

    /// <summary>
    /// Variables go by position: the amount is first, and the battle types, where a mission has
    /// them, are last. With an amount, a species and modes, the first arm takes the third entry. A
    /// mission whose list does not fit its arm's pattern falls through to the last arm and counts
    /// as possible, like the types not named here.
    /// </summary>
    public bool CanBeDone(ServerMissionData mission) => (mission.MissionType, mission.RawVariables) switch
    {
        (MissionType.BattleWin or MissionType.DragonDefeat or MissionType.DragonDefeatSpecies, [.., var modes]) => player.IsOpen(Feature.Quests) || IsOnMap(modes),
        (MissionType.EarnResourcesBattle, [_, var resource, var modes]) => IsOnMap(modes) || (player.IsOpen(Feature.Quests) && QuestsPayIn(resource)),
        (MissionType.BattleWinColor or MissionType.BattleWinTwoColors or MissionType.DragonColorAbility, var variables) => variables.Skip(1).All(HasColor),
        (MissionType.BattleRainbow, _) => Fighters.DistinctBy(kind => kind.ClassType).Count() >= PlayerTeamData.TeamSize,
        (MissionType.CompleteQuest, _) => player.IsOpen(Feature.Quests),
        (MissionType.DragonHatch or MissionType.DragonBabyHatchColor, _) => Has(BuildingType.Hatchery),
        (MissionType.DragonBreed, _) => Has(BuildingType.Breedery),
        (MissionType.DragonBreedTwo, [_, var first, var second]) => Has(BuildingType.Breedery) && HasPair(first, second),
        (MissionType.SpendToken, _) => player.Wallet[ResourceType.DragonTokenBasic] > 0
            || (player.Wallet[ResourceType.DragonTokenPremium] > 0 && player.PlayerLevel >= player.Content.Shop.GetGacha()?.Epic?.LevelLock),
        (MissionType.JoinGuild, _) => player.IsOpen(Feature.Guild) && !IsInAGuild && player.Game.GuildData is not { IsGuildVirgin: false },
        (MissionType.WorldAlphaDefeat or MissionType.WorldAlphaParticipate or MissionType.EarnAlphaKeys, _) => player.IsOpen(Feature.Guild_WorldAlpha) && IsInAGuild,
        (MissionType.BattleWinPvp or MissionType.EarnTrophies or MissionType.PvpShopBuyItem or MissionType.PvpWinStreak or MissionType.PvpRevenge
            or MissionType.PvpDefenseSetup, _) => player.IsOpen(Feature.Arena),
        _ => true,
    };

    /// <summary>
    /// Exploration is the one battle type that CanBeDone accepts without any feature being open, so
    /// a mission that includes it suits a player who has no quests yet.
    /// </summary>
    private static bool IsOnMap(string modes) => MissionUtils.GetBattleTypesFromFlags(int.Parse(modes, CultureInfo.InvariantCulture)).Contains(BattleType.Exploration);

    /// <summary>Each level brings a newcomer another kind of quests.</summary>
    private bool QuestsPayIn(string resource) => player.Quests.State.PaysIn(Enum.Parse<ResourceType>(resource), player.Content);

    /// <summary>
    /// A building missing from the levels counts as level 0, which means the player doesn't have
    /// it.
    /// </summary>
    private bool Has(BuildingType building) => player.Village.Buildings.BuildingsLevels.GetValueOrDefault(building) > 0;

    /// <summary>
    /// One fighter of the colour's class is enough. CanBeDone skips the amount and asks this for
    /// each colour left, so a mission of two colours needs both.
    /// </summary>
    private bool HasColor(string color) => Fighters.Any(kind => kind.ClassType == DragonUtils.GetDragonClassForColorString(color));

    private bool HasPair(string first, string second)
    {
        // Distinct spares trying the same kind again for each dragon of it. A lookup gives an
        // empty group for a species the player lacks, so the answer is then false and nothing
        // throws.
        var parents = Fighters.Distinct().ToLookup(kind => kind.Species.ToString());
        return parents[first].Any(one => parents[second].Any(other => BreedingPair.Of(player.Content, one, other) != null));
    }
}
