using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Thorns. Their core feeds the dragon that has planted it; those that it has spread have one of a few shapes.</summary>
public sealed partial class ThornsBoardEffectView : BoardEffectView
{
    /// <summary>Only the core has it.</summary>
    [Authored] private ManaTrail? _coreTrailTemplate;
    [Authored] private Picture? _thorns;
    [Authored] private Sprite[] _shapes = [];

    public override void OnTrigger(TriggerType trigger)
    {
        base.OnTrigger(trigger);
        if (trigger is TriggerType.FirstMatch or TriggerType.Match or TriggerType.FirstAdjacentMatch or TriggerType.AdjacentMatch)
        {
            PlayTrailToCaster(_coreTrailTemplate);
        }
    }

    protected override void InternalPostInitialize() => _thorns?.Art = _shapes[Chance.Dice.Next(_shapes.Length)];
}
