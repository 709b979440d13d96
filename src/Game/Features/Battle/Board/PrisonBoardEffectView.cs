using Kelvar.Engine;

namespace Kelvar;

/// <summary>A cage that is opened and shut. Its last moves can be counted by the pips that aren't lit yet.</summary>
public sealed partial class PrisonBoardEffectView : BoardEffectView
{
    [Authored, AnimationNeeds(Parameters = ["enable"])] private Animator _cage;
    [Authored] private GameObject[] _pips;

    public override void ShowToggle(bool isActive) => _cage.SetBool("enable", isActive);

    protected override void InternalDiminish(int durabilityRemoved, int totalDurability)
    {
        var lit = totalDurability > 0 ? _pips.Length - (totalDurability - durabilityRemoved) : 0;
        for (var i = 0; i < _pips.Length; i++)
        {
            _pips[i].Active = i < lit;
        }
    }
}
