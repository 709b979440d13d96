using Kelvar.Engine;
using Social;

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

    public void ShowCheckmark() => ShowReached(Done);

    public void ShowCheckmarkWithAnimation() => ShowReached(Reach);

    public void SetTopPrice(bool isTop) => _animator.SetBool(TopPrice, isTop);

    /// <summary>The player hasn't got it yet: it waits in the chest.</summary>
    private void ShowReached(string trigger)
    {
        AmountText.Text = Localization.Get("draft_meter_inside");
        _animator.SetTrigger(trigger);
    }
}
