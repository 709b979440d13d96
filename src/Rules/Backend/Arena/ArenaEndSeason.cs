using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the end of the player's season. The answer comes as an event.</summary>
[SfcRequest("n.arena.end_season")]
public sealed class ArenaEndSeasonRequest : BackendRequest<ArenaEndSeasonResponse>, IRepeatable;

[SfcResponse("n.arena.end_season")]
public sealed class ArenaEndSeasonResponse : BackendResponse;
