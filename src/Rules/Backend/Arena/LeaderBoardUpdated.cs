using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The arena's leaders have changed.</summary>
[SfcServerEvent("n.arena.leaderboardchange")]
public sealed class LeaderBoardUpdated : SfcServerEvent;
