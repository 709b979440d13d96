using Kelvar.Engine;

namespace Kelvar;

/// <summary>A cage that is opened and shut, with a pip for each turn that has passed.</summary>
public sealed partial class PrisonBoardEffectView : BoardEffectView
{
    [Authored, AnimationNeeds(Parameters = ["enable"])] private Animator _cage;
    [Authored] private GameObject[] _pips;

    public override void ShowToggle(bool isActive) => _cage.SetBool("enable", isActive);

    protected override void InternalDiminish(int durabilityRemoved, int totalDurability)
    {
        for (var i = 0; i < _pips.Length; i++)
        {
            _pips[i].Active = i * Math.Max(totalDurability, _pips.Length) < durabilityRemoved * _pips.Length;
        }
    }
}
