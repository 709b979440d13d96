using Kelvar.Core;
using OmbrelNet.GameServer;
using Social.GamerId;
using AcceptCode = OmbrelNet.WebServices.AcceptGuildInviteResponse.FailureReasonCode;

namespace Social;

/// <summary>
/// Base of what stands behind a panel or popup about guilds. It is opened by an event, asks the game for its view, and knows that
/// view only by a record of bindings, for which it gives a record of parameters.
/// </summary>
public abstract class GuildController(SocialManager socialManager) : IDisposable
{
    private readonly BusConnections _atTheGate = new();

    protected BusConnections Connections { get; } = new();

    protected SocialManager Social { get; } = socialManager;

    protected GuildManager Manager { get; } = socialManager.GetManager<GuildManager>();

    protected GuildModel Model { get; } = socialManager.GetModel<GuildModel>();

    protected GuildEventBus Events { get; } = socialManager.GetEventBus<GuildEventBus>();

    protected GuildViewEventBus Views { get; } = socialManager.GetEventBus<GuildViewEventBus>();

    private bool HasGamerId => Social.GetModel<GamerIdModel>().GamerInfo.Alias.Length > 0;

    public void Dispose()
    {
        Connections.Dispose();
        _atTheGate.Dispose();
    }

    /// <summary>Nobody is in a guild without a name. A player who has none is asked for one first, and may decline.</summary>
    /// <param name="meanwhile">Is done while the player is being asked.</param>
    protected void WithGamerId(Action proceed, Action? meanwhile = null)
    {
        if (HasGamerId)
        {
            proceed();
            return;
        }

        var names = Social.GetEventBus<GamerIdEventBus>();
        _atTheGate.Dispose();
        _atTheGate.Connect(names.ChangeCompleted, () =>
        {
            _atTheGate.Dispose();
            if (HasGamerId)
            {
                proceed();
            }
        });
        meanwhile?.Invoke();
        names.Change.Invoke(ChangeGamerIdContext.Gate);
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
