/*
 * Sends the requests of ordinary, alpha and arena battles through SendRequest and hands back its
 * promise. Fetching, continuing and ending a battle pass showWait: true; the energy refill, the
 * two ordinary validations and the arena keep-alive do not. Nothing here remembers a running
 * battle, so the request must carry what the call needs.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<GetBattleResponse, BackendError> GetBattle(GetBattleRequest request) => SendRequest(request, showWait: true);

    Promise<ContinueBattleResponse, BackendError> ContinueBattle(ContinueBattleRequest request) => SendRequest(request, showWait: true);

    Promise<BattleEndResponse, BackendError> BattleEnd(BattleEndRequest request) => SendRequest(request, showWait: true);

    Promise<BattleEnergiesAutoRefillResponse, BackendError> AutoRefillBattleEnergies(BattleEnergiesAutoRefillRequest request) => SendRequest(request);

    Promise<ValidateBattleResponse, BackendError> ValidateBattleMove(ValidateBattleRequest request) => SendRequest(request);

    /// <summary>
    /// Answers with the same response type as ValidateBattleMove, so one handler can serve both,
    /// though the requests differ.
    /// </summary>
    Promise<ValidateBattleResponse, BackendError> ReValidateBattle(ReValidateBattleRequest request) => SendRequest(request);

    Promise<EndAlphaBattleResponse, BackendError> UpdateAlphaLoop(EndAlphaBattleRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Has its own response type and passes showWait: true, unlike the ordinary validations above.
    /// </summary>
    Promise<ValidateAlphaBattleResponse, BackendError> ValidateAlphaBattle(ValidateAlphaBattleRequest request) => SendRequest(request, showWait: true);

    Promise<LeaveAlphaBattleResponse, BackendError> LeaveAlphaBattle(LeaveAlphaBattleRequest request) => SendRequest(request, showWait: true);

    Promise<EndArenaBattleLoopResponse, BackendError> ArenaEndBattle(EndArenaBattleLoopRequest request) => SendRequest(request, showWait: true);

    Promise<KeepAliveArenaBattleLoopResponse, BackendError> KeepAliveArenaBattle(KeepAliveArenaBattleLoopRequest request) => SendRequest(request);
}
