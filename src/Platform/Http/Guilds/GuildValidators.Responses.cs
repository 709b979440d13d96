/*
 * Turns guild replies that report trouble as data into failures for the caller. Replies with a
 * failure reason go to RefuseAny, which gets only the reason, or to Refuse, which also gets a
 * table pairing codes with messages. Two methods look at the data itself and throw
 * HttpResponseException when something needed is missing: the chat channel check does so after
 * Refuse has seen the reason, the profile check without any reason at all. The methods keep no
 * state, so each reply is judged on its own.
 */
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

public static partial class GuildValidators
{
    /// <summary>
    /// Shared by the delete, kick and transfer checks, so an edit here changes what all three say.
    /// Removal has its own sentence.
    /// </summary>
    private const string NotAuthorized = "The caller is not the guild master or does not have the guild permission to do this action.";
    private const string NotInGuild = "The caller is not in a guild.";

    /// <summary>
    /// No table of messages is passed, so a new code in the reply's enum needs no change here, but
    /// it gets no sentence of its own either.
    /// </summary>
    [Validator]
    public static void ValidateCreateGuild(CreateGuildResponse response) => RefuseAny(response, response.FailureReason);

    [Validator]
    public static void ValidateEditGuild(EditGuildResponse response) => RefuseAny(response, response.FailureReason);

    [Validator]
    public static void ValidateQuitGuild(QuitGuildResponse response) => RefuseAny(response, response.FailureReason);

    [Validator]
    public static void ValidateQuitJoinGuild(QuitJoinGuildResponse response) =>
        RefuseAny(response, response.FailureReason);

    [Validator]
    public static void ValidateAcceptGuildInvite(AcceptGuildInviteResponse response) =>
        RefuseAny(response, response.FailureReason);

    [Validator]
    public static void ValidateSendGuildInviteByGamerId(SendGuildInviteByGamerIdResponse response) =>
        RefuseAny(response, response.FailureReason);

    [Validator]
    public static void ValidateChangeGuildRole(ChangeGuildRoleResponse response) =>
        RefuseAny(response, response.FailureReason);

    [Validator]
    public static void ValidateDeclineGuildInvite(DeclineGuildInviteResponse response) => Refuse(
        response,
        response.FailureReason,
        (DeclineGuildInviteResponse.FailureReasonCode.InvitationNotFound, "Invitation not found."));

    /// <summary>
    /// Takes both texts from the constants above, so a refused deletion reads the same as other
    /// commands refused for the same cause.
    /// </summary>
    [Validator]
    public static void ValidateDeleteGuild(DeleteGuildResponse response) => Refuse(
        response,
        response.FailureReason,
        (DeleteGuildResponse.FailureReasonCode.IsNotAuthorized, NotAuthorized),
        (DeleteGuildResponse.FailureReasonCode.IsNotInGuild, NotInGuild));

    [Validator]
    public static void ValidateKickGuildMember(KickGuildMemberResponse response) => Refuse(
        response,
        response.FailureReason,
        (KickGuildMemberResponse.FailureReasonCode.IsNotAuthorized, NotAuthorized));

    [Validator]
    public static void ValidateRemoveGuildMember(RemoveGuildMemberResponse response) => Refuse(
        response,
        response.FailureReason,
        (RemoveGuildMemberResponse.FailureReasonCode.IsNotAuthorized,
            "The caller does not have the permission to remove players from the guild."));

    [Validator]
    public static void ValidateTransferGuildMastership(TransferGuildMastershipResponse response) => Refuse(
        response,
        response.FailureReason,
        (TransferGuildMastershipResponse.FailureReasonCode.PlayerNotInGuild, "The account is not in the caller's guild."),
        (TransferGuildMastershipResponse.FailureReasonCode.IsNotAuthorized, NotAuthorized),
        (TransferGuildMastershipResponse.FailureReasonCode.IsCallerAccountId, "The input account Id is the same as this caller's."));

