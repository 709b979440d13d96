using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Opens the raid chest. What is in it comes as an event.</summary>
[SfcRequest("n.guild.alpha_chest_collect")]
public sealed class ClaimAlphaChestRequest : BackendRequest<ClaimAlphaChestResponse>, IRewarding;

[SfcResponse("n.guild.alpha_chest_collect")]
public sealed class ClaimAlphaChestResponse : BackendResponse;
