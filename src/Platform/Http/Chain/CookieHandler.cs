namespace OmbrelNet.Framework.Implementation;

/// <summary>Sends the server's last cookie back with every request. It lives in memory only.</summary>
[HttpConnectionDecorator]
public sealed class CookieHandler : HttpConnectionDecorator, ICloneable
{
    private volatile string? _cookie;

    public object Clone() => new CookieHandler();

    public override async Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
    {
        var sent = _cookie is { } cookie ? instruction.CloneWithHeader("Cookie", cookie) : instruction;
        var response = await base.SendAsync(sent, cancellation, progress).ConfigureAwait(false);
        if (((IHttpResponse?)response.Response)?.Headers.GetValueOrDefault("Set-Cookie") is { Length: > 0 } received)
        {
            _cookie = received;
        }

        return response;
    }
}
