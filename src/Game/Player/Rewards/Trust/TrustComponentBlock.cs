/*
 * Shows trust as a bar with a ratio, plus a label for the gain. The block also carries the numbers
 * for the next filling of the bar, but doesn't move the bar by them: SetupAnimValues only stores
 * them, and PlayTrustAnim only starts the animation.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>How far a kind of dragon trusts the player, and what was gained last.</summary>
public sealed partial class TrustComponentBlock : ComponentBlockBase
{
    [Authored] private CustomSlider _slider;
    [Authored] private TextComponentBlock _ratioText;
    [Authored] private Label _gainText;
    [Authored] private AnimationPlayer _animation;

    // The next filling of the bar. The reward view moves it.
    public int StartingTrustValue { get; private set; }
    public int FinalTrustValue { get; private set; }
    public int MaxTrustValue { get; private set; }
    public float AnimDuration { get; private set; }

    /// <summary>The seconds that <see cref="PlayTrustAnim"/> takes.</summary>
    public float ClipLength => _animation.Animation!.Layers[0].States[0].Duration;

    /// <summary>
    /// A gain of 0 empties the label, so no old gain stays; a gain of 5 reads "+5".
    /// </summary>
    public void Show(DragonData dragonData, int trustPoints, int gainedPoints = 0)
    {
        SetValue(trustPoints, dragonData.RequiredTrust);
        _gainText.Text = gainedPoints != 0 ? Numbers.Write($"+{gainedPoints}") : "";
        Show();
    }

    /// <summary>
    /// Leaves the gain label alone, so the bar and ratio can be updated together while it stays up.
    /// </summary>
    public void SetValue(int trustPoints, int maxPoints)
    {
        _slider.SetValue(trustPoints, maxPoints);
        _ratioText.Show(Numbers.OutOf(trustPoints, maxPoints));
    }

    public void SetupAnimValues(int startingTrustValue, int finalTrustValue, int maxTrustValue, float animDuration)
    {
        StartingTrustValue = startingTrustValue;
        FinalTrustValue = finalTrustValue;
        MaxTrustValue = maxTrustValue;
        AnimDuration = animDuration;
    }

    public void PlayTrustAnim() => _animation.Play();

    /// <summary>
    /// The stored filling values survive a reset until SetupAnimValues replaces them.
    /// </summary>
    public override void ResetState()
    {
        _gainText.Text = "";
        _animation.Rewind();
        _ratioText.HideAndReset();
    }
}
