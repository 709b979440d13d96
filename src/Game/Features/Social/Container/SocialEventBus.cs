using Kelvar.Core;

namespace Social;

/// <summary>The base of the buses in the social container.</summary>
public abstract class SocialEventBus : EventBus, IDisposable
{
    public void Dispose() => ClearEvents();
}
