namespace OmbrelNet.Framework.Implementation;

/// <summary>Sends the server's last cookie back with every request. It lives in memory only.</summary>
public sealed class CookieHandler(IHttpConnection inner) : HttpConnectionDecorator(inner)
{
    private volatile string? _cookie;

    public override async Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation)
    {
        var response = await Inner
            .SendAsync(_cookie is { } cookie ? instruction.CloneWithHeader("Cookie", cookie) : instruction, cancellation)
            .ConfigureAwait(false);
        if (response.Response.Headers.TryGetValue("Set-Cookie", out var received) && received.Length > 0)
        {
            _cookie = received;
        }

        return response;
    }
}
