using Kelvar.Engine;

namespace Kelvar;

/// <summary>A cage that is opened and shut.</summary>
public sealed partial class PrisonBoardEffectView : BoardEffectView
{
    [Authored, AnimationNeeds(Parameters = ["enable"])] private Animator _cage;

    public override void ShowToggle(bool isActive) => _cage.SetBool("enable", isActive);
}
