/*
 * Answers what a player asks about raids outside of battle: the guild's raids and points, the
 * bonus for a finished raid, and the raid chest. Claims and the chest level live in the data that
 * GuildUpkeep.Update returns, while the raids come from GuildRaids.Of. Claim and Open do the work
 * and report a refusal as an Error inside the command, which the handlers pass on with Tell.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells the guild's raids and its points. A player without a guild gets none of either.</summary>
internal sealed class GetGuildSharedStorageHandler : PlayerCommandHandler<GetGuildSharedStorageRequest, GetGuildSharedStorageResponse>
{
    protected override GetGuildSharedStorageResponse Handle(GetGuildSharedStorageRequest request, Player player)
    {
        if (GuildRaids.Of(player) is not { } raids)
        {
            // Without a guild the command goes out empty, and no points command follows.
            player.Tell(new GetGuildWorldAlphaStorageCommand());
            return new();
        }

        var keys = player.Game.Resources.FindAll(resource => resource.Type == ResourceType.AlphaKeys);
        player.Tell(new GetGuildWorldAlphaStorageCommand { Storage = raids.Storage, StorageVersion = raids.Version, UpdatedResource = keys });
        player.Tell(new GetGuildAlphaPointsStorageCommand { Storage = raids.Points, StorageVersion = raids.Version });
        return new();
    }
}

/// <summary>Pays a fighter of a finished raid, once. An alpha that got away pays nothing, and is ticked off the same way.</summary>
internal sealed class ClaimAlphaEventHandler : PlayerCommandHandler<ClaimAlphaEventRequest, ClaimAlphaEventResponse>
{
    public static ClaimAlphaEventCommand Claim(Player player, long guildId, string uuid)
    {
        var (id, data) = (player.Account.Id, GuildUpkeep.Update(player));
        // The guild id must be that of the present guild, so a raid of a former guild can't be
        // claimed here.
        if (GuildRaids.Of(player) is not { } raids || raids.GuildId != guildId
            || raids.Find(uuid) is not { State: WorldAlphaState.Defeated or WorldAlphaState.Escaped } raid || !GuildRaids.HasFought(raid, id))
        {
            return new() { Error = new(ErrorType.GuildAlphaEventCollectNotDefeated, $"The player has fought in no finished raid {uuid} of his guild.") };
        }

        if (data.HasClaimed(guildId, uuid))
        {
            return new() { Error = new(ErrorType.GuildAlphaEventCollectAlreadyClaimed, $"The raid {uuid} has been claimed.") };
        }

        // The list is rebuilt from the history, so the ids of raids that have dropped out of it
        // are forgotten. With A, B and C in the history, A claimed before and C claimed now, it
        // becomes A and C.
        var claimed = raids.History.Where(any => any == raid || data.HasClaimed(guildId, any.Uuid)).Select(any => any.Uuid!).ToList();
        data.SetClaimed(guildId, claimed);
        // Only a defeated alpha pays keys and counts for the mission; an escaped one has just been
        // marked as claimed.
        if (raid.State == WorldAlphaState.Defeated)
        {
            RaidBattles.GiveKeys(player, raids.GetBonusKeys(raid, id));
            player.Missions.Count(MissionType.WorldAlphaDefeat);
        }

        return new() { UpdatedResource = player.Game.Resources, GuildWorldAlphaData = raids.Storage, UpdatedUUIDs = claimed };
    }

    protected override ClaimAlphaEventResponse Handle(ClaimAlphaEventRequest request, Player player)
    {
        player.Tell(Claim(player, request.GuildId, request.UUID));
        return new();
    }
}

/// <summary>Takes the keys for the player's raid chest, and sets the next one in its place.</summary>
internal sealed class ClaimAlphaChestHandler : PlayerCommandHandler<ClaimAlphaChestRequest, ClaimAlphaChestResponse>
{
    public static ClaimAlphaChestCommand Open(Player player)
    {
        var data = GuildUpkeep.Update(player);
        // A level for which there is no chest is refused with the same error as too few keys.
        // Holding exactly the required number is enough, and leaves 0.
        if (player.Content.Options.GetAlphaChest((int)data.CurrentChestLevel) is not { } chest || player.Wallet[ResourceType.AlphaKeys] < chest.RequiredKeys)
        {
            return new() { Error = new(ErrorType.GuildCollectNotEnoughKeys, "The player has too few keys for the raid chest.") };
        }

        player.Wallet[ResourceType.AlphaKeys] -= chest.RequiredKeys;
        var rewards = player.Rewards.Give(chest.RewardGuid);
        // The level is raised before it is sent, so a chest opened at level 3 answers with 4. The
        // resources are read after the price and the rewards, and show both.
        return new() { UpdatedResource = player.Game.Resources, Rewards = rewards, UpdatedChestLevel = ++data.CurrentChestLevel, Trust = player.Game.TrustPoints };
    }

    protected override ClaimAlphaChestResponse Handle(ClaimAlphaChestRequest request, Player player)
    {
        player.Tell(Open(player));
        return new();
    }
}
