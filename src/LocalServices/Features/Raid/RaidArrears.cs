using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Sends the keys that a guild's raids still owe to whoever is no longer a member, and so can't claim them any more.</summary>
internal sealed class RaidArrears : IGuildListener
{
    public void OnGuildChanged(GuildChange change, ServiceWorld world)
    {
        if (change.Kind is GuildChangeKind.Left or GuildChangeKind.Kicked or GuildChangeKind.Dissolved && !Neighbourhood.IsNeighbour(change.AccountId))
        {
            world.ChangePlayer(change.AccountId, player => Settle(player, change.Guild));
        }
    }

    private static void Settle(Player player, Guild guild)
    {
        if (GuildRaids.TakeBonusKeys(player, guild) is > 0 and var keys)
        {
            player.Mail.Keep(new Gift { Resource = ResourceType.AlphaKeys, Amount = keys }, RewardSource.Battle, "mail_raid_keys_title", "mail_raid_keys_text");
        }
    }
}
