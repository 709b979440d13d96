using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Stands in the place of the raid's card until the next alpha comes.</summary>
public sealed partial class WorldAlphaDetailWaiting : Component
{
    [Authored] private TimerComponent _timer;
    [Authored] private Picture _guildIcon;

    /// <param name="timeToNextAlpha">Milliseconds.</param>
    public void Setup(long timeToNextAlpha)
    {
        RaidDisplay.ShowGuildIcon(_guildIcon);

        // A second more, so that the raid has begun when the tab looks again.
        _timer.SetTime(
            timeToNextAlpha > 0 ? (timeToNextAlpha * TimeModel.MsToSeconds) + 1 : 0,
            ApplicationFacade.GetEventBus<WorldAlphaEventBus>().UpdateAlphaDetailView.Invoke,
            WorldAlphaDetail.GetTimerText(LocalizationManager.GetLocalizedValue("global_starts_in")));
    }
}
