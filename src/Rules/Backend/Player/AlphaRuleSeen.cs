using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player has read the rules of a kind of alpha.</summary>
[SfcRequest("n.miscellaneous.alpharuleseen")]
public sealed class AlphaRuleSeenRequest : BackendRequest<AlphaRuleSeenResponse>, IRepeatable
{
    [SfcParameter("alpha")] public int AlphaSpecies { get; set; }
}

[SfcResponse("n.miscellaneous.alpharuleseen")]
public sealed class AlphaRuleSeenResponse : BackendResponse
{
    [SfcParameter("alpha_rules_seen")] public Dictionary<string, bool> AlphaRulesSeen { get; set; } = [];
}
