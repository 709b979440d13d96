/*
 * Brings the server's word that matchmaking failed, as two strings, and holds the static
 * two-string bus event through which that can be passed on.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Matchmaking did not work.</summary>
[SfcServerEvent("n.arena.matchmaking_failure")]
public sealed class ArenaMatchmakingErrorCommand : SfcServerEvent
{
    [SfcParameter("failureReason")] public string FailureReason { get; set; } = "";
    [SfcParameter("failureCall")] public string FailureCall { get; set; } = "";

    public static BusEvent<string, string> MatchmakingError { get; } = new();
}
