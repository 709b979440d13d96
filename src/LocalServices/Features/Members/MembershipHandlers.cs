/*
 * Answers the game's commands about the membership, mostly by sending the player's subscription
 * data back after a small change. Collecting runes goes through Membership, which enforces its
 * rules, while the tap, the visibility and the seen trial prompt are written straight into the
 * state. The guild query alone looks at other players.
 */
namespace Kelvar.LocalServices.Features;

internal sealed class CollectRunesHandler : PlayerCommandHandler<SubscriptionCollectRunesRequest, SubscriptionCollectRunesResponse>
{
    protected override SubscriptionCollectRunesResponse Handle(SubscriptionCollectRunesRequest request, Player player)
    {
        // Throws for a player who is no member or has collected already, so the answer below is
        // built only after the runes are in the wallet.
        player.Membership.CollectRunes();
        return new() { UpdatedResources = player.Game.Resources, SubscriptionData = player.Membership.State };
    }
}

internal sealed class TapRunesCollectorHandler : PlayerCommandHandler<SetLastTapRunesCollectorRequest, SetLastTapRunesCollectorResponse>
{
    protected override SetLastTapRunesCollectorResponse Handle(SetLastTapRunesCollectorRequest request, Player player)
    {
        // Notes the tap alone: no runes are given, and LastCollectTime stays as it is.
        player.Membership.State.LastTimeTapRunesCollector = player.Now;
        return new() { SubscriptionData = player.Membership.State };
    }
}

internal sealed class SubscriptionVisibilityHandler : PlayerCommandHandler<UpdateSubscriptionVisibilityRequest, UpdateSubscriptionVisibilityResponse>
{
    protected override UpdateSubscriptionVisibilityResponse Handle(UpdateSubscriptionVisibilityRequest request, Player player)
    {
        // Membership.Join turns the mark on by itself only while the history is empty, so a choice
        // made here outlasts later months.
        player.Membership.State.VipVisible = request.VipVisible;
        return new();
    }
}

/// <summary>Tells who of the player's guild shows the mark of a member.</summary>
internal sealed class SubscribedGuildMembersHandler : PlayerCommandHandler<GetSubscribedGuildMembersRequest, GetSubscribedGuildMembersResponse>
{
    protected override GetSubscribedGuildMembersResponse Handle(GetSubscribedGuildMembersRequest request, Player player)
    {
        var world = player.World;
        // Intersect drops duplicates and ids from outside the asker's own guild. Without a guild
        // it has nothing to match, and the answer is empty.
        return new() { SubscribedUsers = [.. request.AccountsToCheck.Intersect(world.Guilds.Of(player.Account.Id)?.MemberIds ?? []).Where(ShowsMark)] };

        // An IsVip found among the neighbours is final, even when false; only without one is the
        // account asked. The expiry is compared here because a subscription leaves its subscribed
        // state only when Renew runs for that player, which may be long after it ran out.
        bool ShowsMark(long id) =>
            world.Neighbours.Find(id)?.IsVip
            ?? (world.Accounts.Find(id)?.Player?.Game.SubscriptionData is { VipVisible: true } vip && vip.IsSubscribed() && player.Now < vip.ExpirationTimestamp);
    }
}

internal sealed class RefreshSubscriptionHandler : PlayerCommandHandler<RefreshSubscriptionRequest, RefreshSubscriptionResponse>
{
    /// <summary>
    /// Changes nothing. The capacity goes along because joining sets the extra roster spaces
    /// together with the subscription.
    /// </summary>
    protected override RefreshSubscriptionResponse Handle(RefreshSubscriptionRequest request, Player player) => new()
    {
        Subscription = player.Membership.State,
        Dragons = player.Game.Dragons,
        OwnedDragons = player.Game.OwnedDragons,
        CapacityState = player.Game.CapacityState,
    };
}

internal sealed class FreeTrialSeenHandler : PlayerCommandHandler<SetFreeTrialSeenRequest, SetFreeTrialSeenResponse>
{
    protected override SetFreeTrialSeenResponse Handle(SetFreeTrialSeenRequest request, Player player)
    {
        // Count and time are written together. Membership.Renew fills in the time only while it is
        // 0, so the one set here stays until the next prompt.
        var state = player.Membership.State;
        (state.FreeTrialPromptCount, state.LastFreeTrialPromptTime) = (state.FreeTrialPromptCount + 1, player.Now);
        return new() { SubscriptionData = state };
    }
}

/// <summary>No trial turns into a paid month by itself here, so there is nothing to note.</summary>
internal sealed class FreeTrialRewardsSeenHandler : PlayerCommandHandler<FreeTrialRewardsSeenRequest, FreeTrialRewardsSeenResponse>
{
    protected override FreeTrialRewardsSeenResponse Handle(FreeTrialRewardsSeenRequest request, Player player) => new() { SubscriptionData = player.Membership.State };
}

/// <summary>How often the player has turned the trial down.</summary>
internal sealed class TrialsDeclinedShare() : PlayerShare<int>("trialsDeclined")
{
    /// <summary>
    /// Replaces the count where FreeTrialSeenHandler adds one to it, so applying the same share
    /// twice does no more than once.
    /// </summary>
    protected override void Apply(int count, Player player) => player.Membership.State.FreeTrialPromptCount = count;
}
