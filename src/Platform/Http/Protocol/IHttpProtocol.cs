namespace OmbrelNet.Framework;

/// <summary>Performs single exchanges with web servers, from any thread.</summary>
public interface IHttpProtocol
{
    /// <param name="timeout">How long the server may keep silent: until the answer begins, and then between its parts.</param>
    Task<RawHttpResponse> SendAsync(RawHttpRequest request, CancellationToken cancellation, TimeSpan? timeout);
}
