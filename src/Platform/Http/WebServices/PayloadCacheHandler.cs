using Ombrel.Inklet;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>
/// Answers from the cache where the type of the answer allows it, at once or when the request is held back for a time, and
/// shows the cache every good answer.
/// </summary>
[HttpConnectionDecorator]
public sealed class PayloadCacheHandler(IHttpCacheController cacheController, ILogger? logger) : HttpConnectionDecorator, ICloneable<ILogger?>
{
    private const int Ok = 200;

    [Inject]
    public PayloadCacheHandler(IHttpCacheController cacheController)
        : this(cacheController, Logging.GetLogger("OmbrelNet.WebServices.PayloadCacheHandler"))
    {
    }

    public object Clone() => new PayloadCacheHandler(cacheController);

    public object Clone(ILogger? parent) => new PayloadCacheHandler(cacheController, this.GetChildLogger(parent) ?? logger);

    public override async Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
    {
        if (TryGetResponse(instruction, LoadCondition.OnSend) is { } cached)
        {
            return cached;
        }

        var listener = new LimiterProgress<IProgressInformation, IProgress<IProgressInformation>?>(OnProgressReported, progress);
        var response = await base.SendAsync(instruction, cancellation, listener).ConfigureAwait(false);
        SaveResponse(instruction, response);
        return response;
    }

    private static Type GetPayloadType(RequestInstruction instruction) => instruction.ResponseType.GenericTypeArguments[0];

    private static Type GetDataType(RequestInstruction instruction) => GetPayloadType(instruction).GenericTypeArguments[0];

    private ResponseInstruction? TryGetResponse(RequestInstruction instruction, LoadCondition condition)
    {
        if (!cacheController.TryGetPayload(GetDataType(instruction), condition, instruction.Body, out var data))
        {
            return null;
        }

        logger?.Log(LogLevel.Debug, null, $"{instruction} is answered from the cache.");
        var response = (IHttpWithBody)Activator.CreateInstance(instruction.ResponseType)!;
        response.Body = Activator.CreateInstance(GetPayloadType(instruction), [data]);
        return new ResponseInstruction((IResponse)response, Ok);
    }

    /// <summary>A command that has failed has changed nothing, so the cache does not hear of it.</summary>
    private void SaveResponse(RequestInstruction instruction, ResponseInstruction response)
    {
        if (response is { IsSuccess: true, Body: IPayload { Error: null } payload }
            && (payload.DataObject != null || payload.IsNullableData)
            && !payload.IsCached())
        {
            cacheController.SavePayload(GetDataType(instruction), instruction.Body, payload.DataObject);
        }
    }

    private void OnProgressReported(IProgressInformation value, IProgress<IProgressInformation>? receiver)
    {
        if (value is LimiterProgressInformation(var instruction, { LimitState: LimitState.RateLimited }, { } completion)
            && TryGetResponse(instruction, LoadCondition.OnThrottled) is { } cached)
        {
            completion.TrySetResult(cached);
        }

        receiver?.Report(value);
    }
}
