/*
 * Carries out cheat commands on a player's resources, rewards, buildings, mail and arena shop. The
 * handlers check what they need through CheatGate, leave the change to the player's own services
 * or write it to his state, and then answer with state read after the change. That order matters
 * where an answer is built in one expression, as its members are evaluated from top to bottom.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

internal sealed class CheatSetPlayerDataHandler : PlayerCommandHandler<CheatSetPlayerDataRequest, CheatSetPlayerDataResponse>
{
    protected override CheatSetPlayerDataResponse Handle(CheatSetPlayerDataRequest request, Player player)
    {
        foreach (var resource in request.Resources ?? [])
        {
            // Type 0 and undefined types are refused, as are amounts below 0. The amount replaces
            // what the player has and isn't added to it.
            CheatGate.Require(resource.Type > 0 && Enum.IsDefined(resource.Type) && resource.Amount >= 0, $"Nobody can have {resource.Amount} {resource.Type}.");
            player.Wallet[resource.Type] = resource.Amount;
        }

        return new CheatSetPlayerDataResponse { UpdatedResources = player.Game.Resources };
    }
}

internal sealed class CheatSetEnergyHandler : PlayerCommandHandler<CheatSetEnergyRequest, CheatSetEnergyResponse>
{
    protected override CheatSetEnergyResponse Handle(CheatSetEnergyRequest request, Player player)
    {
        var (energies, amounts) = (request.EnergiesToSet ?? [], request.NewAmount ?? []);
        // Zip would silently drop the surplus of the longer list, so three energies with two
        // amounts are refused. Two missing lists count as empty and change nothing.
        CheatGate.Require(energies.Count == amounts.Count && amounts.TrueForAll(amount => amount >= 0), "Each energy needs one amount of 0 or more.");
        var response = new CheatSetEnergyResponse();
        // The amount and its time are set together, before Grow supplies the entry for the answer.
        foreach (var (energy, amount) in energies.Select(energy => (ResourceType)energy).Zip(amounts))
        {
            (player.Wallet[energy], player.State.EnergyTimes[energy]) = (amount, player.Now);
            response.UpdatedResources.Add(player.Energies.Grow(energy));
        }

        return response;
    }
}

/// <summary>
/// Select is lazy, so Aggregate looks up and gives the rewards one after another and adds up their
/// payloads. Rewards stands before UpdatedResources so that the resources are read once all are
/// given. No guids yield an empty payload.
/// </summary>
internal sealed class CheatGiveRewardsHandler : PlayerCommandHandler<CheatGiveRewardsRequest, CheatGiveRewardsResponse>
{
    protected override CheatGiveRewardsResponse Handle(CheatGiveRewardsRequest request, Player player) => new()
    {
        Rewards = (request.RewardGuids ?? []).Select(reward => player.Rewards.Give(CheatGate.FindReward(player, reward))).Aggregate(new RewardPayload(), RewardPayload.Add),
        UpdatedResources = player.Game.Resources,
    };
}

internal sealed class CheatVideoRewardHandler : PlayerCommandHandler<CheatConsumeRewardVideoResourceRequest, ConsumeRewardVideoResourceResponse>
{
    protected override ConsumeRewardVideoResourceResponse Handle(CheatConsumeRewardVideoResourceRequest request, Player player)
    {
        // An unknown reward is reported with the error for videos, before a token is spent. The
        // request may hold a name, so the guid of the reward found is what goes on to SpendToken.
        var reward = CheatGate.FindReward(player, request.RewardGuid, ErrorType.RewardVideoCheatRewardGuidNotValid);
        var (rewardId, rewards) = player.Videos.SpendToken(request.PlacementId, reward.Guid);
        return new() { UpdatedResources = player.Game.Resources, Rewards = rewards, TrustState = player.Game.TrustPoints, RewardId = rewardId };
    }
}

/// <summary>
/// Finishes through the village and returns its buildings as they stand afterwards.
/// </summary>
internal sealed class CheatCompleteBuildingsHandler : PlayerCommandHandler<CheatCompleteBuildingsRequest, CheatCompleteBuildingsResponse>
{
    protected override CheatCompleteBuildingsResponse Handle(CheatCompleteBuildingsRequest request, Player player)
    {
        player.Village.FinishAll();
        return new CheatCompleteBuildingsResponse { BuildingsState = player.Village.Buildings };
    }
}

internal sealed class CheatResetBuildingsHandler : PlayerCommandHandler<CheatResetBuildingsRequest, CheatResetBuildingsResponse>
{
    protected override CheatResetBuildingsResponse Handle(CheatResetBuildingsRequest request, Player player)
    {
        // Comes before the search, so that the levels compared below are those that finishing
        // leaves behind.
        player.Village.FinishAll();
        // Buildings at level 0 are left alone: levels 0, 1 and 4 become 0, 1 and 1. FindAll makes
        // a list of its own, so SetLevel doesn't disturb the loop.
        foreach (var open in player.Village.Buildings.BuildingsLevelsEntryPoint.FindAll(building => building.Level > 0))
        {
            player.Village.SetLevel((BuildingType)open.Building, 1).NewUpgrade = false;
        }

        return new CheatResetBuildingsResponse { BuildingsState = player.Village.Buildings };
    }
}

internal sealed class CheatResetAlphaRulesHandler : PlayerCommandHandler<CheatResetAlphaRulesRequest, CheatResetAlphaRulesResponse>
{
    protected override CheatResetAlphaRulesResponse Handle(CheatResetAlphaRulesRequest request, Player player)
    {
        // A player without this data has nothing to forget, and the command still succeeds.
        player.Game.MiscellaneousData?.AlphaRulesSeen.Clear();
        return new CheatResetAlphaRulesResponse();
    }
}

internal sealed class CheatUnreadMailHandler : PlayerCommandHandler<CheatMsgcenterUnreadAllRequest, BackendResponse>
{
    protected override BackendResponse Handle(CheatMsgcenterUnreadAllRequest request, Player player)
    {
        player.Mail.MarkAllAsUnread();
        return new BackendResponse();
    }
}

/// <summary>
/// Replenishes the arena shop and empties its pool before the shop's state is returned.
/// </summary>
internal sealed class CheatRestockPvpShopHandler : PlayerCommandHandler<CheatRestockPvpShopRequest, CheatRestockPvpShopResponse>
{
    protected override CheatRestockPvpShopResponse Handle(CheatRestockPvpShopRequest request, Player player)
    {
        player.Shop.Arena.Replenish();
        player.Shop.State.PvpPool.Clear();
        return new CheatRestockPvpShopResponse { ShopState = player.Shop.State };
    }
}
