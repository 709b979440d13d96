/*
 * Declares the exceptions of matchmaking; those that take numbers build their own message, free of
 * the machine's culture, and are created by MatchmakingMakeRequest.FindFault.
 */
using static System.FormattableString;

namespace OmbrelNet.Matchmaking;

public sealed class GlobalMatchmakingDisabledException(string message) : Exception(message);

public sealed class GlobalMatchmakingTimeOutException(string message) : Exception(message);

public sealed class GlobalMatchmakingCancelledException(string message) : Exception(message);

/// <summary>
/// Both bounds are allowed values: between 100 and 200, a score of 200 passes FindFault and 201
/// ends up here.
/// </summary>
public sealed class MatchmakingScoreOutOfRangeException(long low, long high, long self)
    : Exception(Invariant($"MMR {self} must be within range ({low} - {high} inclusive)"));

public sealed class MatchmakingMatchSizeOutOfRangeException(long low, long high, long size)
    : Exception(Invariant($"Match size {size} must be within range ({low} - {high} inclusive)"));

public sealed class MatchmakingExcludedIdsException(int most, int count)
    : Exception(Invariant($"Number of excluded Ids {count} cannot exceed {most}."));
