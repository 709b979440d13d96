using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where the player wins the next sheep, without which his dragons gain no levels.</summary>
public static class WayToSheep
{
    /// <summary>The text of a button that leads to the battles of the map.</summary>
    public const string MapKey = "popup_goto_exploration";

    /// <summary>The text of a button that leads to the quests.</summary>
    public const string QuestsKey = "popup_goto_quests";

    private static ExplorationModelV2 Map => ApplicationFacade.GetModel<ExplorationModelV2>();

    /// <summary>The next battle of the map, if it brings one, or else a quest. Whoever has just lost on the map needs the sheep before he goes on there.</summary>
    public static WayToGrow? Find()
    {
        var battle = FindBattle();
        return !Map.IsBarred && battle == Map.CountVictories() + 1 ? LeadTo(battle.Value) : FindQuest() ?? (Map.IsBarred || battle == null ? null : LeadTo(battle.Value));
    }

    /// <summary>Also one that is out of reach for now, where there is nothing else to look forward to.</summary>
    public static WayToGrow? FindAny() => Find() ?? (FindBattle() is { } battle ? LeadTo(battle) : null);

    private static int? FindBattle() => Map.FindNextBattleWith(static reward => RewardsDatabase.GetSheepReward(reward) != null)?.Battle;

    private static WayToGrow LeadTo(int battle) => new(Localization.Format("way_to_sheep_battle", battle), MapKey, MissionDestinations.GoToExploration);

    /// <summary>Where he has just lost in the same line, an easier battle has to be told from that one.</summary>
    private static WayToGrow? FindQuest()
    {
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        if (!ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests) || quests.FindLineWithSheep() is not var (line, tier))
        {
            return null;
        }

        var title = quests.GetQuestTitle(line) + (quests.Lost?.QuestId == line.Id ? $" – {TieredQuestTierPanel.GetTitle(line, tier)}" : "");
        return new(Localization.Format("way_to_sheep_quest", title), QuestsKey, () => TieredQuestView.TryOpenAt(line.Id!));
    }
}
