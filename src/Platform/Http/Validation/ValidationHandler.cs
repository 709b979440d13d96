namespace OmbrelNet.Framework.Implementation;

/// <summary>Lets no request out that its validator refuses.</summary>
[HttpConnectionDecorator]
[method: Inject]
public sealed class ValidationHandler(IValidatorLibrary validatorLibrary) : HttpConnectionDecorator, ICloneable
{
    public object Clone() => new ValidationHandler(validatorLibrary);

    public override async Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
    {
        ValidateOutgoing(validatorLibrary, instruction.Request);
        return await base.SendAsync(instruction, cancellation, progress).ConfigureAwait(false);
    }

    internal static void ValidateOutgoing(IValidatorLibrary validators, object subject)
    {
        try
        {
            validators.Validate(subject);
        }
        catch (Exception error)
        {
            throw new InvalidRequestException("The request's content is invalid, check the nested exception for details.", error);
        }
    }
}
