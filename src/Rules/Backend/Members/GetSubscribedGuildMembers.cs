/*
 * Sends the account ids to check and gets back a list of ids. The request names no guild, so the
 * caller has to know the members beforehand.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks which members of the guild are VIPs.</summary>
[SfcRequest("n.subscription.guildmembers")]
public sealed class GetSubscribedGuildMembersRequest : BackendRequest<GetSubscribedGuildMembersResponse>, IRepeatable
{
    [SfcParameter("userAccountId")] public List<long> AccountsToCheck { get; set; } = [];
}

[SfcResponse("n.subscription.guildmembers")]
public sealed class GetSubscribedGuildMembersResponse : BackendResponse
{
    [SfcParameter("vips")] public List<long> SubscribedUsers { get; set; } = [];
}
