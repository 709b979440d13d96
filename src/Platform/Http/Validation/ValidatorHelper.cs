using System.Text.RegularExpressions;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>What the validators of the web services have in common.</summary>
public static partial class ValidatorHelper
{
    [GeneratedRegex(@"\w{3,16}#\d{4}")]
    public static partial Regex GamerIdRegex { get; }

    public static void IsAccountIdValid(long accountId, IAccountInformation accountInformation)
    {
        Require(accountId != accountInformation.AccountId(), "Given account Id cannot be the same as the current user's account Id.");
        Require(accountId > 0, $"Account Id {accountId} is invalid.");
    }

    public static void IsGamerIdValid(string? gamerId) =>
        Require(!string.IsNullOrEmpty(gamerId) && GamerIdRegex.IsMatch(gamerId), $"Gamer Id \"{gamerId ?? "null"}\" is invalid.");

    /// <summary>Refuses a request's content, with a reason that a screen can tell apart where there is one.</summary>
    internal static void Require(bool isRight, string message, Exception? reason = null)
    {
        if (!isRight)
        {
            throw new InvalidDataException(message, reason);
        }
    }

    /// <summary>Refuses an answer that tells of a failure. The reasons that are not listed pass.</summary>
    internal static void Refuse<TReason>(object response, TReason reason, params (TReason Reason, string Message)[] failures)
        where TReason : struct, Enum
    {
        foreach (var failure in failures)
        {
            if (EqualityComparer<TReason>.Default.Equals(failure.Reason, reason))
            {
                throw new HttpResponseException(response.GetType(), failure.Message);
            }
        }
    }

    /// <summary>Refuses an answer with any reason for a failure, by the reason's name.</summary>
    internal static void RefuseAny<TReason>(object response, TReason reason)
        where TReason : struct, Enum
    {
        if (!EqualityComparer<TReason>.Default.Equals(reason, default))
        {
            throw new HttpResponseException(response.GetType(), reason.ToString());
        }
    }
}
