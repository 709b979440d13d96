/*
 * Carries the progress of a film and its reward from RewardVideoManager to its listeners.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>Videos watched for a reward.</summary>
public sealed class RewardVideoEventBus : EventBus
{
    public readonly BusEvent OnVideoEnded = new();
    public readonly BusEvent OnVideoClosed = new();
    public readonly BusEvent OnVideoStateAfterWatch = new();
    /// <summary>
    /// Also handed to the error handling once the retries run out, so it doesn't prove that a token
    /// came.
    /// </summary>
    public readonly BusEvent OnVideoResourceReceived = new();
    public readonly BusEvent OnCollectReward = new();

    /// <summary>Payload: isAvailable.</summary>
    public readonly BusEvent<bool> OnVideoAvailabilityChanged = new();
}
