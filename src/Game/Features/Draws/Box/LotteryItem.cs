/*
 * Lights, fades and blinks one card for LotterySequence, which calls Show and StartDecay on each
 * card it passes and then Show, StartSelectedAnim and Blink on the prize. Changes to the picture
 * share one routine, so a new one stops the last. The effect on the prize runs apart from it.
 */
using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The light on one card of a draft box. It does one thing at a time: a card that is lit again stops fading.</summary>
public sealed partial class LotteryItem : Component
{
    [Authored] private Picture _image;
    [Authored] private CanvasGroup _selectedMfx;
    [Authored] private AnimationPlayer _swelling;

    private Routine? _imageChange;

    public string RewardId { get; set; } = "";

    public bool IsLit => _image.GameObject.Active;

    public void Show()
    {
        _imageChange?.Stop();
        _image.GameObject.Active = true;
        // A fade or a blink may have left the picture half or fully transparent.
        UpdateImageAlpha(1);
    }

    public void Hide()
    {
        _imageChange?.Stop();
        _image.GameObject.Active = false;
    }

    public void StartDecay(float timeToDisappear) => ChangeImage(Fade(timeToDisappear, UpdateImageAlpha, _image.GameObject));

    /// <summary>
    /// Does not go through ChangeImage, so that the Blink that follows does not cut it off.
    /// </summary>
    public void StartSelectedAnim(float timeToDisappear)
    {
        _selectedMfx.GameObject.Active = true;
        _swelling.Play("Win");
        StartRoutine(Fade(timeToDisappear, UpdateSelectedMfxAlpha, _selectedMfx.GameObject));
    }

    /// <param name="speed">Seconds between on and off.</param>
    public void Blink(float speed) => ChangeImage(Blinking(new WaitForSeconds(speed)));

    private static IEnumerator Fade(float seconds, Action<float> setAlpha, GameObject fading)
    {
        for (var left = seconds; left > 0; left -= FrameTime.DeltaTime)
        {
            // With 0.5 seconds in all and 0.25 left, alpha is 0.5. A time of zero skips the loop
            // and switches the object off at once.
            setAlpha(left / seconds);
            yield return null;
        }

        fading.Active = false;
    }

    private void UpdateImageAlpha(float alpha) => _image.Color = _image.Color.WithAlpha(alpha);

    private void UpdateSelectedMfxAlpha(float alpha) => _selectedMfx.Alpha = alpha;

    private void ChangeImage(IEnumerator change)
    {
        _imageChange?.Stop();
        _imageChange = StartRoutine(change);
    }

    private IEnumerator Blinking(WaitForSeconds interval)
    {
        // Ends by itself once the picture is switched off.
        while (IsLit)
        {
            yield return interval;
            // Turns 1 into 0 and back, which gives a full blink only because Show has set alpha to
            // 1 before.
            UpdateImageAlpha(1 - _image.Color.A);
        }
    }
}
