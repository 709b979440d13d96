using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks whether a raid battle may be entered. The answer comes as an event.</summary>
[SfcRequest("n.guild.alpha_battle_validate")]
public sealed class ValidateAlphaBattleRequest : BackendRequest<ValidateAlphaBattleResponse>, IRepeatable
{
    [SfcParameter("uuid")] public string UUID { get; set; } = "";
}

[SfcResponse("n.guild.alpha_battle_validate")]
public sealed class ValidateAlphaBattleResponse : BackendResponse;
