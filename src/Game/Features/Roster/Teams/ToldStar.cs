using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// A star that the player was told of before a battle. The advice stays until he has given it or no longer can: if it went with that battle, he would
/// think that he had done it.
/// </summary>
/// <param name="Tier">What the dragon had then.</param>
public sealed record ToldStar(string Uid, int Tier)
{
    private static LocalSaveFile SaveFile => ApplicationFacade.GetResource<LocalSaveFile>();

    /// <param name="way">What he reads now. None where he reads nothing.</param>
    internal static void Remember(WayToGrow? way)
    {
        if (way?.Dragon is { } dragon && GrowthMeans.HasStarFor(dragon) && new ToldStar(dragon.Uid, dragon.Tier) is var told && SaveFile.ToldStar != told)
        {
            SaveFile.ToldStar = told;
            SaveFile.Save();
        }
    }

    /// <param name="team">By place.</param>
    internal static WayToGrow? Find(List<PlayerDragonData?> team, TeamRestrictionData? restriction)
    {
        if (SaveFile.ToldStar is not var (uid, tier)
            || ApplicationFacade.GetModel<PlayerModel>().Dragons.PlayerDragons.GetValueOrDefault(uid) is not { BusySpot: null } dragon
            || dragon.Tier != tier || !GrowthMeans.HasStarFor(dragon))
        {
            return null;
        }

        return team.Contains(dragon) ? WayToGrow.To(dragon, RankUpInfo.Train(dragon))
            : Newcomer.FindAll(team, restriction, enemies: null, new()).Any(newcomer => newcomer.Dragon == dragon) ? WayToGrow.ToJoin(dragon, RankUpInfo.Train(dragon))
            : null;
    }
}
