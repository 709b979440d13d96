/*
 * Checks guild commands on the way out and the replies to them. A body check calls the rules for
 * single values in turn, such as IsAliasValid and IsGuildIdValid, which hand their condition and
 * message to Require. A reply check hands the failure reason to RefuseAny or Refuse, and two of
 * them also test the data that came back. Many commands have two overloads of one name, told apart
 * by the parameter type: a body for the request, a response for the answer. Nothing is stored
 * between calls.
 */
using System.Text.RegularExpressions;
using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

/// <summary>What must be right in a command about guilds, and what the services may refuse.</summary>
[Interesting]
public static partial class GuildValidators
{
    /// <summary>
    /// These limits are public constants, so other assemblies copy their values when they are
    /// compiled; after a change those must be rebuilt too. Both ends count as valid: aliases of 5
    /// and of 25 characters pass.
    /// </summary>
    public const int ShortestAlias = 5;
    public const int LongestAlias = 25;
    public const int LongestDescription = 140;

    /// <summary>
    /// Used by the two commands that can name a guild by id or by alias, for the case where neither
    /// is given.
    /// </summary>
    private const string NoGuildNamed = "A valid guildId or exactGuildAlias must be provided.";
    private const string NotAuthorized = "The caller is not the guild master or does not have the guild permission to do this action.";
    private const string NotInGuild = "The caller is not in a guild.";

    /// <summary>The greatest number that every reader of JSON keeps exactly.</summary>
    private const long GreatestIconId = (1L << 53) - 1;

    /// <summary>
    /// The checks run in the order written, so a body with a bad alias and a bad icon is reported
    /// for the alias.
    /// </summary>
    [Validator]
    public static void ValidateCreateGuild(CreateGuildBody body)
    {
        IsAliasValid(body.GuildAlias);
        IsDescriptionValid(body.GuildDescription);
        IsIconIdValid(body.GuildIconId);
        IsLocationCodeValid(body.GuildLocationCode);
    }

    /// <summary>
    /// The alias is checked here as strictly as at creation, so an edit must carry a complete,
    /// valid alias even if only the icon is to change.
    /// </summary>
    [Validator]
    public static void ValidateEditGuild(EditGuildBody body)
    {
        IsGuildIdValid(body.GuildId);
        IsAliasValid(body.GuildAlias);
        IsDescriptionValid(body.GuildDescription);
        IsIconIdValid(body.GuildIconId);
    }

    /// <summary>
    /// A body whose id was never set holds 0, which fails because ids start at 1.
    /// </summary>
    [Validator]
    public static void ValidateDeleteGuild(DeleteGuildBody body) => IsGuildIdValid(body.GuildId);

    [Validator]
    public static void ValidateJoinGuildRequest(JoinGuildBody body) => IsGuildIdValid(body.GuildId);

    /// <summary>
    /// Unlike the plain guild commands, this one takes the account too, because the sender's id is
    /// checked together with it.
    /// </summary>
    [Validator]
    public static void ValidateAcceptGuildInvite(AcceptGuildInviteBody body, IAccountInformation account)
    {
        IsAccountIdValid(body.AccountIdSender, account);
        IsGuildIdValid(body.GuildId);
    }

    [Validator]
    public static void ValidateDeclineGuildInvite(DeclineGuildInviteBody body, IAccountInformation account)
    {
        IsAccountIdValid(body.AccountIdSender, account);
        IsGuildIdValid(body.GuildId);
    }

