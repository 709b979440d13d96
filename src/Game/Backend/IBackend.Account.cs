/*
 * Gives account calls default bodies in the interface: a typed request goes to SendRequest, whose
 * promise of a response or a BackendError comes back unchanged. An implementing class need not
 * repeat them, but callers reach them through IBackend, not through the class's own type.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<BackendResponse, BackendError> SetNotificationStatus(SetNotificationStatusRequest request) => SendRequest(request);

    Promise<RenameGamerIdResponse, BackendError> PayRenameGamerId(RenameGamerIdRequest request) => SendRequest(request, showWait: true);

    Promise<NotificationUpdateResponse, BackendError> UpdateNotificationData(NotificationUpdateRequest request) => SendRequest(request);

    Promise<GetPublicProfileResponse, BackendError> GetPublicProfile(GetPublicProfileRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Builds the request from the bare flag, so a false answer is sent just like a true one.
    /// </summary>
    Promise<NotifyRateGameResponse, BackendError> NotifyRateGame(bool rated) =>
        SendRequest(new NotifyRateGameRequest { Rated = rated });

    Promise<AlphaRuleSeenResponse, BackendError> AlphaRuleSeen(AlphaRuleSeenRequest request) => SendRequest(request);

    Promise<SystemPromptTrackingResponse, BackendError> UpdateSystemTrackingStorage(SystemPromptTrackingRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// The compile-time type of the request picks between this overload and the one above, and with
    /// it the response type.
    /// </summary>
    Promise<SystemPromptSetReturningUserFlagResponse, BackendError> UpdateSystemTrackingStorage(SystemPromptSetReturningUserFlagRequest request) => SendRequest(request, showWait: true);

    Promise<BackendResponse, BackendError> UpdateSkanAnalytics(UpdateSkanFlagsRequest request) => SendRequest(request, showWait: true);
}
