using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Wins the battle of a quest line without fighting it, as often as is wanted.</summary>
[SfcRequest("n.tieredquests.autocomplete")]
public sealed class AutoCompleteQuestRequest : BackendRequest<AutoCompleteQuestResponse>, IRewarding
{
    [SfcParameter("rep")] public int RepetitionCount { get; set; }
}

[SfcResponse("n.tieredquests.autocomplete")]
public sealed class AutoCompleteQuestResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("energy")] public List<BattleEnergyResourceData> UpdatedEnergy { get; set; } = [];
}
