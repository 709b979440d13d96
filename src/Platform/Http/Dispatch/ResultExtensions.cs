namespace OmbrelNet.Framework;

/// <summary>Makes exceptions of error values, for callers who prefer them.</summary>
public static class ResultExtensions
{
    public static void Unwrap(this IError? error)
    {
        if (error != null)
        {
            throw new UnwrapFailedException(error);
        }
    }

    public static TValue? Unwrap<TValue, TError>(this (TValue? Value, TError? Error) result)
        where TError : class, IError
    {
        result.Error.Unwrap();
        return result.Value;
    }

    public static async Task Unwrap<TError>(this Task<TError?> work)
        where TError : class, IError => (await work.ConfigureAwait(false)).Unwrap();

    public static async Task<TValue?> Unwrap<TValue, TError>(this Task<(TValue? Value, TError? Error)> work)
        where TError : class, IError => (await work.ConfigureAwait(false)).Unwrap();
}

/// <summary>A result was taken for good although it holds an error.</summary>
public sealed class UnwrapFailedException(IError error) : Exception($"Result cannot be unwrapped due to error.\n{error}")
{
    public IError Error { get; } = error;
}
