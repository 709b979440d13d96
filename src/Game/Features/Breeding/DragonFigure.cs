using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon that sits somewhere on a screen as it does at home.</summary>
public sealed partial class DragonFigure : Component
{
    [Authored] private Puppet _puppet;
    [Authored] private Animator _motions;

    public void Show(DragonData kind, int tier)
    {
        if (DragonArt.GetModel(kind.Id!, kind.GetForm(tier)) is var model && model != _puppet.Model)
        {
            // The animation holds on to the parts of the figure that it began with, until it is given anew.
            (_puppet.Model, _motions.Controller) = (model, _motions.Controller);
        }

        GameObject.Active = true;
    }

    public void SetFond(bool isFond) => _motions.SetBool(NurturingConfig.PetDragonParam, isFond);

    /// <summary>Joy that stays on the ground, for where there is no room above.</summary>
    public void Sway() => _motions.SetTrigger(NurturingConfig.SwayDragonParam);

    public void Cheer() => _motions.SetTrigger(NurturingConfig.EvolveDragonParam);
}
