using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.RateApp.Implementation;

/// <summary>A desktop has no store to rate the game in, so the question only goes into the log.</summary>
[Service(typeof(IRateAppManager))]
public sealed class DesktopRateAppManager : IRateAppManager
{
    private (int Later, int Cancel) _delays;

    public void TryToShowPopup(string promptTitle, string promptRateButton, string promptLaterButton, string promptCancelButton) =>
        Log.Info($"A store would now ask \"{promptTitle}\" ({promptRateButton}, {promptLaterButton}), with the delays {_delays}.");

    public void SetRateAppProperties(int laterDelay, int cancelDelay) => _delays = (laterDelay, cancelDelay);
}
