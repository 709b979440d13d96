/*
 * Fills the authored day fields from the loaded config and lights those that a rule picks: today,
 * or the days that give a certain scale. Both public overloads hand their rule to the private
 * Show, which finds the config's entry for each field, sets the picture and then asks the rule.
 * ResetState only puts the lights out.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The week, with the scale that each day's quest gives.</summary>
public sealed partial class WeekDaysComponentBlock : ComponentBlockBase
{
    [Authored] private WeekDayField[] _weekDays = [];
    [Authored] private Sprite _blueScaleSprite;
    [Authored] private Sprite _purpleScaleSprite;
    [Authored] private Sprite _greenScaleSprite;
    [Authored] private Sprite _yellowScaleSprite;
    [Authored] private Sprite _redScaleSprite;
    [Authored] private Sprite _specialScaleSprite;

    /// <summary>Today stands out.</summary>
    public void ShowWithCurrentScaleType() => Show((day, _) => day == ApplicationFacade.GetModel<TimeModel>().GetToday());

    /// <summary>The days that give this stand out.</summary>
    public void ShowWithCurrentScaleType(QuestRewardType currentScaleType) => Show((_, scale) => scale == currentScaleType);

    public override void ResetState() => Array.ForEach(_weekDays, static field => field.SetLit(false));

    private void Show(Func<DayOfWeek, QuestRewardType, bool> isLit)
    {
        Show();
        foreach (var field in _weekDays)
        {
            // The options count from Sunday, which is 1.
            var info = OrvaneConfig.LoadedConfig?.QuestConfig?.QuestDayInfos?.Find(day => day.DayOfTheWeek == (int)field.DayOfWeek + 1);
            // A day without an entry is hidden, and so is the whole week when no config is loaded,
            // because the lookup then gives null for each field.
            field.GameObject.Active = info != null;
            if (info != null)
            {
                field.Show(GetScaleSprite(info.RewardType));
                field.SetLit(isLit(field.DayOfWeek, info.RewardType));
            }
        }
    }

    /// <summary>
    /// Whatever is not one of the five colours gets the special sprite, so a new type needs an arm
    /// of its own only if it has its own picture.
    /// </summary>
    private Sprite GetScaleSprite(QuestRewardType type) => type switch
    {
        QuestRewardType.BlueScale => _blueScaleSprite,
        QuestRewardType.GreenScale => _greenScaleSprite,
        QuestRewardType.RedScale => _redScaleSprite,
        QuestRewardType.PurpleScale => _purpleScaleSprite,
        QuestRewardType.YellowScale => _yellowScaleSprite,
        _ => _specialScaleSprite,
    };
}
