/*
 * Lets the participants of the reward sequence signal one another; no event carries data, so a
 * listener learns only that something happened.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>The sequence that plays every gain on screen.</summary>
public sealed class RewardSequenceEventBus : EventBus
{
    public readonly BusEvent HideCardCount = new();
    public readonly BusEvent PlayNextInSequence = new();
    public readonly BusEvent FocusLost = new();
    public readonly BusEvent ViewRemoved = new();
    public readonly BusEvent SequenceDone = new();
    public readonly BusEvent SimulateTap = new();
}
