using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Asks for the player's own guild, invitations and applications.</summary>
public sealed class GetAccountGuildInfoRequest()
    : Request<AccountGuildInfoBody, AccountGuildInfoResponse>(HttpMethod.Get, "accountGuildInfo", null);

/// <summary>Asks for all that is public about a guild.</summary>
public sealed class GetGuildProfileRequest(GuildProfileBody body)
    : Request<GuildProfileBody, GuildProfileResponse>(HttpMethod.Get, "guildProfile", body);

/// <summary>Asks for some guilds to choose from.</summary>
public sealed class BrowseRandomGuildRequest()
    : Request<BrowseRandomGuildBody, BrowseRandomGuildResponse>(HttpMethod.Get, "browseRandomGuild", null);

/// <summary>Asks whether the guild's new name and description are allowed.</summary>
public sealed class GetGuildChangeState()
    : Request<GetGuildChangeStateBody, GetGuildChangeStateResponse>(HttpMethod.Get, "currentGuildChangeState", null);

/// <summary>Asks for the server on which the guild plays together.</summary>
public sealed class GetGuildLoopToken()
    : Request<GetGuildLoopTokenBody, GetGuildLoopTokenResponse>(HttpMethod.Get, "guildLoopToken", null);

/// <summary>Asks for the guild's chat room.</summary>
public sealed class GetGuildChatChannelRequest()
    : Request<GetGuildChatChannelBody, GetGuildChatChannelResponse>(HttpMethod.Get, "guildChatRoom", null);

/// <summary>Reads documents that guilds share.</summary>
public sealed class GetGuildOnlineStorages(GetGuildOnlineStoragesBody body)
    : Request<GetGuildOnlineStoragesBody, GetGuildOnlineStoragesResponse>(HttpMethod.Get, "guildOnlineStorages", body);

/// <summary>Founds a guild.</summary>
public sealed class CreateGuildRequest(CreateGuildBody body)
    : Request<CreateGuildBody, CreateGuildResponse>(HttpMethod.Post, "createGuild", body);

/// <summary>Changes how the guild presents itself.</summary>
public sealed class EditGuildRequest(EditGuildBody body)
    : Request<EditGuildBody, EditGuildResponse>(HttpMethod.Post, "editGuild", body);

/// <summary>Dissolves the guild.</summary>
public sealed class DeleteGuildRequest(DeleteGuildBody body)
    : Request<DeleteGuildBody, DeleteGuildResponse>(HttpMethod.Post, "deleteGuild", body);

/// <summary>Leaves the guild.</summary>
public sealed class QuitGuildRequest()
    : Request<QuitGuildBody, QuitGuildResponse>(HttpMethod.Post, "quitGuild", null);

/// <summary>Removes members from the guild.</summary>
public sealed class KickGuildMemberRequest(KickGuildMemberBody body)
    : Request<KickGuildMemberBody, KickGuildMemberResponse>(HttpMethod.Post, "kickGuildMember", body);

/// <summary>Makes another member the guild's leader.</summary>
public sealed class TransferGuildMastershipRequest(TransferGuildMastershipBody body)
    : Request<TransferGuildMastershipBody, TransferGuildMastershipResponse>(HttpMethod.Post, "transferMastership", body);

/// <summary>Tells the moderators about an improper name or description.</summary>
public sealed class ReportGuildRequest(ReportGuildBody body)
    : Request<ReportGuildBody, ReportGuildResponse>(HttpMethod.Post, "reportGuild", body);