    /// <summary>
    /// The five pairs cover each code of JoinGuildResponse.FailureReasonCode except None. A code
    /// added to that enum needs a pair here to have its own message.
    /// </summary>
    [Validator]
    public static void ValidateJoinGuildResponse(JoinGuildResponse response) => Refuse(
        response,
        response.FailureReason,
        (JoinGuildResponse.FailureReasonCode.AlreadyInGuild, "The caller is already in a guild."),
        (JoinGuildResponse.FailureReasonCode.TooManyPendingRequests,
            "The requested guild has too many pending join requests and cannot receive any more."),
        (JoinGuildResponse.FailureReasonCode.GuildNotFound, "A guild with the given Id does not exist."),
        (JoinGuildResponse.FailureReasonCode.RequestAlreadyExists, "The player has already sent a join request to this guild."),
        (JoinGuildResponse.FailureReasonCode.Banned, "The player is banned from this guild."));

    /// <summary>
    /// ErrorReporting covers two causes that the reply doesn't tell apart, an unknown guild or
    /// texts already changed, so its message has to name both.
    /// </summary>
    [Validator]
    public static void ValidateReportGuild(ReportGuildResponse response) => Refuse(
        response,
        response.FailureReason,
        (ReportGuildResponse.FailureReasonCode.ErrorReporting,
            "No guild found or the reported alias / description has already been changed."),
        (ReportGuildResponse.FailureReasonCode.PartiallyOutOfDate, "The Alias or (exclusively) the Description is out of date."));

    [Validator]
    public static void ValidateGetGuildLoopToken(GetGuildLoopTokenResponse response) => Refuse(
        response,
        response.FailureReason,
        (GetGuildLoopTokenResponse.FailureReasonCode.NotInGuild, NotInGuild),
        (GetGuildLoopTokenResponse.FailureReasonCode.NoServerAvailable, "No game servers are available."),
        (GetGuildLoopTokenResponse.FailureReasonCode.InternalError, "An internal error has occurred in the server."));

    [Validator]
    public static void ValidateGuildJoinShareableLink(GuildJoinShareableLinkResponse response) => Refuse(
        response,
        response.FailureReason,
        (GuildJoinShareableLinkResponse.FailureReasonCode.CallerNotInAGuild, "Caller is not in a guild"));

    [Validator]
    public static void ValidateGetGuildChatChannel(GetGuildChatChannelResponse response)
    {
        // Runs before the channel is looked at, so that a known reason such as NotInAGuild is
        // reported by name and not as the vaguer missing channel below.
        Refuse(
            response,
            response.FailureReason,
            (GetGuildChatChannelResponse.FailureReasonCode.NotInAGuild, "User is not currently in a guild."),
            (GetGuildChatChannelResponse.FailureReasonCode.InvalidPermission,
                "User does not have the rights to access this guild's chat channel."));
        // Covers a reply that got past Refuse and still has no channel, so code after this check
        // can use ChannelInfo without a null test.
        if (response.ChannelInfo == null)
        {
            throw new HttpResponseException(
                typeof(GetGuildChatChannelResponse), "An error occured trying to retrieve channel information.");
        }
    }

    [Validator]
    public static void ValidateGetGuildProfile(GuildProfileResponse response)
    {
        // The condition reads no failure reason, so an unknown guild is recognised by its gaps.
        // The id must be there, and an alias in at least one of two places: AliasInformation alone
        // is enough, and so is a non-empty GuildAlias.
        if (response.GuildId == null || (response.AliasInformation == null && string.IsNullOrEmpty(response.GuildAlias)))
        {
            // A missing id is shown as -1, which can't be mistaken for a real guild because valid
            // ids start at 1. With id 12 and no alias in either place, the message names 12.
            throw new HttpResponseException(
                typeof(GuildProfileResponse), $"The guild with the id : {response.GuildId ?? -1}, doesn't exist.");
        }
    }
}
