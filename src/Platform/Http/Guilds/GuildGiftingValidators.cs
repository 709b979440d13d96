/*
 * Checks the body of a new guild gift: an amount of 1 passes, while 0 or -5 fails the condition
 * given to Require.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

[Interesting]
public static class GuildGiftingValidators
{
    [Validator]
    public static void ValidateCreateGuildGift(CreateGuildGiftBody body) =>
        Require(body.RequestedResourceAmount >= 1, $"Requested resource amount {body.RequestedResourceAmount} must be positive.");
}
