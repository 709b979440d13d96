using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The sequence that plays every gain on screen.</summary>
public sealed class RewardSequenceEventBus : EventBus
{
    /// <summary>Payload: payload, steps. Without a payload only the view is shown.</summary>
    public readonly BusEvent<RewardSequencePayload?, RewardSequenceStep> Play = new();
    public readonly BusEvent HideCardCount = new();

    /// <summary>Shows how the chest opens in which the cards are.</summary>
    public readonly BusEvent OpenChest = new();

    /// <summary>Payload: resource, rewardsLeft.</summary>
    public readonly BusEvent<RewardSequenceResource, int> PlayResourceSequence = new();

    /// <summary>Payload: trust, rewardsLeft.</summary>
    public readonly BusEvent<RewardSequenceTrust, int> PlayTrustSequence = new();

    /// <summary>Payload: dragon, amount, rewardsLeft, isNew.</summary>
    public readonly BusEvent<DragonData, int, int, bool> PlayDragonSequence = new();

    /// <summary>Shows all cards since the view has opened once more, side by side.</summary>
    public readonly BusEvent PlayOverview = new();
    public readonly BusEvent PlayNextInSequence = new();
    public readonly BusEvent FocusLost = new();
    public readonly BusEvent ViewRemoved = new();
    public readonly BusEvent SequenceDone = new();
    public readonly BusEvent SimulateTap = new();

    /// <summary>Plays what has come by something that the player has stopped waiting for. Where he is busy, a line tells him of it.</summary>
    /// <param name="whenSeen">Follows either way.</param>
    public void PlayLate(RewardSequencePayload gain, Action? whenSeen = null) => ScreenGate.OfferGain(
        () =>
        {
            SequenceDone.ConnectOnce(whenSeen);
            Play.Invoke(gain, RewardSequenceStep.PlayAllSteps);
        },
        otherwise: () =>
        {
            Tell(gain.Rewards);
            whenSeen?.Invoke();
        });

    public static void Tell(RewardPayload rewards)
    {
        rewards.FetchLeftovers();
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell(rewards.Describe());
    }
}
