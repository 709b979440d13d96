using System.Reflection;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>Lets nothing wrong out, and nothing incomplete in.</summary>
public sealed class ValidationHandler(IHttpConnection inner) : HttpConnectionDecorator(inner)
{
    public override async Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation)
    {
        try
        {
            (instruction.Request.Body as IValidated)?.Validate();
        }
        catch (InvalidDataException error)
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

    private static void Check(IPayload payload)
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
    }
}
