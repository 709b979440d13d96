using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>A guild is paid for when it is founded, so this only tells what is left.</summary>
internal sealed class CreateGuildHandler : PlayerCommandHandler<CreateGuildRequest, CreateGuildResponse>
{
    protected override CreateGuildResponse Handle(CreateGuildRequest request, Player player) => new() { UpdatedResources = player.Game.Resources };
}

/// <summary>Notes that the player has been in a guild.</summary>
internal sealed class JoinedGuildHandler : PlayerCommandHandler<JoinedGuildRequest, JoinedGuildResponse>
{
    protected override JoinedGuildResponse Handle(JoinedGuildRequest request, Player player) => new() { GuildData = GuildUpkeep.Update(player) };
}

/// <summary>Gives each player a first guild chest, and lets the neighbours know of one who has no guild.</summary>
internal sealed class GuildUpkeep : IPlayerUpkeep
{
    public static PlayerGuildData Update(Player player)
    {
        var data = player.Game.GuildData ??= new() { IsGuildVirgin = true };
        data.CurrentChestLevel = Math.Max(data.CurrentChestLevel, 1);
        data.EventClaimUUIDs ??= [];
        if (data.IsGuildVirgin && player.World.Guilds.Of(player.Account.Id) != null)
        {
            player.Missions.Count(MissionType.JoinGuild, 1);
            data.IsGuildVirgin = false;
        }

        return data;
    }

    public void Apply(Player player)
    {
        Update(player);
        GuildLife.Court(player);
    }
}
