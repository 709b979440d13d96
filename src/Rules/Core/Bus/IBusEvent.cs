namespace Kelvar.Core;

/// <summary>What bus events of all payloads have in common.</summary>
public interface IBusEvent
{
    /// <summary>The number of listeners, persistent and one-shot.</summary>
    int ListenerCount { get; }

    /// <summary>Drops all listeners, persistent and one-shot.</summary>
    void Clear();
}
