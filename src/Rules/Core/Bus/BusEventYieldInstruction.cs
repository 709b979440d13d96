using Kelvar.Engine;

namespace Kelvar.Core;

/// <summary>Lets a routine wait for the next invocation of a bus event.</summary>
public abstract class BusEventYieldInstruction : Waitable
{
    private bool _keepWaiting;

    public override bool KeepWaiting => _keepWaiting;

    /// <summary>Waits again once it has been released; while it still waits this changes nothing.</summary>
    public void ResetEventListener()
    {
        if (!_keepWaiting)
        {
            _keepWaiting = true;
            ListenOnce();
        }
    }

    private protected abstract void ListenOnce();

    private protected void Release() => _keepWaiting = false;
}