    [Validator]
    public static void ValidateTransferGuildMastership(TransferGuildMastershipBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateSendGuildInviteByGamerId(SendGuildInviteByGamerIdBody body) =>
        IsGamerIdValid(body.GamerId);

    /// <summary>
    /// Only the presence of a token is tested. Whether it is well formed, expired or used is for
    /// the reply to say, through codes such as BadFormatToken and TokenHasExpired.
    /// </summary>
    [Validator]
    public static void ValidateJoinGuildByToken(JoinGuildByTokenBody body) =>
        Require(!string.IsNullOrEmpty(body.Token), "Invalid guild Id token.");

    [Validator]
    public static void ValidateGetGuildProfile(GuildProfileBody body)
    {
        // An id of 0 counts as no id here, so 0 without an alias gives the NoGuildNamed message. A
        // negative id gets past this line and is caught by AreGivenNamesValid.
        Require(body.GuildId is not (null or 0) || !string.IsNullOrEmpty(body.GuildAlias), NoGuildNamed);
        AreGivenNamesValid(body.GuildId, body.GuildAlias);
    }

    /// <summary>
    /// Exactly one of id and alias may name the guild. The two Require calls split this into "none
    /// given" and "both given", so that each case has its own message.
    /// </summary>
    [Validator]
    public static void ValidateQuitJoinGuild(QuitJoinGuildBody body)
    {
        var hasAlias = !string.IsNullOrEmpty(body.ExactGuildAlias);
        // Only null counts as a missing id here: 0 without an alias passes this line and then
        // fails as an invalid id.
        Require(body.GuildId != null || hasAlias, NoGuildNamed);
        // Id 12 with alias "Night Owls" stops here; id 12 alone, or the alias alone, goes on.
        Require(
            body.GuildId == null || !hasAlias,
            "One and only one of these 2 parameters must be provided. guildId "
            + $": {body.GuildId}, exactGuildAlias : \"{body.ExactGuildAlias}\".");
        AreGivenNamesValid(body.GuildId, body.ExactGuildAlias);
    }

    /// <summary>
    /// Checks whichever names are present and leaves it to the caller to decide how many there must
    /// be. Only null means absent: an id of 0 or an empty alias is still checked, and fails.
    /// </summary>
    private static void AreGivenNamesValid(long? guildId, string? guildAlias)
    {
        if (guildId is { } id)
        {
            IsGuildIdValid(id);
        }

        if (guildAlias != null)
        {
            IsAliasValid(guildAlias);
        }
    }

    /// <summary>
    /// Passes the reason without a table, as do the other checks that use RefuseAny. Commands whose
    /// codes have sentences written for them use Refuse instead.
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
    /// The pairs tie codes to texts by enum member, so their order in the list carries no meaning
    /// of its own as long as each code is listed once.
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

    /// <summary>
    /// Kicking has the same code name, but in an enum of its own, so the two refusals can be worded
    /// differently.
    /// </summary>
    [Validator]
    public static void ValidateRemoveGuildMember(RemoveGuildMemberResponse response) => Refuse(
        response,
        response.FailureReason,
        (RemoveGuildMemberResponse.FailureReasonCode.IsNotAuthorized,
            "The caller does not have the permission to remove players from the guild."));

    /// <summary>
    /// Of the three codes, PlayerNotInGuild and IsCallerAccountId are about the account chosen as
    /// the new master, while IsNotAuthorized is about the caller.
    /// </summary>
    [Validator]
    public static void ValidateTransferGuildMastership(TransferGuildMastershipResponse response) => Refuse(
        response,
        response.FailureReason,
        (TransferGuildMastershipResponse.FailureReasonCode.PlayerNotInGuild, "The account is not in the caller's guild."),
        (TransferGuildMastershipResponse.FailureReasonCode.IsNotAuthorized, NotAuthorized),
        (TransferGuildMastershipResponse.FailureReasonCode.IsCallerAccountId, "The input account Id is the same as this caller's."));

    /// <summary>
    /// Lists all codes of the enum but None. The name ends in Response because the request check is
    /// called ValidateJoinGuildRequest; the two aren't overloads of one name.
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

    [Validator]
    public static void ValidateReportGuild(ReportGuildResponse response) => Refuse(
        response,
        response.FailureReason,
        (ReportGuildResponse.FailureReasonCode.ErrorReporting,
            "No guild found or the reported alias / description has already been changed."),
        (ReportGuildResponse.FailureReasonCode.PartiallyOutOfDate, "The Alias or (exclusively) the Description is out of date."));

    /// <summary>
    /// Mixes a refusal that depends on the caller, NotInGuild, with two that lie with the service,
    /// NoServerAvailable and InternalError.
    /// </summary>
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
        // The reason is dealt with first. If the null test below came first, a caller without
        // permission would only be told that channel information couldn't be retrieved.
        Refuse(
            response,
            response.FailureReason,
            (GetGuildChatChannelResponse.FailureReasonCode.NotInAGuild, "User is not currently in a guild."),
            (GetGuildChatChannelResponse.FailureReasonCode.InvalidPermission,
                "User does not have the rights to access this guild's chat channel."));
        // A reply without a listed reason can still lack the channel; this turns that into an
        // exception here instead of a null reference later.
        if (response.ChannelInfo == null)
        {
            throw new HttpResponseException(
                typeof(GetGuildChatChannelResponse), "An error occured trying to retrieve channel information.");
        }
    }

    [Validator]
    public static void ValidateGetGuildProfile(GuildProfileResponse response)
    {
        // Three cases fail: no id; an id but neither AliasInformation nor GuildAlias; an id with
        // an empty GuildAlias and no AliasInformation. The id alone isn't taken as proof that the
        // guild exists.
        if (response.GuildId == null || (response.AliasInformation == null && string.IsNullOrEmpty(response.GuildAlias)))
        {
            // The exception is given the response type, so a handler can tell which reply failed
            // without reading the message.
            throw new HttpResponseException(
                typeof(GuildProfileResponse), $"The guild with the id : {response.GuildId ?? -1}, doesn't exist.");
        }
    }

    /// <summary>
    /// The set is negated, so one match anywhere is enough to reject. Tabs, line breaks, accents
    /// and punctuation are all outside it.
    /// </summary>
    [GeneratedRegex("[^0-9A-Za-z ]")]
    public static partial Regex AliasRegex { get; }

