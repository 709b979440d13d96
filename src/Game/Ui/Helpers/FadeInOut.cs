/*
 * Changes the alpha of the black graphic on its own object from frame to frame; both fades go
 * through Start, which stops the running routine before a new one begins.
 */
using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Covers the screen with black and takes it away again.</summary>
public sealed partial class FadeInOut : Component
{
    private Routine? _fading;

    private Graphic Image => field ??= GetComponent<Graphic>() ?? throw new InvalidOperationException($"{this} has no picture to fade.");

    public void SetAlpha(float alpha) => Image.Color = Color.Black.WithAlpha(alpha);

    /// <summary>To black.</summary>
    public void FadeOut(float duration) => Start(0, 1, duration);

    /// <summary>From black.</summary>
    public void FadeIn(float duration) => Start(1, 0, duration);

    protected override void OnCreated() => SetAlpha(0);

    private void Start(float from, float to, float duration)
    {
        // Otherwise two routines would write different alphas in the same frames.
        _fading?.Stop();
        SetAlpha(from);
        _fading = StartRoutine(Fade(from, to, duration));
    }

    private IEnumerator Fade(float from, float to, float duration)
    {
        for (var elapsed = 0f; elapsed < duration; elapsed += FrameTime.DeltaTime)
        {
            SetAlpha(from + ((to - from) * elapsed / duration));
            yield return null;
        }

        // The loop ends before the full share is reached, so the exact end is set here; a duration
        // of 0 skips the loop, and with it the division.
        SetAlpha(to);
    }
}
