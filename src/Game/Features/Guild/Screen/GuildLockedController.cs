using OmbrelNet.GameServer;

namespace Social;

/// <summary>Shows the gate to a player who can't get at guilds.</summary>
public sealed class GuildLockedController : GuildController
{
    public GuildLockedController(SocialManager socialManager) : base(socialManager) => Connections.Connect(Views.ShowLockedView, Manager.Navigation.ShowLockedView);
}
