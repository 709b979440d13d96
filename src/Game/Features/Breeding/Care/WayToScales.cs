using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where a dragon finds the scales that it lacks for its next star.</summary>
/// <param name="Text">What to look forward to, in one line.</param>
/// <param name="Go">Takes the player there.</param>
public sealed record WayToScales(string Text, Action Go)
{
    public static WayToScales Find(DragonClass color, ResourceType scale)
    {
        if (ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests) && FindDays(color) is { Count: > 0 } days)
        {
            var isToday = days.Contains(ApplicationFacade.GetModel<TimeModel>().GetToday());
            return new(
                Localization.Format("nur_train_scales_quests", isToday ? Localization.Get("nur_train_scales_today") : string.Join(", ", days.Select(WeekDayField.GetDayText))),
                TieredQuestView.TryOpen);
        }

        var battle = ApplicationFacade.GetModel<ExplorationModelV2>().FindNextBattleWith(scale);
        return new(battle != null ? Localization.Format("nur_train_scales_battle", battle) : Localization.Get("nur_train_scales_map"), MissionDestinations.GoToExploration);
    }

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
