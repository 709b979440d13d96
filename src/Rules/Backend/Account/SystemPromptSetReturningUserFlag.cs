/*
 * Sends the flag alone and gets the whole prompt storage back, where ReturningUser travels under a
 * different key than in the request.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player has been here before.</summary>
[SfcRequest("n.update_idfa_returning_user_flag")]
public sealed class SystemPromptSetReturningUserFlagRequest : BackendRequest<SystemPromptSetReturningUserFlagResponse>, IRepeatable
{
    [SfcParameter("idfa_returning_user_flag")] public bool ReturningUser { get; set; }
}

[SfcResponse("n.update_idfa_returning_user_flag")]
public sealed class SystemPromptSetReturningUserFlagResponse : BackendResponse
{
    [SfcParameter("systemPrompts")] public SystemPromptTrackingDataStorage Data { get; set; } = new();
}
