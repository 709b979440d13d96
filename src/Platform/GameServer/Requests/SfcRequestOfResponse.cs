/*
 * Gives a request a reply of one known type. A reply comes in either through SetResponse, which
 * puts a ready one in place and clears the error, or through OnResponseReceived, which checks it
 * first and records in Error what is wrong. Both end by clearing the running state.
 */
namespace OmbrelNet.Framework;

/// <summary>A command whose reply is a <typeparamref name="T"/>.</summary>
public abstract class SfcRequest<T> : SfcRequest
    where T : SfcResponse
{
    public T? Response { get; protected set; }

    public override object BodyObject => this;

    public override Type RawResponseType => typeof(T);

    public override SfcResponse? GetResponse() => Response;

    public override void SetResponse(object? response)
    {
        // The cast throws on a reply of another type, before the error and the running state are
        // touched; null passes.
        Response = (T?)response;
        SetError(null);
        ClearRunning();
    }

    public override void OnSent()
    {
    }

    /// <summary>Takes the reply. A bad one is kept too; the error tells what is wrong with it.</summary>
    public override void OnResponseReceived(SfcResponse? response)
    {
        CheckResponse(response);
        Response = response as T;
        ClearRunning();
    }

    public override bool IsValid() => true;

    public override void Initialize()
    {
        Response = null;
        base.Initialize();
    }

    protected void CheckResponse(SfcResponse? response)
    {
        if (response == null)
        {
            Error = new RequestException(this, "Response is null.");
        }
        else if (response is not T)
        {
            Error = new RequestException(this, "Response type does not match.");
        }
        else if (!response.IsValid())
        {
            // IsValid has to run before Error is read, since it may be what fills it.
            Error = new RequestInvalidResponseException(this, "Response is invalid.", response.Error);
        }
    }
}
