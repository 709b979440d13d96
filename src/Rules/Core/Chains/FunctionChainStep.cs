using Kelvar.Engine;

namespace Kelvar.Core.Chains;

/// <summary>Runs a function. One that fails is reported and doesn't hold up the chain.</summary>
public sealed class FunctionChainStep(string name, float weight, Action callBack) : ChainStep(name, weight)
{
    public override void EnterStep()
    {
        base.EnterStep();
        try
        {
            callBack();
        }
        catch (Exception error)
        {
            Log.Error($"The step \"{Name}\" failed", error);
        }

        Complete();
    }
}
