/*
 * Checks friend requests before they are made and explains the refusals that come back. The
 * validators of bodies test ids, counts or a token through the helpers of ValidatorHelper. The
 * validators of responses hand Refuse the failure code with a table of codes and messages. All
 * return nothing, so an objection can only surface as an exception from a helper. Several share a
 * name, and only the parameter type tells them apart.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

/// <summary>What must be right before friends are made, and what the services may refuse.</summary>
[Interesting]
public static class FriendListValidators
{
    /// <summary>
    /// Looks at the id alone; whether a request from that account is pending is for the service to
    /// say, with NoRequestExist.
    /// </summary>
    [Validator]
    public static void ValidateAcceptFriendRequest(AcceptFriendRequestBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    /// <summary>
    /// The same id goes into the cached suggestions afterwards.
    /// </summary>
    [Validator]
    public static void ValidateAddSuggestedFriend(AddSuggestedFriendBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    /// <summary>
    /// The id checked here is also the one by which the entry is later taken out of the cached
    /// friend list.
    /// </summary>
    [Validator]
    public static void ValidateDeclineFriendRequest(DeclineFriendRequestBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateRemoveFriend(RemoveFriendBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    /// <summary>
    /// Does not ask whether the account is a friend; the service answers that with
    /// PlayersNotFriends.
    /// </summary>
    [Validator]
    public static void ValidateNotifyFriendBattleRequest(NotifyFriendBattleBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateNotifyFriendBattleRefusal(NotifyRefusalFriendBattleBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    /// <summary>
    /// The limit itself is allowed: exactly AccountIdLimit ids pass and one more fails. Only the
    /// number is checked, not the single ids, and the list must not be null, since its Count is
    /// read at once.
    /// </summary>
    [Validator]
    public static void ValidateSendRequestByAccountId(SendFriendRequestByAccountIdBody body) => Require(
        body.AccountIds.Count <= SendFriendRequestByAccountIdBody.AccountIdLimit,
        $"Number of account Ids {body.AccountIds.Count} is greater than maximum "
        + $"allowed: {SendFriendRequestByAccountIdBody.AccountIdLimit}.");

    /// <summary>
    /// Counts like the check above, with the limit that belongs to Facebook ids; a list of exactly
    /// that length still passes.
    /// </summary>
    [Validator]
    public static void ValidateImportFriendsFromFacebook(ImportFriendsFromFacebookBody body) => Require(
        body.FacebookIds.Count <= ImportFriendsFromFacebookBody.FacebookIdLimit,
        $"Number of facebook friends to import {body.FacebookIds.Count} is greater than maximum "
        + $"allowed: {ImportFriendsFromFacebookBody.FacebookIdLimit}.");

    /// <summary>
    /// Needs no account information, unlike the checks of account ids, because it looks at the
    /// gamer id only.
    /// </summary>
    [Validator]
    public static void ValidateSendRequestByGamerId(SendFriendRequestByGamerIdBody body) =>
        IsGamerIdValid(body.GamerId);

    /// <summary>
    /// Null and the empty string fail; what the token contains is not examined.
    /// </summary>
    [Validator]
    public static void ValidateSendRequestByToken(SendFriendRequestByTokenBody body) =>
        Require(!string.IsNullOrEmpty(body.Token), "Token value is null or empty.");

    /// <summary>
    /// The two limits differ in whose list of confirmed friends is full. A wire code of "m" is read
    /// as CallerLimit and gets the message that tells the caller to remove a friend, whereas "o" is
    /// OtherPlayerLimit, which the caller cannot mend. None is not in the table because it is no
    /// refusal. A new failure code needs a line here to get its own message.
    /// </summary>
    [Validator]
    public static void ValidateAcceptFriendRequest(AcceptFriendRequestResponse response) => Refuse(
        response,
        response.FailureReason,
        (AcceptFriendRequestResponse.FailureReasonCode.OtherPlayerLimit,
            "Could not accept friend request because the other player is at his limit of confirmed friends."),
        (AcceptFriendRequestResponse.FailureReasonCode.CallerLimit,
            "Could not accept friend request because the caller is at his limit of confirmed friends. The caller needs to "
            + "remove another friend and try again."),
        (AcceptFriendRequestResponse.FailureReasonCode.NoRequestExist,
            "Could not accept friend request because no pending friend requests exists between the players."));

    /// <summary>
    /// Only CallerLimit is about the friend list; the other two codes concern the service and the
    /// Facebook login.
    /// </summary>
    [Validator]
    public static void ValidateImportFriendsFromFacebook(ImportFriendsFromFacebookResponse response) => Refuse(
        response,
        response.FailureReason,
        (ImportFriendsFromFacebookResponse.FailureReasonCode.CallerLimit, "Caller has hit limit of confirmed friends"),
        (ImportFriendsFromFacebookResponse.FailureReasonCode.ServiceUnavailable, "Service is unavailable"),
        (ImportFriendsFromFacebookResponse.FailureReasonCode.NotLoggedOnFacebook, "User is not logged into Facebook"));

    [Validator]
    public static void ValidateNotifyFriendBattleRequest(NotifyFriendBattleResponse response) => Refuse(
        response,
        response.FailureReason,
        (NotifyFriendBattleResponse.FailureReasonCode.PlayersNotFriends,
            "Could not send a friend battle to an accountId not in the friend list."));

    /// <summary>
    /// Bears the name of the check for invitations, but its parameter makes it the check for
    /// refused battles. Renaming or merging the two must keep both response types covered.
    /// </summary>
    [Validator]
    public static void ValidateNotifyFriendBattleRequest(NotifyRefusalFriendBattleResponse response) => Refuse(
        response,
        response.FailureReason,
        (NotifyRefusalFriendBattleResponse.FailureReasonCode.PlayersNotFriends,
            "Could not refuse a friend battle from an accountId not in the friend list."));

    /// <summary>
    /// Concerns confirmed friends, by its message; an open request is turned down with
    /// DeclineFriendRequestBody instead.
    /// </summary>
    [Validator]
    public static void ValidateRemoveFriend(RemoveFriendResponse response) => Refuse(
        response,
        response.FailureReason,
        (RemoveFriendResponse.FailureReasonCode.PlayersNotFriends,
            "Could not remove friend because the players aren't confirmed friends."));

    /// <summary>
    /// The limits here count pending requests, those received by the other player and those sent by
    /// the caller, whereas accepting a request runs into limits of confirmed friends. With any of
    /// these codes the cached friend list stays as it is, because SendFriendRequestByGamerId in
    /// FriendListObservers adds the account only on None.
    /// </summary>
    [Validator]
    public static void ValidateSendRequestByGamerId(SendFriendRequestByGamerIdResponse response) => Refuse(
        response,
        response.FailureReason,
        (SendFriendRequestByGamerIdResponse.FailureReasonCode.OtherPlayerLimit,
            "Could not send friend request because the other player is at his limit of received pending friend requests."),
        (SendFriendRequestByGamerIdResponse.FailureReasonCode.CallerLimit,
            "Could not send friend request because the caller is at his limit of sent pending friend requests. The caller "
            + "needs to wait for at least one of his pending sent requests to expire."),
        (SendFriendRequestByGamerIdResponse.FailureReasonCode.OtherPlayerDecline,
            "Could not send friend request because the receiving player has declined this player the maximum amount of allowed times."),
        (SendFriendRequestByGamerIdResponse.FailureReasonCode.FailedToCompleteOnServer,
            "Could not send friend request. The friend request failed to complete on the server side."),
        (SendFriendRequestByGamerIdResponse.FailureReasonCode.BadGamerId, "Badly formatted gamer Id or the gamer Id doesn't exist."));
}
