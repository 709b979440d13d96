using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where a dragon finds the scales that it lacks for its next star.</summary>
/// <param name="Text">What to look forward to, in one line.</param>
/// <param name="Go">Takes the player there. None as long as nothing waits for him there.</param>
/// <param name="LiesAhead">He comes by it anyway.</param>
public sealed record WayToScales(string Text, Action? Go, bool LiesAhead = false)
{
    /// <summary>A battle that is so close is won before the right day comes.</summary>
    private const int BattlesToWait = 5;

    /// <summary>Whoever has read of a battle finds the same there until he has won it, whatever opens meanwhile, unless one on the way there has beaten him.</summary>
    public static WayToScales Find(DragonClass color, ResourceType scale)
    {
        var map = ApplicationFacade.GetModel<ExplorationModelV2>();
        var battle = FindBattle(scale);
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        var days = quests.Bring(scale) ? FindDays(color) : [];

        // The dragon may lack several kinds of scales, and each has its own sign.
        var sign = FontUtil.GetFontIconStringFromScale(scale);
        if (!map.IsBarred && battle?.Battle <= map.CountVictories() + BattlesToWait)
        {
            return FindOnMap();
        }

        if (days.Count > 0 && quests.FindScaleHunt(scale) != null)
        {
            return new(Localization.Format("nur_train_scales_quests", Localization.Get("nur_train_scales_today")), TieredQuestView.TryOpen);
        }

        if (ApplicationFacade.GetModel<ShopModel>().SellsForMedals(scale))
        {
            var text = days.Count > 0 ? Localization.Format("nur_train_scales_quests_medals", sign, TellDays(color)) : Localization.Format("nur_train_scales_medals", sign);
            return new(text, ShopView.OpenArenaShop);
        }

        return days.Count > 0 ? new(Localization.Format("nur_train_scales_quests", TellDays(color)), Go: null) : FindOnMap();

        WayToScales FindOnMap() => new(
            battle is var (number, reward)
                ? Localization.Format("nur_train_scales_battle", number, RewardsDatabase.Get().GetCertainResources(reward)[scale], sign)
                : Localization.Format("nur_train_scales_map", sign),
            MissionDestinations.GoToExploration,
            LiesAhead: true);
    }

    /// <summary>The days on which quests bring scales of this colour.</summary>
    public static string TellDays(DragonClass color) => string.Join(", ", FindDays(color).Select(WeekDayField.GetDayText));

    /// <summary>The next battle of the region that is sure to bring them.</summary>
    public static (int Battle, Entity Reward)? FindBattle(ResourceType scale) =>
        ApplicationFacade.GetModel<ExplorationModelV2>().FindNextBattleWith(reward => RewardsDatabase.GetResourceReward(reward)?.ResourceType == scale);

    /// <summary>On which the dragons of this colour shed theirs, and then those on which all do.</summary>
    private static List<DayOfWeek> FindDays(DragonClass color)
    {
        var reward = Enum.Parse<QuestRewardType>(NurturingUtils.GetColorName(color) + "Scale", ignoreCase: true);

        // The options count from Sunday, which is 1.
        return
        [
            .. from day in OrvaneConfig.LoadedConfig?.QuestConfig?.QuestDayInfos ?? []
               where day.RewardType == reward || day.RewardType is QuestRewardType.Special1 or QuestRewardType.Special2
               orderby day.RewardType == reward descending, day.DayOfTheWeek descending
               select (DayOfWeek)(day.DayOfTheWeek - 1),
        ];
    }
}
