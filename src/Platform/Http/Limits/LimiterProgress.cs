namespace OmbrelNet.Framework;

/// <summary>A request waits in the sending queue, or is about to leave it.</summary>
/// <param name="TaskCompletionSource">Takes an answer that ends the wait, so that nothing is sent; none once the request leaves.</param>
public sealed record LimiterProgressInformation(
    RequestInstruction RequestInstruction,
    IRequestInformation RequestInformation,
    TaskCompletionSource<ResponseInstruction>? TaskCompletionSource) : IProgressInformation;

/// <summary>Hands every report, on the thread that makes it, to a callback together with a value of its own.</summary>
public sealed class LimiterProgress<TParameter, TOptionalParameter>(
    Action<TParameter, TOptionalParameter>? callback, TOptionalParameter optionalParameter) : IProgress<TParameter>
{
    public void Report(TParameter value) => callback?.Invoke(value, optionalParameter);
}
