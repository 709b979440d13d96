using System.Collections;

namespace Kelvar.Engine;

public abstract partial class Component
{
    /// <summary>
    /// Starts a routine whose first step runs inside this call. It ends with the deactivation of the object and is not taken up again;
    /// disabling only this component lets it run on.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Stage.Current.Routines.Start(steps, this);

    /// <summary>Ends all routines that this component has started.</summary>
    public void StopAllRoutines() => Stage.Current.Routines.StopAll(this);
}
