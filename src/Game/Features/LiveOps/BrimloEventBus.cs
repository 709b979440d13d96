/*
 * Carries one event without a payload, BrimloUpdated, to its connected listeners.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>Live-operations events.</summary>
public sealed class BrimloEventBus : EventBus
{
    public readonly BusEvent BrimloUpdated = new();
}
