using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells what anybody may know of a player: the level, the teams, and how things stand in the arena.</summary>
internal sealed class GetPublicProfileHandler : CommandHandler<GetPublicProfileRequest, GetPublicProfileResponse>
{
    protected override GetPublicProfileResponse Handle(GetPublicProfileRequest request, Session session)
    {
        if (session.World.Accounts.Find(request.AccountId) is not { Player: not null } account)
        {
            throw new CommandException($"There is no player {request.AccountId}.", CommandException.ServerError);
        }

        var player = new Player(account, session.World);
        var game = player.Game;
        return new()
        {
            Xp = player.Wallet[ResourceType.Xp],
            Trophies = player.Arena.Trophies,
            Teams = game.TeamState.Teams,
            Dragon = game.Dragons.FindAll(dragon => game.TeamState.Teams.Exists(team => team.ContainsDragon(dragon.Uid))),
            DefensiveTeam = player.Arena.Defence,
        };
    }
}

/// <summary>A name is paid for when it is taken, so this only tells what is left.</summary>
internal sealed class RenameGamerIdHandler : PlayerCommandHandler<RenameGamerIdRequest, RenameGamerIdResponse>
{
    protected override RenameGamerIdResponse Handle(RenameGamerIdRequest request, Player player) => new() { UpdatedResources = player.Game.Resources };
}

/// <summary>The name and picture of a prepared player.</summary>
internal sealed class NameShare() : PlayerShare<NameShare.Name>("name")
{
    protected override void Apply(Name name, Player player)
    {
        // Several may begin as the same prepared player.
        var account = player.Account;
        account.GamerId = string.Create(CultureInfo.InvariantCulture, $"{name.Alias}#{(name.Tag + account.Id - 1) % 10000:D4}");
        (account.GamerIconId, account.GamerIdChangesLeft) = (name.Icon, SocialConfig.GamerIds - 1);
    }

    public sealed class Name
    {
        public string Alias { get; set; } = "";
        public int Tag { get; set; }
        public int Icon { get; set; }
    }
}
