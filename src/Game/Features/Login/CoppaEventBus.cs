/*
 * Carries the chosen age, as a LegislationState, to its connected listeners.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The age gate.</summary>
public sealed class CoppaEventBus : EventBus
{
    public readonly BusEvent<LegislationState> AgeSelected = new();
}
