/*
 * Shows one milestone with the picture and amount that its owner sets, and passes its state to the
 * animator: reached with or without the animation, and whether it is the top one.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A milestone above the bar of the meter.</summary>
public sealed partial class DraftMeterIndicator : Component
{
    private const string Reach = "REACH";
    private const string Done = "DONE";
    private const string TopPrice = "TOP_PRICE";

    [Authored, AnimationNeeds(Parameters = [Reach, Done, TopPrice])] private Animator _animator;

    [Authored] public Picture Image { get; set; }

    [Authored] public Label AmountText { get; set; }

    public void ShowCheckmark() => _animator.SetTrigger(Done);

    public void ShowCheckmarkWithAnimation() => _animator.SetTrigger(Reach);

    public void SetTopPrice(bool isTop) => _animator.SetBool(TopPrice, isTop);
}
