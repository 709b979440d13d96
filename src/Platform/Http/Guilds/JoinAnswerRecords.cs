/*
 * Carries the answers to several guild join requests at once, either accepting or refusing them.
 * The body holds the applicants' account ids in a queue with a limit, and the response holds one
 * list of results, each with an account id and its own reason. So one applicant can fail while
 * others succeed, and a caller has to look at each entry.
 */
using System.Text.Json.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class AcceptJoinGuildBody
{
    public const int GuildJoinAcceptLimit = 50;

    /// <summary>
    /// The property has no setter, so the reader must be told to fill the existing queue; by
    /// default it would skip the property. Filling it also keeps the limit given here.
    /// </summary>
    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIdSenders { get; } = new(GuildJoinAcceptLimit);
}

public sealed class AcceptJoinGuildResponse
{
    public List<AcceptJoinRequest> GuildJoinRequests { get; set; } = [];
}

/// <summary>How it went with one applicant.</summary>
public sealed class AcceptJoinRequest
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    public long AccountId { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        /// <summary>
        /// Has no wire letter. As the value 0 it is also what FailureReason holds when the reply
        /// leaves the field out.
        /// </summary>
        None = 0,

        [WireName("g")]
        AlreadyInGuild = 1,

        [WireName("h")]
        GuildFull = 2,

        [WireName("r")]
        RequestNotFound = 3,

        [WireName("e")]
        InternalError = 4,
    }
}

public sealed class RefuseJoinGuildBody
{
    public const int GuildJoinRefuseLimit = 50;

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIdSenders { get; } = new(GuildJoinRefuseLimit);
}

public sealed class RefuseJoinGuildResponse
{
    public List<RefuseJoinRequest> GuildJoinRequests { get; set; } = [];
}

/// <summary>How it went with one applicant.</summary>
public sealed class RefuseJoinRequest
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    public long AccountId { get; set; }

    /// <summary>
    /// Separate from the enum for accepting: InternalError is 1 here and 4 there, though both use
    /// the letter "e". Never cast between the two.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("e")]
        InternalError = 1,
    }
}
