using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Small things that the player has seen.</summary>
public sealed class MiscellaneousData
{
    /// <summary>The rules of each kind of alpha, by the name of its species.</summary>
    [SfcParameter("alpha_rules_seen")] public Dictionary<string, bool> AlphaRulesSeen { get; set; } = [];
}
