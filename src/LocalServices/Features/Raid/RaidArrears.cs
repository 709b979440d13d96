using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// Settles with whoever is no longer a member: he gets the keys that the guild's raids still owe him by mail, because he can't claim them
/// any more, and the energy back for a battle that he is in the middle of and that no longer counts.
/// </summary>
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

        if (player.State.Battle is { Type: BattleType.WorldAlpha, Outcome: null, Energy: { } energy } battle && GuildRaids.IsOpen(player.World, guild, battle.BattleId))
        {
            player.State.Battle = battle with { Energy = null };
            player.Wallet[energy.EnergyType] += battle.IsUnpaid ? 0 : energy.Cost;
            player.Tell(new GetPlayerResourcesEvent { Resources = player.Game.Resources });
        }
    }
}
