using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

/// <summary>What must be right before friends are made, and what the services may refuse.</summary>
[Interesting]
public static partial class FriendListValidators
{
    [Validator]
    public static void ValidateAcceptFriendRequest(AcceptFriendRequestBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateAddSuggestedFriend(AddSuggestedFriendBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateDeclineFriendRequest(DeclineFriendRequestBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateRemoveFriend(RemoveFriendBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateNotifyFriendBattleRequest(NotifyFriendBattleBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateNotifyFriendBattleRefusal(NotifyRefusalFriendBattleBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateSendRequestByAccountId(SendFriendRequestByAccountIdBody body) => Require(
        body.AccountIds.Count <= SendFriendRequestByAccountIdBody.AccountIdLimit,
        $"Number of account Ids {body.AccountIds.Count} is greater than maximum "
        + $"allowed: {SendFriendRequestByAccountIdBody.AccountIdLimit}.");

    [Validator]
    public static void ValidateImportFriendsFromFacebook(ImportFriendsFromFacebookBody body) => Require(
        body.FacebookIds.Count <= ImportFriendsFromFacebookBody.FacebookIdLimit,
        $"Number of facebook friends to import {body.FacebookIds.Count} is greater than maximum "
        + $"allowed: {ImportFriendsFromFacebookBody.FacebookIdLimit}.");

    [Validator]
    public static void ValidateSendRequestByGamerId(SendFriendRequestByGamerIdBody body) =>
        IsGamerIdValid(body.GamerId);

    [Validator]
    public static void ValidateSendRequestByToken(SendFriendRequestByTokenBody body) =>
        Require(!string.IsNullOrEmpty(body.Token), "Token value is null or empty.");
}
