/*
 * Forwards draft requests to SendRequest; buying and refreshing a box pass showWait: true, while
 * claiming the meter keeps the default.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<ClaimDraftMeterResponse, BackendError> ClaimDraftMeter(ClaimDraftMeterRequest request) => SendRequest(request);

    Promise<BuyDraftBoxResponse, BackendError> BuyDraftBox(BuyDraftBoxRequest request) => SendRequest(request, showWait: true);

    Promise<RefreshDraftBoxResponse, BackendError> RefreshDraftBox(RefreshDraftBoxRequest request) => SendRequest(request, showWait: true);
}
