using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Applies for a guild.</summary>
public sealed class JoinGuildRequest(JoinGuildBody body)
    : Request<JoinGuildBody, JoinGuildResponse>(HttpMethod.Post, "sendJoinGuildRequest", body);

/// <summary>Changes from the present guild, if any, to an open one.</summary>
public sealed class QuitJoinGuildRequest(QuitJoinGuildBody body)
    : Request<QuitJoinGuildBody, QuitJoinGuildResponse>(HttpMethod.Post, "quitJoinGuild", body);

/// <summary>Lets applicants in.</summary>
public sealed class AcceptJoinGuildRequest(AcceptJoinGuildBody body)
    : Request<AcceptJoinGuildBody, AcceptJoinGuildResponse>(HttpMethod.Post, "acceptJoinGuildRequest", body);

/// <summary>Turns applicants away.</summary>
public sealed class RefuseJoinGuildRequest(RefuseJoinGuildBody body)
    : Request<RefuseJoinGuildBody, RefuseJoinGuildResponse>(HttpMethod.Post, "refuseJoinGuildRequest", body);

/// <summary>Invites accounts into the guild.</summary>
public sealed class SendGuildInviteRequest(GuildInviteBody body)
    : Request<GuildInviteBody, GuildInviteResponse>(HttpMethod.Post, "sendGuildInvite", body);

/// <summary>Invites a player by his public name.</summary>
public sealed class SendGuildInviteByGamerId(SendGuildInviteByGamerIdBody body)
    : Request<SendGuildInviteByGamerIdBody, SendGuildInviteByGamerIdResponse>(HttpMethod.Post, "sendGuildInviteByGamerId", body);

/// <summary>Follows an invitation.</summary>
public sealed class AcceptGuildInviteRequest(AcceptGuildInviteBody body)
    : Request<AcceptGuildInviteBody, AcceptGuildInviteResponse>(HttpMethod.Post, "acceptGuildInvite", body);

/// <summary>Turns an invitation down.</summary>
public sealed class DeclineGuildInviteRequest(DeclineGuildInviteBody body)
    : Request<DeclineGuildInviteBody, DeclineGuildInviteResponse>(HttpMethod.Post, "declineGuildInvite", body);
