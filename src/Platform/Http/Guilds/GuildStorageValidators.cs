/*
 * Hands a storage answer to Refuse with its reason and a message each for NotInGuild and
 * KeyDoesNotExist. None has no message, and a new refusal code needs its own pair here.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

[Interesting]
public static class GuildStorageValidators
{
    [Validator]
    public static void ValidateGetGuildOnlineStorage(GetGuildOnlineStorageResponse response) => Refuse(
        response,
        response.FailureReason,
        (GetGuildOnlineStorageResponse.FailureReasonCode.NotInGuild, "The caller is not in a guild."),
        (GetGuildOnlineStorageResponse.FailureReasonCode.KeyDoesNotExist, "The key was not found in the online storage."));
}
