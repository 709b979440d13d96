using System.Collections;

namespace Kelvar.Core.Chains;

/// <summary>Steps a routine once a frame until it ends; a float it yields is the progress, nothing else is waited on.</summary>
public sealed class EnumeratorChainStep(string name, float weight, IEnumerator? enumerator) : ChainStep(name, weight)
{
    private IEnumerator? _enumerator = enumerator;

    public override void EnterStep()
    {
        base.EnterStep();
        if (_enumerator == null)
        {
            Complete();
            return;
        }

        CurrentState = ChainStepState.InProgress;
        Progress = 0f;
    }

    public override void Update(float deltaTime)
    {
        if (!_enumerator!.MoveNext())
        {
            _enumerator = null;
            Complete();
        }
        else if (_enumerator.Current is float progress)
        {
            Progress = progress;
        }
    }
}
