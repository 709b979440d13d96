namespace Kelvar.Core.Chains;

/// <summary>Fires something and waits for the answering event, if there is one to wait for.</summary>
public abstract class EventChainStepBase<TSelf>(string name, float weight) : ChainStep(name, weight)
    where TSelf : EventChainStepBase<TSelf>
{
    private BusEvent? _waitForEvent;
    private bool _eventDispatched;

    /// <summary>Sets the event to wait for and returns the step, so that it is built in one expression.</summary>
    public TSelf WaitForEvent(BusEvent busEvent)
    {
        _waitForEvent = busEvent;
        return (TSelf)this;
    }

    public override void EnterStep()
    {
        base.EnterStep();
        if (_waitForEvent != null)
        {
            CurrentState = ChainStepState.InProgress;
            _waitForEvent.Connect(OnEventTriggered);
        }

        FireEvents();
        if (_waitForEvent == null)
        {
            Complete();
        }
    }

    public override void Update(float deltaTime)
    {
        if (_eventDispatched)
        {
            Complete();
        }
    }

    private protected abstract void FireEvents();

    private void OnEventTriggered()
    {
        Progress = 1f;
        _eventDispatched = true;
        _waitForEvent?.Disconnect(OnEventTriggered);
        _waitForEvent = null;
    }
}
