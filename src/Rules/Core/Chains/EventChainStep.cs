namespace Kelvar.Core.Chains;

/// <summary>Fires events and, when told to, waits until another event answers.</summary>
public sealed class EventChainStep(string name, float weight, params BusEvent[] events)
    : EventChainStepBase<EventChainStep>(name, weight)
{
    private protected override void FireEvents()
    {
        foreach (var busEvent in events)
        {
            busEvent.Invoke();
        }
    }
}

/// <summary>An <see cref="EventChainStep"/> that fires one event with an argument.</summary>
public sealed class EventChainStep<T0>(string name, float weight, BusEvent<T0> busEvent, T0 eventParam)
    : EventChainStepBase<EventChainStep<T0>>(name, weight)
{
    private protected override void FireEvents() => busEvent.Invoke(eventParam);
}
