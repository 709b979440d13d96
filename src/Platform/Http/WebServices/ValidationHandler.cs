using System.Reflection;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>Lets nothing wrong out, and nothing incomplete in.</summary>
public sealed class ValidationHandler(IValidatorLibrary validators, IHttpConnection inner) : HttpConnectionDecorator(inner)
{
    public override async Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation)
    {
        try
        {
            validators.Validate(instruction.Request.Body ?? new object());
        }
        catch (Exception error)
        {
            throw new InvalidRequestException("The request's content is invalid, check the nested exception for details.", error);
        }

        var response = await Inner.SendAsync(instruction, cancellation).ConfigureAwait(false);
        if (HttpError.ParseStatusCode(response.ResponseCode) == null)
        {
            Check(response.Response.Body as IPayload ?? throw new ResponseParsingException("The response payload is null."));
        }

        return response;
    }

    private void Check(IPayload payload)
    {
        if (payload.Error is { } errors)
        {
            throw new InvalidResponseException($"The payload contains the error: \"{string.Join("\", \"", errors)}\".");
        }

        var dataType = payload.GetType().GenericTypeArguments[0];
        if (payload.DataObject == null && !dataType.IsDefined(typeof(NullablePayloadDataAttribute)))
        {
            throw new ResponseParsingException("Expected data in response, but received null.");
        }

        try
        {
            validators.Validate(payload.DataObject ?? new object());
        }
        catch (Exception error)
        {
            throw new InvalidResponseException(
                "The response indicates that the request was unsuccessful, check the nested exception for details.", error);
        }
    }
}
