/*
 * Edits or drops the cached AccountGuildInfoResponse after the answer to a guild request.
 * ResponseWrite ties each handler to an answer type, and the handler gets the request, the answer
 * and the cache entry. Where these tell enough, it changes the entry through SetGuild or Change;
 * three handlers drop it without looking at the answer. A handler whose patterns do not match
 * returns false and leaves the entry alone.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Keeps the cached answer about the player's own guild in step with what he does. A refusal changes nothing.</summary>
[Interesting]
public static class GuildObservers
{
    /// <summary>
    /// The alias and icon come from the request and the id from the answer, so both must match.
    /// GuildRoleId is not set here and stays 0.
    /// </summary>
    [ResponseWrite(typeof(CreateGuildResponse), typeof(AccountGuildInfoResponse), 0)]
    public static bool CreateGuild(object? request, object? response, CacheEntry entry) =>
        request is CreateGuildBody body
        && response is CreateGuildResponse { FailureReason: CreateGuildResponse.FailureReasonCode.None } founded
        && SetGuild(entry, founded.GuildId, new GuildInfo { GuildAlias = body.GuildAlias, GuildIconId = body.GuildIconId, IsGuildMaster = true });

    /// <summary>
    /// GuildInfo is built anew, so what the request does not change is copied from the cached one;
    /// a field added to GuildInfo must be copied here too, or an edit loses it. Without a cached
    /// GuildInfo nothing is written.
    /// </summary>
    [ResponseWrite(typeof(EditGuildResponse), typeof(AccountGuildInfoResponse), 0)]
    public static bool EditGuild(object? request, object? response, CacheEntry entry) =>
        request is EditGuildBody body
        && response is EditGuildResponse { FailureReason: EditGuildResponse.FailureReasonCode.None }
        && entry.Object is AccountGuildInfoResponse { GuildInfo: { } old }
        && SetGuild(entry, body.GuildId, new GuildInfo
        {
            GuildAlias = body.GuildAlias,
            GuildIconId = body.GuildIconId,
            IsGuildMaster = old.IsGuildMaster,
            GuildRoleId = old.GuildRoleId,
        });

    /// <summary>
    /// The "or" belongs to the pattern, so SetGuild runs for a null answer as well as for None.
    /// DeleteGuild does not accept null.
    /// </summary>
    [ResponseWrite(typeof(QuitGuildResponse), typeof(AccountGuildInfoResponse), 0)]
    public static bool QuitGuild(object? request, object? response, CacheEntry entry) =>
        response is null or QuitGuildResponse { FailureReason: QuitGuildResponse.FailureReasonCode.None } && SetGuild(entry, null, null);

    [ResponseWrite(typeof(DeleteGuildResponse), typeof(AccountGuildInfoResponse), 0)]
    public static bool DeleteGuild(object? request, object? response, CacheEntry entry) =>
        response is DeleteGuildResponse { FailureReason: DeleteGuildResponse.FailureReasonCode.None } && SetGuild(entry, null, null);

    [ResponseWrite(typeof(QuitJoinGuildResponse), typeof(AccountGuildInfoResponse), 0)]
    public static bool QuitJoinGuild(object? request, object? response, CacheEntry entry) => entry.Drop();

    /// <summary>
    /// Neither the body nor the answer holds the new guild's alias, icon or role, so no GuildInfo
    /// can be written from them.
    /// </summary>
    [ResponseWrite(typeof(AcceptGuildInviteResponse), typeof(AccountGuildInfoResponse), 0)]
    public static bool AcceptGuildInviteGuild(object? request, object? response, CacheEntry entry) => entry.Drop();

    /// <summary>A refusal means that the invitation has lapsed, so it goes either way.</summary>
    [ResponseWrite(typeof(DeclineGuildInviteResponse), typeof(AccountGuildInfoResponse), 0)]
    public static bool DeclineGuildInvite(object? request, object? response, CacheEntry entry) =>
        request is DeclineGuildInviteBody body
        && entry.Change<AccountGuildInfoResponse>(cached => cached.GuildInvitations.RemoveAll(invitation => invitation.GuildId == body.GuildId));

    /// <summary>
    /// The cached GuildJoinRequests could otherwise still list applicants who have been let in.
    /// </summary>
    [ResponseWrite(typeof(AcceptJoinGuildResponse), typeof(AccountGuildInfoResponse), 0)]
    public static bool AcceptJoinGuild(object? request, object? response, CacheEntry entry) => entry.Drop();

    /// <summary>
    /// Sets the id and the details together so that they cannot contradict each other; two nulls
    /// mean no guild. Invitations and join requests stay as they are.
    /// </summary>
    private static bool SetGuild(CacheEntry entry, long? guildId, GuildInfo? info) =>
        entry.Change<AccountGuildInfoResponse>(cached => (cached.GuildId, cached.GuildInfo) = (guildId, info));
}
