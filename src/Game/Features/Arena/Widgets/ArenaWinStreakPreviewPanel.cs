using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The tooltip of the wins in a row: what they bring, and for how many days they have lasted.</summary>
public sealed partial class ArenaWinStreakPreviewPanel : Component
{
    [Authored] private ArenaWinStreak _arenaWinStreak;
    [Authored] private Label _timeText;

    /// <param name="firstWinTimestamp">0 before the first win.</param>
    public void Show(int currentStreak, int currentMedalBonus, int currentTrophyBonus, long firstWinTimestamp)
    {
        _arenaWinStreak.SetupWinStreak(currentStreak, currentMedalBonus, currentTrophyBonus, OrvaneConfig.GetMaxWinStreak());
        _timeText.Text = firstWinTimestamp == 0 ? "" : DescribeDays(firstWinTimestamp, countsToday: currentStreak > 0);
        _timeText.GameObject.Active = firstWinTimestamp != 0;
    }

    private static string DescribeDays(long since, bool countsToday)
    {
        var days = (ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp - since) / TimeModel.DaysToMsLong;
        var text = LocalizationManager.GetLocalizedValue("global_arena_tooltip_winstreak_sub_subtitle");
        return Numbers.Fill(text, countsToday ? days + 1 : days);
    }
}
