/*
 * Carries the arena's requests, from matchmaking and rerolls to rewards and the end of a season,
 * to SendRequest as default interface methods. The request's type settles which response the
 * promise holds, so a new call needs a matching pair of types. No state is kept here and no order
 * is checked; callers must chain dependent calls on the promises themselves. Joining a loop and
 * the protection upsell pass showWait: true, while the others leave that argument at its default.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<GetArenaStorageResponse, BackendError> GetArenaStorage(GetArenaStorageRequest request) => SendRequest(request);

    Promise<ClaimArenaRewardResponse, BackendError> ClaimArenaReward(ClaimArenaRewardRequest request) => SendRequest(request);

    /// <summary>
    /// Shares its shape with the opponent request below, but the response types differ, so one
    /// handler cannot take both promises unchanged.
    /// </summary>
    Promise<MatchmakingRequestBotResponse, BackendError> ArenaMatchmakingBotRequest(MatchmakingRequestBotRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingOpponentResponse, BackendError> ArenaMatchmakingOpponentRequest(ArenaMatchmakingOpponentRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingResponse, BackendError> ArenaMatchmakingRequest(ArenaMatchmakingRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingRerollResponse, BackendError> ArenaMatchmakingRerollRequest(ArenaMatchmakingRerollRequest request) => SendRequest(request);

    Promise<JoinArenaLoopResponse, BackendError> ArenaJoinLoop(JoinArenaLoopRequest request) => SendRequest(request, showWait: true);

    Promise<ContinueWinStreakResponse, BackendError> ContinueWinStreak(ContinueWinStreakRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingRetryResponse, BackendError> ArenaMatchmakingRetryRequest(ArenaMatchmakingRetryRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingRevengeResponse, BackendError> ArenaMatchmakingRevengeRequest(ArenaMatchmakingRevengeRequest request) => SendRequest(request);

    /// <summary>
    /// Cancels a retry, with types apart from those of the revenge cancel below; the two are not
    /// interchangeable.
    /// </summary>
    Promise<ArenaMatchmakingCancelRetryResponse, BackendError> ArenaMatchmakingCancelRetryRequest(ArenaMatchmakingCancelRetryRequest request) => SendRequest(request);

    Promise<ArenaMatchmakingCancelRevengeResponse, BackendError> ArenaMatchmakingCancelRevengeRequest(ArenaMatchmakingCancelRevengeRequest request) => SendRequest(request);

    Promise<MatchmakingOpponentExpiredResponse, BackendError> MatchmakingOpponentExpiredRequest(MatchmakingOpponentExpiredRequest request) => SendRequest(request);

    Promise<ArenaRerollAutoRefillResponse, BackendError> ArenaRerollAutoRefillRequest(ArenaRerollAutoRefillRequest request) => SendRequest(request);

    Promise<ProtectionUpsellResponse, BackendError> ProtectionUpsellRequest(ProtectionUpsellRequest request) => SendRequest(request, showWait: true);

    Promise<LeaderboardGetSeasonalResponse, BackendError> LeaderboardGetSeason(LeaderboardGetSeasonalRequest request) => SendRequest(request);

    Promise<ArenaEndSeasonResponse, BackendError> ArenaEndSeason(ArenaEndSeasonRequest request) => SendRequest(request);

    /// <summary>
    /// Separate from ArenaEndSeason above: neither method calls the other, so a caller that needs
    /// both sends both.
    /// </summary>
    Promise<ArenaEndSeasonConfirmResponse, BackendError> ArenaEndSeasonConfirm(ArenaEndSeasonConfirmRequest request) => SendRequest(request);

    /// <summary>
    /// Unlike ProtectionUpsellRequest, this leaves showWait at its default.
    /// </summary>
    Promise<ProtectionUpsellSeenResponse, BackendError> ProtectionUpsellSeenRequest(ProtectionUpsellSeenRequest request) => SendRequest(request);
}
