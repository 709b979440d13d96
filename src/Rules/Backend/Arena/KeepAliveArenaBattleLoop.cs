using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Shows that the player is still in an arena battle.</summary>
[SfcRequest("n.loop.keep_alive_arena_battle")]
public sealed class KeepAliveArenaBattleLoopRequest : BackendLoopRequest<KeepAliveArenaBattleLoopResponse>, IRepeatable;

[SfcResponse("n.loop.keep_alive_arena_battle")]
public sealed class KeepAliveArenaBattleLoopResponse : BackendResponse;
