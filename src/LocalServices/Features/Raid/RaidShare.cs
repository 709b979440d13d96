using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>A prepared player's raid chest, and his attacks on the alpha of the day, if one is there.</summary>
internal sealed class RaidShare() : PlayerShare<RaidShare.Progress>("raid")
{
    protected override void Apply(Progress progress, Player player)
    {
        GuildUpkeep.Update(player).CurrentChestLevel = progress.Chest;
        player.Wallet[ResourceType.AlphaKeys] = progress.Keys;
        if (GuildRaids.Of(player) is { Current: { State: WorldAlphaState.InProgress } raid } raids)
        {
            progress.Attacks.ForEach(damage => raids.Strike(raid, player.Account.Id, damage));
        }
    }

    public sealed class Progress
    {
        public int Chest { get; set; } = 1;

        public int Keys { get; set; }

        /// <summary>The damage of each.</summary>
        public List<int> Attacks { get; set; } = [];
    }
}
