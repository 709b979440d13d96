using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes how the player answered a permission prompt of the system.</summary>
[SfcRequest("n.update_syst_prompts")]
public sealed class SystemPromptTrackingRequest : BackendRequest<SystemPromptTrackingResponse>, IRepeatable
{
    [SfcParameter("systemPrompts")] public SystemPromptTrackingDataStorage Data { get; set; } = new();
}

[SfcResponse("n.update_syst_prompts")]
public sealed class SystemPromptTrackingResponse : BackendResponse
{
    [SfcParameter("systemPrompts")] public SystemPromptTrackingDataStorage Data { get; set; } = new();
}
