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

    /// <param name="firstWinTimestamp">0 before the first win. A defeat leaves it as it was.</param>
    public void Show(int currentStreak, int currentMedalBonus, int currentTrophyBonus, long firstWinTimestamp)
    {
        _arenaWinStreak.SetupWinStreak(currentStreak, currentMedalBonus, currentTrophyBonus, OrvaneConfig.GetMaxWinStreak());
        var hasBegun = firstWinTimestamp != 0 && currentStreak > 0;
        _timeText.Text = hasBegun ? DescribeDays(firstWinTimestamp) : "";
        _timeText.GameObject.Active = hasBegun;
    }

    private static string DescribeDays(long since)
    {
        var days = (ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp - since) / TimeModel.DaysToMsLong;
        var text = LocalizationManager.GetLocalizedValue("global_arena_tooltip_winstreak_sub_subtitle");
        return Numbers.Fill(text, days + 1);
    }
}
