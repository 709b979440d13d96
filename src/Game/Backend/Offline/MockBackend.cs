using Kelvar.Net.Mock;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Toolbox;

namespace Kelvar.Net;

/// <summary>Stands in for the game server where there is none: it plays the missions from the save file, and knows little else.</summary>
public sealed class MockBackend : IBackend
{
    public Promise<LoginResponse, BackendError> Login() => Fulfilled(new LoginResponse("MockedUser", IsNewUser: false));

    public Promise<LoginService, BackendError> AddCredential(LoginService service) => throw new NotImplementedException();

    /// <summary>A refusal fails the promise; a command without an answer is an error of the caller.</summary>
    public Promise<TResponse, BackendError> SendRequest<TResponse>(SfcRequest<TResponse> request, bool showWait = false)
        where TResponse : SfcResponse
    {
        if (request is InitRequest)
        {
            SessionReadyCommand.SessionReady.Invoke();
        }

        return (Promise<TResponse, BackendError>)MockCall(request);
    }

    public void Update()
    {
    }

    public void Dispose()
    {
    }

    private static PromiseBase MockCall(SfcRequest request) => request switch
    {
        EndNurturingRequest or SaveDragonTeamsRequest => Fulfilled(new BackendResponse { Ok = true }),
        GetPlayerMissionsRequest get => new GetPlayerMissions().ProcessRequest(get),
        ChooseMissionDifficultyRequest choice => new ChooseDifficulty().ProcessRequest(choice),
        RerollMissionRequest reroll => new RerollMission().ProcessRequest(reroll),
        ClaimMissionRequest claim => new ClaimMission().ProcessRequest(claim),
        GetBookStateRequest or ClaimBookRewardRequest => throw new NotSupportedException("There is no book of dragons without a server."),
        _ => throw new NotImplementedException($"The command {request.Id} needs a server."),
    };

    private static Promise<T, BackendError> Fulfilled<T>(T answer)
    {
        var promise = new Promise<T, BackendError>();
        promise.Fulfill(answer);
        return promise;
    }
}
