/*
 * Carries the signal that DialogueView raises once it has closed.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>Story dialogues.</summary>
public sealed class DialogueEventBus : EventBus
{
    public readonly BusEvent DialogueOver = new();
}
