/*
 * Carries the Facebook ids whose owners are to become friends, in a queue made with a limit of
 * 100, and one outcome for the import as a whole.
 */
using System.Text.Json.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class ImportFriendsFromFacebookBody
{
    public const int FacebookIdLimit = 100;

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<string> FacebookIds { get; } = new(FacebookIdLimit);
}

public sealed class ImportFriendsFromFacebookResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        CallerLimit = 1,

        [WireName("u")]
        ServiceUnavailable = 2,

        /// <summary>
        /// Declares no wire letter, as None does not either, so nothing here ties it to a code.
        /// </summary>
        NotLoggedOnFacebook = 3,
    }
}
