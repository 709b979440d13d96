namespace OmbrelNet.RateApp;

/// <summary>The system's own question whether the player wants to rate the game.</summary>
public interface IRateAppManager
{
    void TryToShowPopup(string promptTitle, string promptRateButton, string promptLaterButton, string promptCancelButton);

    /// <summary>How long the system waits before it asks again, after each of the two refusals.</summary>
    void SetRateAppProperties(int laterDelay, int cancelDelay);
}
