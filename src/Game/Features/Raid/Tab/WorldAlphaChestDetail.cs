/*
 * Draws the raid chest and its key counter from two numbers, the keys held and the keys required,
 * and passes claims and tooltip requests on to the event buses. Setup redraws the whole chest at
 * once, while PlayGainKeyAnim only moves the counter and goes back to Setup if it ends on a full
 * chest. Both write through ShowKeys, so KeyAmount is the number on screen, which can lag behind
 * the player's real amount while a count runs.
 */
using System.Collections;
using AudioSystem;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The raid chest, and how many of its keys the player has.</summary>
public sealed partial class WorldAlphaChestDetail : Component
{
    public const string ClaimAnimName = "Claim";

    public const string ChestId = "DirectChest_Alpha_Large";
    private const float CountingSeconds = 0.5f;

    [Authored] private TextSlicedSlider _progress;
    [Authored] private Label _fullCount;
    [Authored] private GameObject _filling;
    [Authored] private GameObject _claimable;
    [Authored] private RectTransform _keyAnchor;
    [Authored] private ChestMfx _chest;
    [Authored] private AudioBundledRef _chestReadySfx;

    [Authored, AnimationNeeds(States = [ClaimAnimName])]
    private AnimationPlayer _animation;

    /// <summary>As it is shown.</summary>
    public int KeyAmount { get; private set; }

    private static WorldAlphaModel Model => ApplicationFacade.GetModel<WorldAlphaModel>();

    private static TooltipEventBus Tooltips => ApplicationFacade.GetEventBus<TooltipEventBus>();

    public RectTransform GetKeyAnchor() => _keyAnchor;

    public void Setup(int keyCount, int keyRequired)
    {
        ShowKeys(keyCount, keyRequired);
        _chest.ShowChest(ChestId);
        _chest.SetButtonCallback(OnShowChestTooltip);
        var isFull = keyCount >= keyRequired;
        (_filling.Active, _claimable.Active) = (!isFull, isFull);
        if (isFull)
        {
            ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff(_chestReadySfx.LoadSync());
            _animation.Play(ClaimAnimName);
        }
        else
        {
            _animation.Rewind(ClaimAnimName);
        }
    }

    public void PlayGainKeyAnim(int startValue, int endValue, int maxValue) => StartRoutine(CountUp(startValue, endValue, maxValue));

    public void Claim() => ApplicationFacade.GetEventBus<WorldAlphaEventBus>().ClaimAlphaChest.Invoke();

    public void OnShowChestTooltip() =>
        Tooltips.ShowWorldAlphaChestTooltip.Invoke(OrvaneConfig.LoadedConfig?.GetAlphaChest(Model.ChestLevel)?.RewardGuid ?? "", Model.ChestLevel);

    public void OnShowKeysTooltip() => Tooltips.ShowWorldAlphaKeysTooltip.Invoke();

    private IEnumerator CountUp(int start, int end, int max)
    {
        // The time is a fraction of the counting seconds and is raised before the test, so the
        // loop stops short of 1 and the exact end has to be shown after it.
        for (var time = 0f; (time += FrameTime.DeltaTime / CountingSeconds) < 1;)
        {
            ShowKeys((int)MathF.Round(float.Lerp(start, end, Easing.Apply(Ease.Smooth, time))), max);
            yield return null;
        }

        ShowKeys(end, max);
        // Only a full chest needs the whole Setup again, for its claimable look, sound and clip.
        if (end >= max)
        {
            Setup(end, max);
        }
    }

    private void ShowKeys(int count, int required)
    {
        KeyAmount = count;
        // At least 1, so that a requirement of zero doesn't leave the slider without a range; the
        // text still shows the real number.
        _progress.SetValue(count, Math.Max(required, 1));
        _progress.SetText(_fullCount.Text = Numbers.OutOf(count, required));
    }
}
