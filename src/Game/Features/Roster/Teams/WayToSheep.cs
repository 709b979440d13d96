using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where the player wins the next sheep, without which his dragons gain no levels.</summary>
public static class WayToSheep
{
    /// <param name="isMapBarred">No battle of the map can be won before he has more.</param>
    public static WayToGrow? Find(bool isMapBarred = false)
    {
        var map = ApplicationFacade.GetModel<ExplorationModelV2>();
        map.GetRegionProgress(out var behind, out _);
        var battle = map.FindNextBattleWith(static reward => RewardsDatabase.GetSheepReward(reward) != null);
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        if ((isMapBarred || battle != behind + 1) && ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests) && quests.FindLineWithSheep() is { Id: { } id } line)
        {
            return new(Localization.Format("way_to_sheep_quest", quests.GetQuestTitle(line)), "popup_goto_quests", () => TieredQuestView.TryOpenAt(id));
        }

        return battle == null || isMapBarred ? null : new(Localization.Format("way_to_sheep_battle", battle), "popup_goto_exploration", MissionDestinations.GoToExploration);
    }
}
