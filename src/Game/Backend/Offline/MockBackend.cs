using Kelvar.Data;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Net;

/// <summary>Stands in for the game server where there is none: it plays the missions from the save file, and knows little else.</summary>
public sealed class MockBackend : IBackend
{
    public Promise<LoginResponse, BackendError> Login()
    {
        var promise = new Promise<LoginResponse, BackendError>();
        promise.Fulfill(new LoginResponse("MockedUser", IsNewUser: false));
        return promise;
    }

    public Promise<LoginService, BackendError> AddCredential(LoginService service) => throw new NotImplementedException();

    /// <summary>A refusal fails the promise; a command without an answer is an error of the caller.</summary>
    public Promise<TResponse, BackendError> SendRequest<TResponse>(SfcRequest<TResponse> request, bool showWait = false)
        where TResponse : SfcResponse
    {
        if (request is InitRequest)
        {
            SessionReadyCommand.SessionReady.Invoke();
        }

        var promise = new Promise<TResponse, BackendError>();
        try
        {
            var response = (TResponse)Answer(request);
            response.Ok = true;
            promise.Fulfill(response);
        }
        catch (BackendException refusal)
        {
            promise.Fail(refusal.Error);
        }

        return promise;
    }

    public void Update()
    {
    }

    public void Dispose()
    {
    }

    private static SfcResponse Answer(SfcRequest request) => request switch
    {
        EndNurturingRequest or SaveDragonTeamsRequest => new BackendResponse(),
        GetPlayerMissionsRequest => OfflineMissions.Play(missions => missions.Get()),
        ChooseMissionDifficultyRequest choice => OfflineMissions.Play(missions => missions.Choose(choice.NewDifficulty)),
        RerollMissionRequest reroll => OfflineMissions.Play(missions => missions.Reroll(reroll.Index)),
        ClaimMissionRequest claim => OfflineMissions.Play(missions => missions.Claim(claim.Index)),
        GetBookStateRequest or ClaimBookRewardRequest => throw new NotSupportedException("There is no book of dragons without a server."),
        _ => throw new NotImplementedException($"The command {request.Id} needs a server."),
    };
}
