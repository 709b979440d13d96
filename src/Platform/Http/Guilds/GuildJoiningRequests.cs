using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Applies for a guild.</summary>
public sealed class JoinGuildRequest(JoinGuildBody? body = null)
    : Request<JoinGuildBody, JoinGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "sendJoinGuildRequest", body);

/// <summary>Changes from the present guild, if any, to an open one.</summary>
public sealed class QuitJoinGuildRequest(QuitJoinGuildBody? body = null)
    : Request<QuitJoinGuildBody, QuitJoinGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "quitJoinGuild", body);

/// <summary>Lets applicants in.</summary>
public sealed class AcceptJoinGuildRequest(AcceptJoinGuildBody? body = null)
    : Request<AcceptJoinGuildBody, AcceptJoinGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "acceptJoinGuildRequest", body);

/// <summary>Turns applicants away.</summary>
public sealed class RefuseJoinGuildRequest(RefuseJoinGuildBody? body = null)
    : Request<RefuseJoinGuildBody, RefuseJoinGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "refuseJoinGuildRequest", body);

/// <summary>Invites accounts into the guild.</summary>
public sealed class SendGuildInviteRequest(GuildInviteBody? body = null)
    : Request<GuildInviteBody, GuildInviteResponse>(Routes.OutsideServices, HttpMethod.Post, "sendGuildInvite", body);

/// <summary>Invites a player by his public name.</summary>
public sealed class SendGuildInviteByGamerId(SendGuildInviteByGamerIdBody? body = null)
    : Request<SendGuildInviteByGamerIdBody, SendGuildInviteByGamerIdResponse>(
        Routes.OutsideServices, HttpMethod.Post, "sendGuildInviteByGamerId", body);

/// <summary>Follows an invitation.</summary>
public sealed class AcceptGuildInviteRequest(AcceptGuildInviteBody? body = null)
    : Request<AcceptGuildInviteBody, AcceptGuildInviteResponse>(Routes.OutsideServices, HttpMethod.Post, "acceptGuildInvite", body);

/// <summary>Turns an invitation down.</summary>
public sealed class DeclineGuildInviteRequest(DeclineGuildInviteBody? body = null)
    : Request<DeclineGuildInviteBody, DeclineGuildInviteResponse>(Routes.OutsideServices, HttpMethod.Post, "declineGuildInvite", body);
