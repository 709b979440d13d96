/*
 * Carries the removal of guild members, with or without a ban. Both commands have the same shape:
 * a limited queue of account ids goes out, and two lists come back that part the accounts that
 * were dealt with from those that were not.
 */
using System.Text.Json.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class RemoveGuildMemberBody
{
    public const int RemoveGuildMemberLimit = 49;

    /// <summary>
    /// Filled in place by the JSON reader, since there is no setter; a replaced queue would lose
    /// the limit of 49.
    /// </summary>
    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIds { get; } = new(RemoveGuildMemberLimit);
}

public sealed class RemoveGuildMemberResponse
{
    public List<long> KickedAccountIds { get; set; } = [];

    public List<long> NotRemovedAccountIds { get; set; } = [];

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,
    }
}

public sealed class RemoveAndBanGuildMemberBody
{
    /// <summary>
    /// Has the same name and value as the limit in RemoveGuildMemberBody but is a separate
    /// constant, so changing one leaves the other as it was.
    /// </summary>
    public const int RemoveGuildMemberLimit = 49;

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIds { get; } = new(RemoveGuildMemberLimit);
}

public sealed class RemoveAndBanGuildMemberResponse
{
    public List<long> RemovedAndBannedAccountIds { get; set; } = [];

    /// <summary>
    /// Check this list even when FailureReason is None, as it names single accounts and not the
    /// command.
    /// </summary>
    public List<long> NotRemovedAndBannedAccountIds { get; set; } = [];

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,
    }
}
