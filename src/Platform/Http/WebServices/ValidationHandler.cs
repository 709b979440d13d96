using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>Lets nothing wrong out, and nothing incomplete in.</summary>
[HttpConnectionDecorator]
[method: Inject]
public sealed class ValidationHandler(IValidatorLibrary validatorLibrary) : HttpConnectionDecorator, ICloneable
{
    public object Clone() => new ValidationHandler(validatorLibrary);

    public override async Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
    {
        Framework.Implementation.ValidationHandler.ValidateOutgoing(validatorLibrary, instruction.Body!);
        var answer = await base.SendAsync(instruction, cancellation, progress).ConfigureAwait(false);
        if (answer.IsSuccess)
        {
            Check((IPayload?)answer.Body ?? throw new ResponseParsingException("The response payload is null."), answer.Response!);
        }

        return answer;
    }

    private void Check(IPayload payload, IResponse response)
    {
        // A failed command has no data either, but its own words say more.
        if (payload.Error is { } errors)
        {
            throw new InvalidResponseException($"The payload contains the error: \"{string.Join("\", \"", errors)}\".", response);
        }

        if (payload.DataObject is { } data)
        {
            Validate(data, response);
        }
        else if (!payload.IsNullableData)
        {
            throw new ResponseParsingException("Expected data in response, but received null.");
        }
    }

    private void Validate(object data, IResponse response)
    {
        try
        {
            validatorLibrary.Validate(data);
        }
        catch (Exception error)
        {
            throw new InvalidResponseException(
                "The response indicates that the request was unsuccessful, check the nested exception for details.", response, error);
        }
    }
}
