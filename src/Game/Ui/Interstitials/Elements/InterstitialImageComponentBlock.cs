/*
 * Shows a spinner until the sprite of the interstitial is there, checking once a frame in a
 * routine. When the waiting time runs out the spinner goes and the image stays hidden, even if the
 * sprite arrives later. Show and ResetState stop the running routine first, so that an earlier
 * wait can't fill in its picture afterwards.
 */
using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The picture of the interstitial. One that takes too long to arrive is not waited for.</summary>
public sealed partial class InterstitialImageComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private ImageComponentBlock _image;
    [Authored] private ObjectComponentBlock _loadingSpinner;

    /// <summary>Seconds.</summary>
    [Authored] private float _downloadingWaitTime = 5;

    private Routine? _loadingRoutine;

    public void Show(InterstitialElementInfo info)
    {
        Show();
        RuntimeHook.StopRoutine(_loadingRoutine);
        _loadingRoutine = RuntimeHook.StartRoutine(WaitForLoading(info.EventData));
    }

    public override void ResetState()
    {
        RuntimeHook.StopRoutine(_loadingRoutine);
        HideAndReset(_image, _loadingSpinner);
    }

    private IEnumerator WaitForLoading(InterstitialEventV2 eventData)
    {
        _image.Hide();
        _loadingSpinner.Show();
        // A sprite that is already there ends the loop before its first yield.
        for (var time = _downloadingWaitTime; eventData.DownloadedSprite == null && time > 0; time -= FrameTime.DeltaTime)
        {
            yield return null;
        }

        _loadingSpinner.HideAndReset();
        if (eventData.DownloadedSprite is { } picture)
        {
            SetImage(picture);
        }
    }

    private void SetImage(Sprite downloadedSprite) => _image.ShowWithImage(downloadedSprite, null);
}
