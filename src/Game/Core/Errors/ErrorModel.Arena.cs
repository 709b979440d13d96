/*
 * Registers the popup texts of arena errors: each Add call ties one message key, under the arena
 * title, to the error types that share it. The bare error names come from the static import of
 * ErrorType. No type stands in two calls here, so each has one message; keep that when adding one.
 */
using static Kelvar.Data.ErrorType;

namespace Kelvar;

public sealed partial class ErrorModel
{
    private void AddArenaErrors()
    {
        Add(_arenaTitle, "global_arena_error_defeat_season_over", ArenaServerBattleLostSeasonOver);
        // A join that fails with ArenaJoinBattleOverLoop reads as a defeat by inactivity, whereas
        // ArenaJoinBattleOver gets the generic join text below.
        Add(_arenaTitle, "global_arena_error_defeat_inactivity", ArenaServerBattleLostInactivity, ArenaJoinBattleOverLoop);
        Add(_arenaTitle, "global_arena_error_not_enough_trophies", ArenaCollectNotEnoughTrophies);
        Add(_arenaTitle, "global_arena_error_already_collected", ArenaCollectAlreadyClaimed);
        Add(_arenaTitle, "global_arena_error_collect_no_reward", ArenaCollectNoReward);
        Add(_arenaTitle, "global_arena_error_unavailable", ArenaFeatureUnavailable);
        Add(_arenaTitle, "global_arena_error_level", ArenaLevelRequired);
        Add(_arenaTitle, "global_arena_error_join_generic", ArenaJoinBattleOver, ArenaJoinBattleSave);
        Add(_arenaTitle, "global_arena_error_join_energy", ArenaJoinBattleNotEnoughEnergy);
        Add(_arenaTitle, "global_arena_error_join_season_over", ArenaJoinBattleSeasonOver);
        Add(_arenaTitle, "global_arena_error_join_match", ArenaJoinBattleNotMatched);
        Add(_arenaTitle, "global_arena_error_no_offensive_battle", ArenaEndBattleNoOffensiveBattle);
        Add(_arenaTitle, "global_arena_error_opponent_already_loaded",
            ArenaMatchmakingOpponentAlreadyLoaded, ArenaMatchmakingOpponentAlreadySet);
        // Nine different matchmaking failures share this text, so the popup alone does not tell
        // which one occurred; the error type does.
        Add(_arenaTitle, "global_arena_error_fail_to_read",
            ArenaMatchmakingOpponentFailToRead, ArenaMatchmakingOpponentExpiredNoOpponent,
            ArenaMatchmakingOpponentExpiredNotExpired, ArenaRequestBotMatchmakingAlreadySet,
            ArenaRequestBotMatchmakingIncorrectAttempt, ArenaMatchmakingOpponentIsSelf, ArenaMatchmakingOpponentInvalidTrophies,
            ArenaMatchmakingOpponentEmptyDefense, ArenaMatchmakingRetryWonAgainstOpponent);
        Add(_arenaTitle, "global_arena_error_already_fought", ArenaMatchmakingOpponentAlreadyFought);
        Add(_arenaTitle, "global_arena_error_already_rejected", ArenaMatchmakingOpponentAlreadyRejected);
        Add(_arenaTitle, "global_arena_error_too_many_rerolls", ArenaMatchmakingRerollTooMany);
        Add(_arenaTitle, "global_arena_error_not_enough_runes", ArenaMatchmakingRerollNotEnoughRunes);
        // A leaderboard request after the season's end gets this text and not the season-over one,
        // which belongs to ArenaJoinBattleSeasonOver. A revenge battle that is not found also
        // lands here, while an expired one has its own key.
        Add(_arenaTitle, "global_arena_error_not_matched",
            ArenaMatchmakingRerollNotMatched, ArenaLeaderboardSeasonOver, ArenaMatchmakingRevengeBattleNotFound);
        Add(_arenaTitle, "global_arena_error_revenge_too_many", ArenaMatchmakingRevengeTooManyRevenges);
        Add(_arenaTitle, "global_arena_error_revenge_expired", ArenaMatchmakingRevengeBattleExpired);
        Add(_arenaTitle, "global_arena_error_revenge_already_taken", ArenaMatchmakingRevengeAlreadyTaken);
        // Reaching the maximum of attempts and having too many retries are separate errors with
        // separate keys; the next call has the other.
        Add(_arenaTitle, "global_arena_error_retry_max_attemps", ArenaMatchmakingRetryMaxAttempts);
        Add(_arenaTitle, "global_arena_error_retry_too_many", ArenaMatchmakingRetryTooManyRetries);
        Add(_arenaTitle, "global_arena_error_retry_expired", ArenaMatchmakingRetryBattleExpired);
        Add(_arenaTitle, "global_arena_error_retry_opponent_not_found", ArenaMatchmakingRetryOpponentNotFound);
        Add(_arenaTitle, "global_arena_error_protection_upsell_not_enough_runes", ArenaProtectionUpsellNotEnoughRunes);
        Add(_arenaTitle, "global_arena_error_opponent_protected", ArenaOpponentProtected);
        // Covers both reasons why a season cannot be ended: it is still running, or there is none.
        Add(_arenaTitle, "global_arena_error_end_season", ArenaEndSeasonNotOver, ArenaNoSeasonToEnd);
    }
}
