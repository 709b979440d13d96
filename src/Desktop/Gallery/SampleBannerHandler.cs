/*
 * Fills a generic top banner with a sample title and message and lets it stay for three seconds.
 */
using Zodireru.Navigation;
using static Kelvar.Desktop.Gallery.SampleText;

namespace Kelvar.Desktop.Gallery;

/// <summary>A banner as a finished quest would show it.</summary>
internal sealed class SampleBannerHandler : TopBannerHandlerBase<GenericTopBannerView>
{
    public override void OnShow()
    {
        TopBannerView.Notification.OnShow(
            Say("Quest finished", "Quest erledigt"),
            Say("Your dragons are back with 300 fish.", "Deine Drachen sind mit 300 Fischen ins Dorf zurückgekehrt."));
        // Set before the base method runs, so that it finds this duration.
        _durationSeconds = 3;
        base.OnShow();
    }
}
