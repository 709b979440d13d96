using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// Videos for a reward. The game's word that one was watched counts once in each cooldown, and earns one token of its placement.
/// </summary>
public sealed class Videos(Player player)
{
    public RewardVideosStateData State => player.Game.RewardVideosStateData ??= new RewardVideosStateData();

    /// <param name="placementId">Empty when none is playing any more.</param>
    /// <returns>Whether the video will count.</returns>
    public bool Begin(string placementId)
    {
        var counts = placementId.Length > 0 && IsReady(Find(placementId));
        State.PlacementBeingWatched = counts ? placementId : "";
        return counts;
    }

    /// <summary>The same end may be told twice, by a game that doesn't know whether it was heard.</summary>
    public void End(string placementId)
    {
        State.PlacementBeingWatched = "";
        if (IsReady(Find(placementId)))
        {
            State.VideoWatchCount++;
            State.RewardVideoPlacementStates[placementId] = new() { Id = placementId, LastWatchedTimestamp = player.Now, WaitingForReward = true };
        }
    }

    /// <summary>Asking again for a token that was given is no mistake, and gives no other.</summary>
    public void GiveToken(string placementId)
    {
        var token = Find(placementId).ResourceId;
        if (State.RewardVideoPlacementStates.GetValueOrDefault(placementId) is { WaitingForReward: true } watched)
        {
            watched.WaitingForReward = false;
            player.Wallet[token]++;
        }
        else if (player.Wallet[token] == 0)
        {
            throw new CommandException($"No video of {placementId} waits for its reward.", ErrorType.VideoRewardNotAvailable);
        }
    }

    /// <summary>A game that has lost its connection at the end of a video, or was closed there, never asks for the token.</summary>
    public void GiveForgottenTokens()
    {
        foreach (var (placementId, watched) in State.RewardVideoPlacementStates)
        {
            if (watched.WaitingForReward && player.Content.Options.GetPlacementById(placementId) != null)
            {
                GiveToken(placementId);
            }
        }
    }

    /// <param name="forcedReward">Is given in place of the placement's own.</param>
    public (string RewardId, RewardPayload Rewards) SpendToken(string placementId, string? forcedReward = null)
    {
        if (Find(placementId) is not { RewardGuid: { Length: > 0 } reward } placement)
        {
            throw new CommandException($"The token of {placementId} is spent where it was earned.", ErrorType.VideoRewardNotAvailable);
        }

        player.Wallet.Spend(placement.ResourceId, 1, ErrorType.RewardVideoNotEnoughResource);
        return (forcedReward ?? reward, player.Rewards.Give(forcedReward ?? reward));
    }

    /// <returns>The milliseconds that the video saves.</returns>
    public long SpendTokenOnTime(string placementId)
    {
        var placement = Find(placementId);
        player.Wallet.Spend(placement.ResourceId, 1, ErrorType.RewardVideoNotEnoughResource);
        return (long)TimeSpan.FromMinutes(placement.SpeedupEffect).TotalMilliseconds;
    }

    private bool IsReady(RewardVideoPlacementConfig placement) => State.GetCooldownRemainingTime(placement, player.Now) == 0;

    private RewardVideoPlacementConfig Find(string placementId) => player.Content.Options.GetPlacementById(placementId)
        ?? throw new CommandException($"There is no placement \"{placementId}\" for videos.", ErrorType.RewardVideoPlacementNotExisting);
}
