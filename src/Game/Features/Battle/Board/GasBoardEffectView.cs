using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A cloud that flows to the dragon that has placed it whenever its tile is matched.</summary>
public sealed partial class GasBoardEffectView : BoardEffectView
{
    [Authored] private ManaTrail _gasTrailTemplate;

    public override void OnTrigger(TriggerType trigger)
    {
        base.OnTrigger(trigger);
        if (trigger is TriggerType.FirstMatch or TriggerType.Match)
        {
            PlayTrailToCaster(_gasTrailTemplate);
        }
    }
}