    /// <summary>
    /// Knows only the plain space. That is enough because the character tests, which run before it,
    /// already stop other white space.
    /// </summary>
    [GeneratedRegex("^ +| +$| {2,}")]
    public static partial Regex SpacesRegex { get; }

    /// <summary>
    /// Wider than the alias set: it adds punctuation and vowels with grave, acute and circumflex
    /// accents. Other letters, such as ç, ñ and ü, are rejected, and so are &amp; and &lt;.
    /// </summary>
    [GeneratedRegex("""[^0-9A-Za-z !"#'()*+,\-./:;?@àèìòùÀÈÌÒÙáéíóúýÁÉÍÓÚÝâêîôûÂÊÎÔÛ]""")]
    public static partial Regex DescriptionRegex { get; }

    /// <summary>
    /// Goes from presence to characters, spaces and length. " Owl" is both badly spaced and too
    /// short, and is reported as TooManySpaces because that test comes sooner.
    /// </summary>
    public static void IsAliasValid(string? guildAlias)
    {
        // An empty alias shares the reason TooSmall with one of 1 to 4 characters; only the
        // message differs. The tests below rely on a null alias not getting past this line.
        Check(!string.IsNullOrEmpty(guildAlias), "Guild alias is null or empty.", GuildAliasValidatorException.ValidatorReason.TooSmall);
        Check(
            !AliasRegex.IsMatch(guildAlias!),
            $"Guild alias \"{guildAlias}\" has invalid characters.",
            GuildAliasValidatorException.ValidatorReason.InvalidCharacters);
        Check(
            !SpacesRegex.IsMatch(guildAlias!),
            $"Guild alias \"{guildAlias}\" has too many spaces.",
            GuildAliasValidatorException.ValidatorReason.TooManySpaces);
        // By now the alias is plain ASCII, so Length equals the number of characters seen. "Owls"
        // has 4 and fails, "Owls1" has 5 and passes.
        Check(
            guildAlias!.Length >= ShortestAlias,
            $"Guild alias \"{guildAlias}\" is too short, minimum is {ShortestAlias}.",
            GuildAliasValidatorException.ValidatorReason.TooSmall);
        Check(
            guildAlias.Length <= LongestAlias,
            $"Guild alias \"{guildAlias}\" is too long, maximum is {LongestAlias}.",
            GuildAliasValidatorException.ValidatorReason.TooLong);

        // Joins the message for people with a typed reason for code, so a caller can tell TooSmall
        // from TooLong without reading the text.
        static void Check(bool isRight, string message, GuildAliasValidatorException.ValidatorReason reason) =>
            Require(isRight, message, new GuildAliasValidatorException(reason));
    }

    /// <summary>A guild needs no description.</summary>
    public static void IsDescriptionValid(string? guildDescription)
    {
        // From here on null and "" are the same, and there is no lower limit, so both pass. A
        // description of a single space does not: the spaces test rejects it.
        var text = guildDescription ?? "";
        Check(
            !DescriptionRegex.IsMatch(text),
            $"Guild description \"{text}\" has invalid characters.",
            GuildDescriptionValidatorException.ValidatorReason.InvalidCharacters);
        Check(
            !SpacesRegex.IsMatch(text),
            $"Guild description \"{text}\" has too many spaces.",
            GuildDescriptionValidatorException.ValidatorReason.TooManySpaces);
        // 140 characters pass and 141 fail. Spaces and punctuation count like letters.
        Check(
            text.Length <= LongestDescription,
            $"Guild description \"{text}\" is too long, maximum is {LongestDescription}.",
            GuildDescriptionValidatorException.ValidatorReason.TooLong);

        static void Check(bool isRight, string message, GuildDescriptionValidatorException.ValidatorReason reason) =>
            Require(isRight, message, new GuildDescriptionValidatorException(reason));
    }

    /// <summary>
    /// Zero is refused, which also catches a long that was never set.
    /// </summary>
    public static void IsGuildIdValid(long guildId) => Require(guildId >= 1, $"Guild Id {guildId} is invalid.");

    /// <summary>
    /// The bound is built from 1L on purpose: with an int, the shift by 53 would wrap to 21 and
    /// give 2097151.
    /// </summary>
    public static void IsIconIdValid(long guildIconId) => Require(
        guildIconId is >= 0 and <= GreatestIconId, $"A valid guild icon Id between 0 to {GreatestIconId} must be provided.");

    /// <summary>
    /// The code is optional, so the length of 3 is required only when there is some text. Which
    /// characters it holds isn't tested.
    /// </summary>
    public static void IsLocationCodeValid(string? guildLocationCode) => Require(
        string.IsNullOrEmpty(guildLocationCode) || guildLocationCode.Length == 3,
        "A valid guild location code must be exactly 3 characters.");
}
