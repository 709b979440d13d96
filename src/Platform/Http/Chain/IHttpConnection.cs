namespace OmbrelNet.Framework;

/// <summary>One element of the way that a web request takes.</summary>
public interface IHttpConnection
{
    /// <param name="progress">Hears from the elements further down while the request waits there.</param>
    Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress);
}

/// <summary>What an element tells those above it about a request that is under way.</summary>
public interface IProgressInformation;

/// <summary>Has something to do, once, before it is used.</summary>
public interface IInitializable
{
    Task InitializeAsync();
}

/// <summary>Makes another one like itself, but for what the argument says.</summary>
public interface ICloneable<in T> : ICloneable
{
    object Clone(T arg);
}

/// <summary>The last element of a chain.</summary>
public abstract class HttpConnection : IHttpConnection
{
    public abstract Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress);
}

public static class HttpConnectionExtensions
{
    public static Task<ResponseInstruction> SendAsync(
        this IHttpConnection connection, RequestInstruction instruction, IProgress<IProgressInformation>? progress) =>
        connection.SendAsync(instruction, CancellationToken.None, progress);

    public static Task<ResponseInstruction> SendAsync(
        this IHttpConnection connection, RequestInstruction instruction, CancellationToken cancellation) =>
        connection.SendAsync(instruction, cancellation, null);
}
