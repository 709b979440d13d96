/*
 * Default interface methods that read the book's state and claim its rewards, both without setting
 * showWait.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<GetBookStateResponse, BackendError> GetBookState(GetBookStateRequest request) => SendRequest(request);

    Promise<ClaimBookRewardResponse, BackendError> ClaimBookReward(ClaimBookRewardRequest request) => SendRequest(request);
}
