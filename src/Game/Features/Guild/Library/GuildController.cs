using Kelvar.Core;
using OmbrelNet.GameServer;
using Social.GamerId;
using Hindrance = Kelvar.Hindrance;
using AcceptCode = OmbrelNet.WebServices.AcceptGuildInviteResponse.FailureReasonCode;

namespace Social;

/// <summary>
/// Base of what stands behind a panel or popup about guilds. It is opened by an event, asks the game for its view, and knows that
/// view only by a record of bindings, for which it gives a record of parameters.
/// </summary>
public abstract class GuildController(SocialManager socialManager) : IDisposable
{
    protected BusConnections Connections { get; } = new();

    protected SocialManager Social { get; } = socialManager;

    protected GuildManager Manager { get; } = socialManager.GetManager<GuildManager>();

    protected GuildModel Model { get; } = socialManager.GetModel<GuildModel>();

    protected GuildEventBus Events { get; } = socialManager.GetEventBus<GuildEventBus>();

    protected GuildViewEventBus Views { get; } = socialManager.GetEventBus<GuildViewEventBus>();

    public void Dispose() => Connections.Dispose();

    /// <summary>Nobody is in a guild without a name.</summary>
    /// <param name="meanwhile">Is done while the player is being asked.</param>
    protected void WithGamerId(Action proceed, Action? meanwhile = null)
    {
        var name = Social.GetManager<GamerIdManager>().AskForName();
        if (!name.IsDone)
        {
            meanwhile?.Invoke();
        }

        name.Then(proceed).Otherwise(why =>
        {
            if (why == Hindrance.Declined)
            {
                Manager.Navigation.TellThatNameIsNeeded();
            }
        });
    }

    protected void AcceptInvitation(GuildInvitationInfo invitation) => Manager.AcceptGuildInvite(invitation, code =>
    {
        if (code == AcceptCode.None)
        {
            Events.GuildJoined.Invoke();
            return;
        }

        Manager.RefreshProfile(invitation.Guild);
        Manager.Navigation.ShowError(code switch
        {
            AcceptCode.IsNotAuthorized => GuildErrorType.AcceptInviteGuildMaster,
            AcceptCode.GuildNotFound => GuildErrorType.AcceptInviteGuildNotFound,
            AcceptCode.InvitationNotFound => GuildErrorType.AcceptInviteInvitationNotFound,
            AcceptCode.InvitedPlayerLimit => GuildErrorType.AcceptInviteJoinLimit,
            AcceptCode.GuildIsFull => GuildErrorType.AcceptInviteFull,
            AcceptCode.ConcurrentAccess => GuildErrorType.AcceptInviteConcurrent,
            _ => GuildErrorType.Default,
        });
    });
}
