using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Asks for the player's own guild, invitations and applications.</summary>
public sealed class GetAccountGuildInfoRequest(AccountGuildInfoBody? body = null)
    : Request<AccountGuildInfoBody, AccountGuildInfoResponse>(Routes.OutsideServices, HttpMethod.Get, "accountGuildInfo", body);

/// <summary>Asks for all that is public about a guild.</summary>
public sealed class GetGuildProfileRequest(GuildProfileBody? body = null)
    : Request<GuildProfileBody, GuildProfileResponse>(Routes.OutsideServices, HttpMethod.Get, "guildProfile", body);

/// <summary>Asks for some guilds to choose from.</summary>
public sealed class BrowseRandomGuildRequest(BrowseRandomGuildBody? body = null)
    : Request<BrowseRandomGuildBody, BrowseRandomGuildResponse>(Routes.OutsideServices, HttpMethod.Get, "browseRandomGuild", body);

/// <summary>Asks whether the guild's new name and description are allowed.</summary>
public sealed class GetGuildChangeState(GetGuildChangeStateBody? body = null)
    : Request<GetGuildChangeStateBody, GetGuildChangeStateResponse>(
        Routes.OutsideServices, HttpMethod.Get, "currentGuildChangeState", body);

/// <summary>Asks for the server on which the guild plays together.</summary>
public sealed class GetGuildLoopToken(GetGuildLoopTokenBody? body = null)
    : Request<GetGuildLoopTokenBody, GetGuildLoopTokenResponse>(Routes.OutsideServices, HttpMethod.Get, "guildLoopToken", body);

/// <summary>Asks for the guild's chat room.</summary>
public sealed class GetGuildChatChannelRequest(GetGuildChatChannelBody? body = null)
    : Request<GetGuildChatChannelBody, GetGuildChatChannelResponse>(Routes.OutsideServices, HttpMethod.Get, "guildChatRoom", body);

/// <summary>Reads documents that guilds share.</summary>
public sealed class GetGuildOnlineStorages(GetGuildOnlineStoragesBody? body = null)
    : Request<GetGuildOnlineStoragesBody, GetGuildOnlineStoragesResponse>(
        Routes.OutsideServices, HttpMethod.Get, "guildOnlineStorages", body);

/// <summary>Founds a guild.</summary>
public sealed class CreateGuildRequest(CreateGuildBody? body = null)
    : Request<CreateGuildBody, CreateGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "createGuild", body);

/// <summary>Changes how the guild presents itself.</summary>
public sealed class EditGuildRequest(EditGuildBody? body = null)
    : Request<EditGuildBody, EditGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "editGuild", body);

/// <summary>Dissolves the guild.</summary>
public sealed class DeleteGuildRequest(DeleteGuildBody? body = null)
    : Request<DeleteGuildBody, DeleteGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "deleteGuild", body);

/// <summary>Leaves the guild.</summary>
public sealed class QuitGuildRequest(QuitGuildBody? body = null)
    : Request<QuitGuildBody, QuitGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "quitGuild", body);

/// <summary>Removes members from the guild.</summary>
public sealed class KickGuildMemberRequest(KickGuildMemberBody? body = null)
    : Request<KickGuildMemberBody, KickGuildMemberResponse>(Routes.OutsideServices, HttpMethod.Post, "kickGuildMember", body);

/// <summary>Makes another member the guild's leader.</summary>
public sealed class TransferGuildMastershipRequest(TransferGuildMastershipBody? body = null)
    : Request<TransferGuildMastershipBody, TransferGuildMastershipResponse>(
        Routes.OutsideServices, HttpMethod.Post, "transferMastership", body);

/// <summary>Tells the moderators about an improper name or description.</summary>
public sealed class ReportGuildRequest(ReportGuildBody? body = null)
    : Request<ReportGuildBody, ReportGuildResponse>(Routes.OutsideServices, HttpMethod.Post, "reportGuild", body);
