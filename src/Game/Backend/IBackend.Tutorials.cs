/*
 * Sends the tutorial commands through SendRequest, all without the wait notice, so a slow answer
 * does not put a message over the tutorial.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<GetTutorialStatesResponse, BackendError> GetTutorialStates(GetTutorialStatesRequest request) => SendRequest(request);

    Promise<GoToNextTutorialStepResponse, BackendError> GoToNextTutorialStep(GoToNextTutorialStepRequest request) => SendRequest(request);

    Promise<ActivateCurrentTutorialStepResponse, BackendError> ActivateCurrentTutorialStep(ActivateCurrentTutorialStepRequest request) => SendRequest(request);
}
