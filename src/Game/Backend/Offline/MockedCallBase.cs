using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Net.Mock;

/// <summary>Answers one command about missions by the server's rules, with the missions of the save file.</summary>
internal abstract class MockedCallBase<TRequest, TResponse>
    where TRequest : SfcRequest<TResponse>
    where TResponse : SfcResponse
{
    private readonly LocalSaveFile _save = ApplicationFacade.GetResource<LocalSaveFile>();

    protected MockedCallBase() => Slots = new MissionSlots(
        Storage, DatabaseManager.Content, ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp, Chance.Dice);

    protected MissionsStorage Storage => _save.MissionsStorage;

    protected MissionSlots Slots { get; }

    /// <summary>Answers and keeps what has changed. A refusal fails the promise and changes nothing.</summary>
    public Promise<TResponse, BackendError> ProcessRequest(TRequest request)
    {
        var promise = new Promise<TResponse, BackendError>();
        try
        {
            var response = Process(request);
            response.Ok = true;
            _save.Save();
            promise.Fulfill(response);
        }
        catch (BackendException refusal)
        {
            promise.Fail(refusal.Error);
        }

        return promise;
    }

    protected abstract TResponse Process(TRequest request);
}
