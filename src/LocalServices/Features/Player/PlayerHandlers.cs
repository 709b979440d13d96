/*
 * Answers a player's requests to read the game, grow energies, save teams, buy resources for runes
 * and note which alpha rules were read. A handler checks its request first, throwing a
 * CommandException for what can't be granted, and then changes the player's game in memory.
 * Answers that carry resources are built from the game after the change, so they show what it
 * left. Both purchases meet in UpsellBuyResourceHandler.Sell, which is where the rule for a price
 * and the order of payment live.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells everything that is kept of the player.</summary>
internal sealed class GetPlayerGameHandler : PlayerCommandHandler<GetPlayerGameRequest, GetPlayerGameResponse>
{
    /// <summary>
    /// These objects are made once for the handler and used again for later requests, so an upkeep
    /// has to take its player from Apply and keep none in a field.
    /// </summary>
    private readonly IPlayerUpkeep[] _upkeep = Discovery.MakeAll<IPlayerUpkeep>();

    protected override GetPlayerGameResponse Handle(GetPlayerGameRequest request, Player player)
    {
        // Comes before the upkeep and the energies, so that both already work on what the
        // concluded battles leave behind.
        if (request.FirstGet)
        {
            player.Battles.Conclude();
        }

        Array.ForEach(_upkeep, upkeep => upkeep.Apply(player));
        // The keys are copied to a list first, so the loop doesn't rely on the dictionary staying
        // unchanged while Grow runs. Without a config for energies the list is empty and nothing
        // grows.
        foreach (var energy in player.Content.Options.EnergyConfig?.EnergyConfigForType?.Keys.ToList() ?? [])
        {
            player.Energies.Grow(energy);
        }

        return new GetPlayerGameResponse { Data = player.Game };
    }
}

internal sealed class GetPlayerResourcesHandler : PlayerCommandHandler<GetPlayerResourcesRequest, GetPlayerResourcesResponse>
{
    protected override GetPlayerResourcesResponse Handle(GetPlayerResourcesRequest request, Player player) =>
        new() { Resources = player.Game.Resources };
}

internal sealed class RefillRerollsHandler : PlayerCommandHandler<ArenaRerollAutoRefillRequest, ArenaRerollAutoRefillResponse>
{
    protected override ArenaRerollAutoRefillResponse Handle(ArenaRerollAutoRefillRequest request, Player player)
    {
        var since = player.Energies.Grow(ResourceType.ArenaReroll).Timestamp;
        // Skipped for a player without arena data; the answer carries the timestamp all the same.
        player.Game.ArenaPrivateData?.RerollTimestamp = since;
        return new ArenaRerollAutoRefillResponse { UpdatedResources = player.Game.Resources, Timestamp = since };
    }
}

/// <summary>Keeps the teams, if they are made of the player's own dragons, each in a place of its own.</summary>
internal sealed class SaveDragonTeamsHandler : PlayerCommandHandler<SaveDragonTeamsRequest, BackendResponse>
{
    protected override BackendResponse Handle(SaveDragonTeamsRequest request, Player player)
    {
        // All teams are checked before any is kept, so a single bad one leaves the saved teams as
        // they were.
        if (request.Teams.Count is < 1 or > PlayerTeamData.MostTeams || !request.Teams.TrueForAll(team => IsSound(team.Dragons, player)))
        {
            throw new CommandException("These teams can't be flown.", CommandException.ServerError);
        }

        // Replaces the whole list and merges nothing, so a team that the request leaves out is
        // gone.
        player.Game.TeamState.Teams = request.Teams;
        return new BackendResponse();
    }

    /// <summary>
    /// Counting distinct values finds doubles: two members that both stand at position 0 give one
    /// distinct position for a count of two, and the team is refused. Gaps are fine, so positions 0
    /// and 3 pass.
    /// </summary>
    private static bool IsSound(List<PlayerTeamData.Member> team, Player player) =>
        team.TrueForAll(member => player.KindOf(player.FindDragon(member.Uid)).Species.CanBeTrained() && member.Position is >= 0 and < PlayerTeamData.TeamSize)
        && team.DistinctBy(member => member.Uid).Count() == team.Count
        && team.DistinctBy(member => member.Position).Count() == team.Count;
}

/// <summary>Sells what is missing of a resource for runes, at the rate that the options name.</summary>
internal sealed class UpsellBuyResourceHandler : PlayerCommandHandler<UpsellBuyResourceRequest, UpsellBuyResourceResponse>
{
    public static void Sell(ResourceType resource, int amount, Player player)
    {
        var options = player.Content.Options;
        // Checked before a price is asked for, as the options may name no rate for this resource.
        if (!options.HasCurrencyConversionRateForResource(resource) || amount <= 0)
        {
            throw new CommandException($"{amount} {resource} can't be bought.", ErrorType.ShopNoSuchOffer);
        }

        // Spend throws before it takes anything when the runes don't suffice, so the resource
        // below is only added once it is paid for.
        player.Wallet.Spend(ResourceType.Rune, options.GetCostInRunes(resource, amount), ErrorType.ShopNotEnoughRunes);
        // The wallet doesn't compare this with the room in the village, so a purchase may fill the
        // stores beyond their capacity, where a reward would go to the mailbox.
        player.Wallet[resource] += amount;
    }

    protected override UpsellBuyResourceResponse Handle(UpsellBuyResourceRequest request, Player player)
    {
        // Enum.TryParse also accepts a number in a string, even one that no member has, so it is
        // the check of the rate in Sell that decides what is for sale.
        if (!Enum.TryParse<ResourceType>(request.ResourceID, out var resource) || !int.TryParse(request.ResourceAmount, out var amount))
        {
            throw new CommandException($"{request.ResourceAmount} {request.ResourceID} can't be bought.", ErrorType.ShopNoSuchOffer);
        }

        Sell(resource, amount, player);
        return new UpsellBuyResourceResponse { UpdatedResources = player.Game.Resources };
    }
}

/// <summary>Sells several kinds of scales at once, as far as the options name rates for them.</summary>
internal sealed class UpsellBuyDragonScaleHandler : PlayerCommandHandler<UpsellBuyDragonScaleRequest, UpsellBuyDragonScaleResponse>
{
    protected override UpsellBuyDragonScaleResponse Handle(UpsellBuyDragonScaleRequest request, Player player)
    {
        // Sold one after the other in the request's order, each paid from the runes that those
        // before it left.
        request.Resources.ForEach(wanted => UpsellBuyResourceHandler.Sell(wanted.Type, wanted.Amount, player));
        return new UpsellBuyDragonScaleResponse { UpdatedResources = player.Game.Resources };
    }
}

/// <summary>Remembers that the player has read the rules of a kind of alpha, so that they are shown once.</summary>
internal sealed class AlphaRuleSeenHandler : PlayerCommandHandler<AlphaRuleSeenRequest, AlphaRuleSeenResponse>
{
    protected override AlphaRuleSeenResponse Handle(AlphaRuleSeenRequest request, Player player)
    {
        var species = (DragonSpecies)request.AlphaSpecies;
        // The cast above accepts any number, so IsDefined has to sort out those that stand for no
        // species.
        if (!Enum.IsDefined(species) || !species.IsAlphaSpecies())
        {
            throw new CommandException($"{species} is no kind of alpha.", CommandException.ServerError);
        }

        // The data is created and stored on first use, so the entry made below lands in the
        // player's game and not in a passing copy.
        var seen = (player.Game.MiscellaneousData ??= new MiscellaneousData()).AlphaRulesSeen;
        seen[species.ToString()] = true;
        return new AlphaRuleSeenResponse { AlphaRulesSeen = seen };
    }
}
