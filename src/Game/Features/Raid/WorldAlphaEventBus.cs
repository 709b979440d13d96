/*
 * Gathers the raid's events on one bus, fetched through ApplicationFacade, so that sender and
 * listener need no reference to each other.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>The guild's raid against a boss dragon.</summary>
public sealed class WorldAlphaEventBus : EventBus
{
    public readonly BusEvent JoinWorldAlphaBattle = new();
    public readonly BusEvent GoToAlphaBattle = new();
    /// <summary>
    /// Also raised when a loop is created after the player has turned back; LoopUuid is set by
    /// then.
    /// </summary>
    public readonly BusEvent LeaveAlphaBattle = new();
    public readonly BusEvent CloseWorldAlphaPopup = new();
    public readonly BusEvent ClaimAlphaChest = new();

    /// <summary>Payload: eventId.</summary>
    public readonly BusEvent<string> ClaimAlphaEvent = new();

    public readonly BusEvent UpdateAlphaChestView = new();
    public readonly BusEvent UpdateAlphaDetailView = new();
    public readonly BusEvent AlphaEventClaimed = new();
    public readonly BusEvent PlayClaimEventAnim = new();
    /// <summary>
    /// After a failed validation it comes once the model's storage is replaced, possibly by null.
    /// </summary>
    public readonly BusEvent GuildStorageUpdated = new();
    public readonly BusEvent OnLoopJoined = new();

    /// <summary>Payload: completeCallback.</summary>
    public readonly BusEvent<Action?> RetryLoopSequence = new();

    /// <summary>
    /// Sends the loop handler to Inactive and runs its failure callback, without logging in anew.
    /// </summary>
    public readonly BusEvent KillLoopForRebootstrap = new();
}
