/*
 * Sends the exploration commands through SendRequest: reading the data goes without the wait
 * notice, while stepping to the next node and collecting a reward ask for it.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<GetExplorationDataResponseV2, BackendError> GetExplorationData(GetExplorationDataRequestV2 request) => SendRequest(request);

    Promise<NextExplorationNodeResponse, BackendError> NextExplorationNode(NextExplorationNodeRequest request) => SendRequest(request, showWait: true);

    Promise<CollectExplorationRewardResponse, BackendError> CollectExplorationReward(CollectExplorationRewardRequest request) => SendRequest(request, showWait: true);
}
