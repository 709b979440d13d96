/*
 * Checks the account id in block and unblock bodies against the player's account information, and
 * turns an unblock answered with NotInBlockedList into a refusal with a readable message.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

/// <summary>Checks about blocked players.</summary>
[Interesting]
public static class PlayerBlockValidators
{
    [Validator]
    public static void ValidateBlockAccount(BlockAccountBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    [Validator]
    public static void ValidateUnblockAccount(UnblockAccountBody body, IAccountInformation account) =>
        IsAccountIdValid(body.AccountId, account);

    /// <summary>
    /// Told apart from the overload above by its parameter: that one looks at the body, this one at
    /// the answer.
    /// </summary>
    [Validator]
    public static void ValidateUnblockAccount(UnblockAccountResponse response) => Refuse(
        response,
        response.FailureReason,
        (UnblockAccountResponse.FailureReasonCode.NotInBlockedList, "Account Id was not in the caller's blocked list."));
}
